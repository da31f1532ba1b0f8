using System.Reflection;
using Client.Core;

namespace Host;

/// <summary>
/// Dispatches method calls by name. A handler's delegate type is the method's signature: other arguments throw, as on a phone.
/// Tests replace handlers to simulate other devices.
/// </summary>
public class HostObject(string name) : IHostObject
{
    readonly Dictionary<string, Method> methods = [];

    /// <summary>Read by name, and written by the host's own methods.</summary>
    internal Dictionary<string, object?> Fields { get; } = [];

    readonly record struct Method(object? Target, MethodInvoker Invoker, Type[] Arguments);

    public HostObject Answer(string method, Delegate answer)
    {
        var arguments = Array.ConvertAll(answer.Method.GetParameters(), static parameter => parameter.ParameterType);
        methods[method] = new(answer.Target, MethodInvoker.Create(answer.Method), arguments);
        return this;
    }

    public object? Call(string method, params object?[] arguments)
    {
        if (!methods.TryGetValue(method, out var found)) throw new MissingMethodException($"{name} has no method {method}");
        if (!Fit(found.Arguments, arguments))
            throw new ArgumentException($"{name}: {method} takes ({Names(found.Arguments)}), not ({Names(arguments.Select(a => a?.GetType()))})");
        return found.Invoker.Invoke(found.Target, arguments.AsSpan());
    }

    public object? Get(string field) =>
        Fields.TryGetValue(field, out object? value) ? value : throw new MissingFieldException($"{name} has no field {field}");

    static bool Fit(Type[] types, object?[] arguments)
    {
        if (types.Length != arguments.Length) return false;
        for (int i = 0; i < types.Length; i++)
            if (arguments[i] is { } argument ? !types[i].IsInstanceOfType(argument) : types[i].IsValueType) return false;
        return true;
    }

    static string Names(IEnumerable<Type?> types) => string.Join(", ", types.Select(type => type?.Name ?? "none"));
}
