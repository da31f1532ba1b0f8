using System.Reflection;

namespace EbonEngine;

/// <summary>Component and data asset classes by type name. Generated module initialisers fill it, one line per class.</summary>
public static class ObjectTypes
{
    static readonly Dictionary<string, Type> byName = [];
    static readonly Dictionary<Type, Func<EngineObject>> makers = [];

    public static void Register<T>(Func<T> make) where T : EngineObject
    {
        byName[typeof(T).Name] = typeof(T);
        makers[typeof(T)] = make;
    }

    public static Type? Find(string name) => byName.GetValueOrDefault(name);
    /// <summary>The class that one assembly has under that name, whatever others have.</summary>
    public static Type? Find(string name, Assembly assembly) =>
        Find(name) is { } type && type.Assembly == assembly ? type : makers.Keys.FirstOrDefault(made => made.Name == name && made.Assembly == assembly);

    /// <summary>None when there is no such class of that kind.</summary>
    public static T? Create<T>(string name) where T : EngineObject =>
        Find(name) is { } type && type.IsAssignableTo(typeof(T)) ? (T)makers[type]() : null;

    /// <summary>Classes that were not compiled with the generator's list, such as private ones, are made the slow way.</summary>
    public static Component Create(Type type) =>
        (Component)(makers.TryGetValue(type, out var make) ? make() : Activator.CreateInstance(type, nonPublic: true)!);
}
