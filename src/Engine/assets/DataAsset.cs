namespace EbonEngine;

/// <summary>Stored fields as an asset of their own: tables and settings that a bundle carries under their class's name.</summary>
public abstract class DataAsset : EngineObject, IStored
{
    public virtual void CopyFields(IStored source) { }
    public virtual void VisitFields(FieldVisitor visitor) { }
}
