using System.Reflection;

namespace EbonEngine;

/// <summary>Component and data asset classes by name. Generated module initialisers register them.</summary>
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
    /// <summary>The class of that name in one assembly, even if another assembly uses the same name.</summary>
    public static Type? Find(string name, Assembly assembly) =>
        Find(name) is { } type && type.Assembly == assembly ? type : makers.Keys.FirstOrDefault(made => made.Name == name && made.Assembly == assembly);

    /// <summary>Null if there is no such class derived from T.</summary>
    public static T? Create<T>(string name) where T : EngineObject =>
        Find(name) is { } type && type.IsAssignableTo(typeof(T)) ? (T)makers[type]() : null;

    /// <summary>Unregistered classes, such as private ones, are created by reflection.</summary>
    public static Component Create(Type type) =>
        (Component)(makers.TryGetValue(type, out var make) ? make() : Activator.CreateInstance(type, nonPublic: true)!);
}
