using System.Globalization;
using System.Reflection;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>A public field or property of a component, named in a layout and read and written at run time.</summary>
public sealed partial class PropertyReference
{
    [Stored] Component? mTarget;
    [Stored] string? mName;

    FieldInfo? field;
    PropertyInfo? property;
    bool looked;

    public PropertyReference() { }
    public PropertyReference(Component? target, string? fieldName) => Set(target, fieldName);

    public Component? target { get => mTarget.OrNull(); set => Set(value, mName); }
    public string? name { get => mName; set => Set(mTarget, value); }
    public bool isValid => mTarget != null && !string.IsNullOrEmpty(mName);
    public bool isEnabled => isValid && mTarget is not Behaviour { Enabled: false };

    /// <param name="methodName">The name of a public field or property.</param>
    public void Set(Component? target, string? methodName)
    {
        mTarget = target;
        mName = methodName;
        Reset();
    }

    public void Clear() => Set(null, null);

    void Reset()
    {
        field = null;
        property = null;
        looked = false;
    }

    /// <summary>Null when the component has no such member.</summary>
    public Type? GetPropertyType() => Cache() ? field?.FieldType ?? property!.PropertyType : null;

    bool Cache()
    {
        if (!isValid) return false;
        if (!looked)
        {
            looked = true;
            field = mTarget!.GetType().GetField(mName!);
            property = field is null ? mTarget.GetType().GetProperty(mName!) : null;
        }
        return field is not null || property is not null;
    }

    /// <summary>The member's value; null when there is no such member.</summary>
    public object? Get() => !Cache() ? null : field is not null ? field.GetValue(mTarget) : property!.CanRead ? property.GetValue(mTarget) : null;

    /// <summary>False when there is no such member or the value does not fit it.</summary>
    public bool Set(object? value)
    {
        if (!Cache() || !Convert(ref value, GetPropertyType()!)) return false;
        if (field is not null && !field.IsInitOnly) field.SetValue(mTarget, value);
        else if (property is { CanWrite: true }) property.SetValue(mTarget, value);
        else return false;
        return true;
    }

    /// <summary>Converts between number types, from strings to numbers, and from anything to a string.</summary>
    /// <param name="to">Such as that of <see cref="GetPropertyType"/>.</param>
    /// <returns>False when the value does not fit; it then stays as it was.</returns>
    public static bool Convert(ref object? value, Type to)
    {
        if (value is null) return !to.IsValueType;
        if (to.IsInstanceOfType(value)) return true;
        if (to == typeof(string)) value = System.Convert.ToString(value, CultureInfo.InvariantCulture);
        else if (to.IsPrimitive && value is string text && !double.TryParse(text, CultureInfo.InvariantCulture, out _)) return false;
        else if (to.IsPrimitive && value is IConvertible)
        {
            try { value = System.Convert.ChangeType(value, to, CultureInfo.InvariantCulture); }
            catch (Exception e) when (e is OverflowException or FormatException or InvalidCastException) { return false; }
        }
        else return false;
        return true;
    }

    public override string ToString() => isValid ? $"{mTarget!.GetType().Name}.{mName}" : "";
}
