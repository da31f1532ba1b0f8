using System.Collections.Concurrent;

namespace EbonEngine;

/// <summary>A shader property's number. Text converts to it, so each setter serves names and numbers alike.</summary>
public readonly record struct PropertyId(int Number)
{
    static readonly ConcurrentDictionary<string, int> numbers = new();
    static readonly ConcurrentDictionary<int, string> names = new();
    static readonly ConcurrentDictionary<int, PropertyId> placements = new();
    static int last;

    public static PropertyId Of(string name) => new(numbers.GetOrAdd(name, static text =>
    {
        int number = Interlocked.Increment(ref last);
        names[number] = text;
        return number;
    }));

    public static implicit operator PropertyId(string name) => Of(name);

    public string Name => names.GetValueOrDefault(Number, "");

    /// <summary>The vector that holds a texture's scale (x, y) and offset (z, w); shaders see it as the texture's name and "_place".</summary>
    internal PropertyId Placement => placements.GetOrAdd(Number, static number => Of(new PropertyId(number).Name + "_place"));

    public override string ToString() => Name;
}
