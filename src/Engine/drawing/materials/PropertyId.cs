using System.Collections.Concurrent;

namespace EbonEngine;

/// <summary>An interned shader property name. Strings convert implicitly, so every setter accepts both.</summary>
public readonly record struct PropertyId(int Number)
{
    static readonly ConcurrentDictionary<string, int> numbers = new();
    static readonly ConcurrentDictionary<int, string> names = new();
    static readonly ConcurrentDictionary<int, PropertyId> placements = new();
    static int last;

    /// <summary>The same name always gives the same id.</summary>
    public static PropertyId Of(string name) => new(numbers.GetOrAdd(name, static text =>
    {
        int number = Interlocked.Increment(ref last);
        names[number] = text;
        return number;
    }));

    public static implicit operator PropertyId(string name) => Of(name);

    public string Name => names.GetValueOrDefault(Number, "");

    /// <summary>The property NAME_place, which holds a texture's scale (x, y) and offset (z, w).</summary>
    internal PropertyId Placement => placements.GetOrAdd(Number, static number => Of(new PropertyId(number).Name + "_place"));

    public override string ToString() => Name;
}
