namespace EbonEngine;

/// <summary>
/// Marks a field that is copied to clones and serialized in bundles. Other fields get their initial values in a copy. A record
/// that the field's initializer creates is filled in place, so it must not be a shared instance.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class StoredAttribute : Attribute;

/// <summary>
/// A type with <see cref="StoredAttribute"/> fields. The source generator implements both members, for components, data assets,
/// and the plain classes and structs stored inside them.
/// </summary>
public interface IStored
{
    /// <summary>Copies the stored fields, remapping references into the hierarchy that is being cloned.</summary>
    void CopyFields(IStored source);
    /// <summary>Passes each stored field to the visitor by name. Bundles are read and written this way.</summary>
    void VisitFields(FieldVisitor visitor);
}

/// <summary>Adding the marked component first adds a T, unless the object already has one.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresAttribute<T> : Attribute where T : Component;
