using System.Globalization;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Scripting.Generator;

/// <summary>
/// One overload of a method or constructor. Scripts pass a placeholder for an out parameter, and get its value after the result.
/// A Lua state parameter is supplied by the wrap.
/// </summary>
sealed class Overload
{
    const int Unlimited = int.MaxValue;

    readonly string owner;
    /// <summary>The C# code of the wrap. An empty argument or result stands for a type that cannot be marshalled.</summary>
    readonly List<string> arguments = [], tests = [], before = [], results = [];
    /// <summary>Variants of the type tests that also accept nil, by test index.</summary>
    readonly Dictionary<int, string> nilAllowed = [];

    public IMethodSymbol Method { get; }
    /// <summary>The minimum and maximum argument counts, including the receiver.</summary>
    public int MinArguments { get; }
    public int MaxArguments { get; }
    /// <summary>The number of return values.</summary>
    public int Results => results.Count;
    /// <summary>An instance method, whose first argument is its object.</summary>
    public bool OnObject { get; }
    /// <summary>A raw Lua function: takes only the Lua state and returns its result count.</summary>
    public bool IsRaw { get; }
    /// <summary>The argument count of a raw function's [NeverFails] attribute, if it has one.</summary>
    public int? NeverFailsWith => !IsRaw ? null : Method.GetAttributes()
        .FirstOrDefault(static mark => mark.AttributeClass?.ToDisplayString() == "Scripting.Markers.NeverFailsAttribute")
        ?.ConstructorArguments[0].Value as int?;
    /// <summary>A raw function marked [OneResult].</summary>
    public bool PromisesOneResult =>
        IsRaw && Method.GetAttributes().Any(static mark => mark.AttributeClass?.ToDisplayString() == "Scripting.Markers.OneResultAttribute");
    /// <summary>Whether any parameter is nullable, and so accepts nil.</summary>
    public bool TakesNil => nilAllowed.Count > 0;

    public bool IsConstructor => Method.MethodKind == MethodKind.Constructor;

    /// <summary>Null if a parameter or the result cannot be marshalled.</summary>
    public static Overload? From(IMethodSymbol method, INamedTypeSymbol type)
    {
        if (method.IsGenericMethod || method.RefKind != RefKind.None) return null;
        var overload = new Overload(method, type);
        return overload.arguments.Contains("") || overload.results.Contains("") ? null : overload;
    }

    Overload(IMethodSymbol method, INamedTypeSymbol type)
    {
        Method = method;
        owner = Values.Full(type);
        OnObject = !method.IsStatic && !IsConstructor;
        IsRaw = method is { IsStatic: true, ReturnType.SpecialType: SpecialType.System_Int32, Parameters.Length: 1 }
            && method.Parameters[0].Type.ToDisplayString() == "Scripting.CallingScript";

        int at = OnObject ? 1 : 0;
        foreach (var parameter in method.Parameters)
        {
            if (parameter.Type.SpecialType == SpecialType.System_IntPtr) arguments.Add("L");
            else if (parameter.IsParams)
            {
                var element = parameter.Type is IArrayTypeSymbol array ? array.ElementType : ((INamedTypeSymbol)parameter.Type).TypeArguments[0];
                arguments.Add(Values.Read(element, at + 1) is null ? "" : $"LuaArg.Rest<{Values.Full(element)}>(L, {at + 1})");
                if (element.SpecialType != SpecialType.System_Object) tests.Add($"LuaIs.Rest<{Values.Full(element)}>(L, {at + 1})");
                MaxArguments = Unlimited;
            }
            else Add(parameter, ++at);
        }
        if (MaxArguments != Unlimited) MaxArguments = at;
        MinArguments = at - method.Parameters.Count(static p => p.HasExplicitDefaultValue);
        if (IsConstructor) results.Insert(0, $"LuaStack.Push(L, {Call()})");
        else if (!method.ReturnsVoid) results.Insert(0, Values.Push(method.ReturnType, Call()) ?? "");
    }

    void Add(IParameterSymbol parameter, int at)
    {
        string type = Values.Full(parameter.Type), name = "v" + at;
        if (parameter.RefKind == RefKind.Out)
        {
            arguments.Add($"out {type} {name}");
            results.Add(Values.Push(parameter.Type, name) ?? "");
            return;
        }
        string read = Values.Read(parameter.Type, at) ?? "", test = Values.Test(parameter.Type, at);
        if (parameter.RefKind == RefKind.Ref)
        {
            if (read != "") before.Add($"{type} {name} = {read};");
            arguments.Add(read == "" ? "" : "ref " + name);
            results.Add(Values.Push(parameter.Type, name) ?? "");
        }
        else arguments.Add(parameter.HasExplicitDefaultValue && read != "" ? $"count < {at} ? {Default(parameter)} : {read}" : read);
        if (test == "") return;
        if (parameter.HasExplicitDefaultValue) test = $"count < {at} || {test}";
        if (parameter.Type is { IsReferenceType: true, NullableAnnotation: NullableAnnotation.Annotated })
            nilAllowed.Add(tests.Count, $"(LuaIs.Nil(L, {at}) || {test})");
        tests.Add(parameter.HasExplicitDefaultValue ? $"({test})" : test);
    }

    string Call()
    {
        string passed = string.Join(", ", arguments);
        if (IsConstructor) return $"new {owner}({passed})";
        string receiver = OnObject ? $"LuaArg.Self{(Method.ContainingType.IsValueType ? "Value" : "")}<{owner}>(L)" : owner;
        return $"{receiver}.{WrapWriter.Escape(Method.Name)}({passed})";
    }

    /// <summary>Whether the two argument count ranges overlap.</summary>
    public bool Overlaps(Overload other) => MinArguments <= other.MaxArguments && other.MinArguments <= MaxArguments;

    /// <summary>The C# condition that selects this overload. Types are tested only if the argument count is ambiguous.</summary>
    public string Condition(bool byTypes, bool byReceiver, bool withNil = false)
    {
        string counts = MinArguments == MaxArguments ? $"count == {MinArguments}"
            : MaxArguments == Unlimited ? $"count >= {MinArguments}"
            : $"count is >= {MinArguments} and <= {MaxArguments}";
        if (!byTypes) return counts;
        var all = withNil ? tests.Select((test, i) => nilAllowed.TryGetValue(i, out string loose) ? loose : test) : tests;
        if (byReceiver && OnObject) all = all.Prepend($"LuaIs.Object<{owner}>(L, 1)");
        return string.Join(" && ", all.Prepend(counts));
    }

    /// <summary>Writes the argument count check of a function without overloads.</summary>
    public void WriteCheck(StringBuilder text, string indent)
    {
        if (MinArguments == MaxArguments) text.Append($"{indent}LuaArg.Count(L, {MinArguments});\n");
        else if (MaxArguments == Unlimited && MinArguments > 0) text.Append($"{indent}LuaArg.CountFrom(L, {MinArguments});\n");
        if (MinArguments == MaxArguments || !Method.Parameters.Any(static p => p.HasExplicitDefaultValue)) return;
        text.Append($"{indent}int count = LuaIs.Count(L);\n");
        if (MaxArguments != Unlimited) text.Append($"{indent}LuaArg.CountFrom(L, {MinArguments}, {MaxArguments});\n");
    }

    public void WriteCall(StringBuilder text, string indent)
    {
        foreach (string line in before) text.Append(indent).Append(line).Append('\n');
        if (Method.ReturnsVoid && !IsConstructor) text.Append($"{indent}{Call()};\n");
        foreach (string push in results) text.Append($"{indent}{push};\n");
        text.Append($"{indent}return {results.Count};\n");
    }

    static string Default(IParameterSymbol parameter)
    {
        string type = Values.Full(parameter.Type);
        string? value = parameter.ExplicitDefaultValue switch
        {
            null => null,
            string text => SymbolDisplay.FormatLiteral(text, quote: true),
            bool flag => flag ? "true" : "false",
            char letter => SymbolDisplay.FormatLiteral(letter, quote: true),
            float or double when parameter.ExplicitDefaultValue.ToString() is var name && !name.Any(char.IsDigit) =>
                $"double.{(name.StartsWith("-") ? "NegativeInfinity" : name == "NaN" ? "NaN" : "PositiveInfinity")}",
            IFormattable number => number.ToString(number is float or double ? "R" : null, CultureInfo.InvariantCulture),
            _ => null,
        };
        return value is null ? $"default({type})" : $"({type})({value})";
    }
}
