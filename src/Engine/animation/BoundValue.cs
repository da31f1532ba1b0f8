/*
 * Writes one animated number into a live object: its active flag, a shader property of a renderer,
 * or a field of a component. Find pairs tracks with targets once; Set then evaluates the curve and
 * picks one of the three routes. On the field route the object passes itself as visitor, so value,
 * weight, type and changed carry the state of the current Set call between the callbacks.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>
/// Binds a <see cref="ValueTrack"/> to its target. Component fields are found by visiting the stored fields, as bundle loading
/// does.
/// </summary>
sealed class BoundValue : FieldVisitor
{
    readonly ValueTrack track;
    readonly EngineObject target;
    /// <summary>
    /// Stays default except for material tracks, and Set relies on that to tell them from tracks on
    /// a renderer's own fields.
    /// </summary>
    readonly PropertyId property;
    Type type = typeof(object);
    float value, weight;
    bool changed;

    BoundValue(ValueTrack track, EngineObject target)
    {
        this.track = track;
        this.target = target;
        if (target is Renderer && track.Component == "Material") property = track.Field;
    }

    /// <summary>Binds the tracks whose target exists in the hierarchy and skips the rest.</summary>
    public static BoundValue[] Find(ValueTrack[] tracks, Transform root)
    {
        if (tracks.Length == 0) return [];
        var found = new List<BoundValue>();
        foreach (var track in tracks)
        {
            // Part indexes a Vector4 in SetProperty, so any other index would throw there.
            if (track.Part is < 0 or > 3) continue;
            if (track.FindTarget(root) is { } target) found.Add(new(track, target));
        }
        return [.. found];
    }

    /// <param name="weight">Blends a float with its previous value; 1 replaces it.</param>
    public void Set(float time, float weight)
    {
        if (target == null) return;
        value = track.Curve.Evaluate(time);
        this.weight = weight;
        if (target is GameObject holder) SetActive(holder);
        else if (property != default) SetProperty((Renderer)target);
        else
        {
            var component = (Component)target;
            changed = false;
            component.VisitFields(this);
            // A constant value raises no change notification.
            if (changed) component.FieldsChanged();
        }
    }

    void SetActive(GameObject holder)
    {
        // On or off cannot be blended, so a clip decides only from half weight up: value 1 at
        // weight 0.4 changes nothing.
        bool active = value > 0.5f;
        if (weight >= 0.5f && holder.Active != active) holder.Active = active;
    }

    void SetProperty(Renderer renderer)
    {
        var overrides = renderer.Overrides ??= new PropertySet();
        // Starts from the whole current vector, so that the channels other than Part keep their
        // values. With 0.2 before, value 1 and weight 0.25, the channel becomes 0.4.
        var before = overrides.Has(property) ? overrides.GetVector(property) : ValueOf(renderer.SharedMaterial.OrNull());
        var after = before;
        after[track.Part] = float.Lerp(before[track.Part], value, weight);
        if (after != before || !overrides.Has(property)) overrides.Set(property, after);
    }

    Vector4 ValueOf(Material? material)
    {
        // Without a value in the material, such a property starts as (1, 1, 0, 0) instead of
        // zeros, which the channels that are not animated then keep.
        bool isUnsetPlacement = track.Field.EndsWith("_place", StringComparison.Ordinal) && material?.Properties.Has(property) != true;
        return isUnsetPlacement ? new(1, 1, 0, 0) : material?.GetVector(property) ?? default;
    }

    protected override bool Enter(string name, FieldKind kind, Type type, int size)
    {
        this.type = type;
        return kind == FieldKind.Value && name == track.Field;
    }

    protected override void Values(Span<byte> elements)
    {
        Span<byte> before = stackalloc byte[elements.Length];
        elements.CopyTo(before);
        Write(elements);
        changed |= !elements.SequenceEqual(before);
    }

    /// <summary>
    /// Bools and integers ignore the weight; 2.5 rounds to the even 2. Otherwise the bytes are seen
    /// as floats, and a Part beyond the field's size, such as 3 in a Vector3, writes nothing.
    /// </summary>
    void Write(Span<byte> elements)
    {
        if (type == typeof(bool)) elements[0] = value > 0.5f ? (byte)1 : (byte)0;
        else if (type == typeof(int) || type.IsEnum && elements.Length == 4) MemoryMarshal.Write(elements, (int)MathF.Round(value));
        else if (MemoryMarshal.Cast<byte, float>(elements) is var numbers && track.Part < numbers.Length)
            numbers[track.Part] = float.Lerp(numbers[track.Part], value, weight);
    }

    /// <summary>
    /// This and the callbacks below leave what they are given as it is, so a visit alters only the
    /// matching value field.
    /// </summary>
    protected override bool Enter(string name, FieldKind kind, Type type, int size, ref int count) => false;
    protected override string? Text(string? element) => element;
    protected override EngineObject? Reference(EngineObject? element) => element;
    protected override void Record(IStored element) { }
}
