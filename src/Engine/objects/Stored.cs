namespace EbonEngine;

/// <summary>Marks a field that clones take over and bundles carry. Everything unmarked starts afresh in a copy.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class StoredAttribute : Attribute;

/// <summary>
/// What has <see cref="StoredAttribute"/> fields. The source generator writes both members, for components and data
/// assets as well as for plain classes and structs that are stored inside them.
/// </summary>
public interface IStored
{
    /// <summary>Takes over the stored fields; references into a hierarchy that is being cloned are led to the copy.</summary>
    void CopyFields(IStored source);
    /// <summary>Shows each stored field by name: bundles are read and written through it.</summary>
    void VisitFields(FieldVisitor visitor);
}

/// <summary>Adding the component adds another one first, unless the object has it already.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresAttribute<T> : Attribute where T : Component;
