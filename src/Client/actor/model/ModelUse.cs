namespace Client.Actor;

/// <summary>
/// Everything that a pooled <see cref="ModelData"/> knows about its present entity, besides the identity. The next entity gets a new one,
/// so no field of the model or of its parts can be left over.
/// </summary>
sealed class ModelUse(ModelData model)
{
    public readonly ModelPlacement Placement = new(model);
    public readonly ModelMounts Mounts = new(model);
    public readonly ModelBody Body = new(model);
    public readonly ModelAnimation Animation = new(model);
    public readonly ModelAttachedFx AttachedFx = new(model);
    public readonly ModelMaterials Materials = new(model);
    public readonly ModelMaterialEffects MaterialEffects = new(model);
    public readonly ModelAccessories Accessories = new(model);
    public readonly ModelDressing Dressing = new(model);

    public LookState Look;
    public VisualPropertyInfo? mVisualInfo;
    public string mTemplateKey = "";
    public ObjectSpawn? mObjectSpawn;
    public PendingCallback mSucCallBack, mUseBackSucCallBack, mDummyResSucCallBack;
}
