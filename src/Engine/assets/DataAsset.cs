using System.ComponentModel;

namespace EbonEngine;

/// <summary>An asset that consists only of stored fields, for tables and settings. Bundles identify it by its class name.</summary>
public abstract class DataAsset : EngineObject, IStored
{
    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual void CopyFields(IStored source) { }
    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual void VisitFields(FieldVisitor visitor) { }
}
