using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using EbonEngine;

namespace Packer;

/// <summary>
/// Sets the stored fields of a component or data asset from its child lines, each a field name and its values. A nested record's fields
/// are indented below it, and each element of a list of records is a line called "item".
/// </summary>
/// <param name="owner">The object that owns the fields. They may refer to objects and components of its hierarchy by name or path.</param>
sealed class FieldFiller(BundleRecipe bundle, Palette palette, GameObject? owner) : FieldVisitor
{
    readonly List<string> known = [];
    SourceLine recipe = null!, fieldLine = null!;
    /// <summary>The line's values. One that stands for a whole range, as in "speed 0", is here twice.</summary>
    string[] words = [];
    Type element = typeof(object);
    /// <summary>How many elements the field has: 1 unless it is a list.</summary>
    int elementCount;
    /// <summary>The index of the next word.</summary>
    int next;

    public void Fill(IStored target, SourceLine line)
    {
        recipe = line;
        target.VisitFields(this);
        foreach (var child in line.Children)
            if (!known.Contains(child.Key)) throw child.Error($"{target.GetType().Name} has no field '{child.Key}': {string.Join(", ", known)}");
    }

    protected override bool Enter(string name, FieldKind kind, Type type, int size)
    {
        known.Add(name);
        var found = recipe.Children.Where(child => child.Key == name).ToArray();
        if (found.Length > 1) throw found[1].Error($"'{name}' has been given already");
        if (found.Length == 0) return false;
        fieldLine = found[0];
        bool isRange = type == typeof(Spread) || type == typeof(ColorSpread);
        words = isRange && fieldLine.Values is [var only] ? [only, only] : fieldLine.Values.ToArray();
        element = type;
        next = 0;
        elementCount = 1;
        return true;
    }

    protected override bool Enter(string name, FieldKind kind, Type type, int size, ref int count)
    {
        if (!Enter(name, kind, type, size)) return false;
        int each = kind == FieldKind.Value ? WordsOf(type) : 1;
        if (kind != FieldKind.Record && words.Length % each != 0) throw fieldLine.Error($"each element takes {each} values");
        count = elementCount = kind != FieldKind.Record ? words.Length / each : HasItems ? fieldLine.Children.Count : 1;
        return true;
    }

    protected override void Values(Span<byte> elements)
    {
        int size = elements.Length / Math.Max(1, elementCount), needed = elementCount * WordsOf(element);
        if (needed > 1 && words.Length < needed) throw fieldLine.Error($"'{fieldLine.Key}' takes {needed} values");
        for (int at = 0; at < elements.Length; at += size) BytesOf(Value(element)).CopyTo(elements[at..]);
        End();
    }

    protected override string? Text(string? before) => Single();

    protected override EngineObject? Reference(EngineObject? before)
    {
        string word = Single();
        return word == "none" ? null : FindInHierarchy(word) ?? bundle.Find(word, element, fieldLine);
    }

    protected override void Record(IStored record)
    {
        if (record is Curve curve && words.Length > 0)
        {
            curve.Keys = ReadCurve().Keys;
            return;
        }
        var line = HasItems ? fieldLine.Children[next++] : fieldLine;
        if (HasItems && line.Key != "item") throw line.Error("the elements of a list are lines called 'item'");
        new FieldFiller(bundle, palette, owner).Fill(record, line);
    }

    /// <summary>A curve written on one line, as pairs of time and value.</summary>
    Curve ReadCurve()
    {
        if (words.Length % 2 != 0) throw fieldLine.Error("a curve takes pairs of time and value");
        var points = new (float Time, float Value)[words.Length / 2];
        foreach (ref var point in points.AsSpan()) point = ((float)Value(typeof(float)), (float)Value(typeof(float)));
        return Curve.Through(points);
    }

    bool HasItems => fieldLine.SearchedChildren is [{ Key: "item" }, ..];   // Children would count as reading them, and unread lines are reported

    /// <summary>Finds an object or component in the owner's hierarchy. If the name is ambiguous, the owner's child wins.</summary>
    EngineObject? FindInHierarchy(string word)
    {
        if (owner is null || !element.IsAssignableTo(typeof(Component)) && element != typeof(GameObject)) return null;
        var root = owner.Transform;
        while (root.Parent is { } above) root = above;
        if ((owner.Transform.Find(word)?.GameObject ?? Search(root.GameObject)) is not { } target) return null;
        return element == typeof(GameObject) ? target : target.Get(element) ?? throw fieldLine.Error($"'{word}' has no {element.Name}");

        GameObject? Search(GameObject at)
        {
            if (at.Name == word) return at;
            if (word.StartsWith(at.Name + "/", StringComparison.Ordinal) && at.Transform.Find(word.AsSpan(at.Name.Length + 1)) is { } below)
                return below.GameObject;
            foreach (var child in at.Transform.Children)
                if (Search(child.GameObject) is { } found) return found;
            return null;
        }
    }

    string Word() => next < words.Length ? words[next++] : throw fieldLine.Error($"'{fieldLine.Key}' lacks a value");

    /// <summary>Reads one string or asset name. After the last element the line must end.</summary>
    string Single()
    {
        string word = Word();
        if (next == elementCount) End();
        return word;
    }

    void End()
    {
        if (next < words.Length) throw fieldLine.Error($"'{words[next]}' is not expected here");
    }

    /// <summary>Parses a number, yes or no, an enum member, a colour, Euler angles, or a struct's fields in declaration order.</summary>
    object Value(Type type)
    {
        if (type == typeof(Color)) return (Color)Color();
        if (type == typeof(Color32)) return Color();
        if (type == typeof(Quaternion)) return Angles.FromEuler((Vector3)Value(typeof(Vector3)));
        if (type == typeof(bool)) return Word() switch { "yes" => true, "no" => false, var other => throw fieldLine.Error($"'{other}' is neither yes nor no") };
        if (type.IsEnum)
        {
            string name = Word();
            bool isMember = Enum.TryParse(type, name, out object? member) && !long.TryParse(member.ToString(), out _);
            return isMember
                ? member!
                : throw fieldLine.Error($"'{name}' is none of {string.Join(", ", Enum.GetNames(type))}");
        }
        if (type.IsPrimitive)
        {
            string word = Word();
            bool isFraction = type == typeof(float) || type == typeof(double);
            try
            {
                // The conversion alone would take "2,5" for 25.
                if (isFraction && !float.IsFinite(float.Parse(word, NumberStyles.Float, CultureInfo.InvariantCulture))) throw new OverflowException();
                return Convert.ChangeType(word, type, CultureInfo.InvariantCulture);
            }
            catch (Exception e) when (e is FormatException or OverflowException)
            {
                throw fieldLine.Error($"'{word}' is not a {(isFraction ? "number" : "whole number")} that fits here");
            }
        }
        object value = RuntimeHelpers.GetUninitializedObject(type);
        foreach (var part in FieldsOf(type)) part.SetValue(value, Value(part.FieldType));
        return value;
    }

    Color32 Color() => Word() is var word && palette.Find(word) is { } color
        ? color
        : throw fieldLine.Error($"'{word}' is not a colour: six or eight hex digits or a name of the palette");

    static int WordsOf(Type type) =>
        type == typeof(Quaternion) ? 3
        : type.IsPrimitive || type.IsEnum || type == typeof(Color) || type == typeof(Color32) ? 1
        : FieldsOf(type).Sum(static part => WordsOf(part.FieldType));

    static FieldInfo[] FieldsOf(Type type) => type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);

    static byte[] BytesOf(object value) =>
        (byte[])typeof(FieldFiller).GetMethod(nameof(Bytes), BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(value.GetType())
            .Invoke(null, [value])!;
    static byte[] Bytes<T>(T value) where T : unmanaged => MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in value)).ToArray();
}
