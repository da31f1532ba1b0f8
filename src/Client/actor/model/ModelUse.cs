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

    public LookState Look;
    public VisualPropertyInfo? mVisualInfo;
    public string mTemplateKey = "";
    public ObjectSpawn? mObjectSpawn;
    /// <summary>Changes of parts that were asked for during another, in order.</summary>
    public readonly Queue<VisualPropertyInfo> mWaitingChanges = [];
    /// <summary>Changes of parts whose files could not be downloaded. The callback is that of the last one, and waits until the model wears it.</summary>
    public VisualPropertyInfo? mLateChange;
    public PendingCallback mLateChangeCallBack;
    /// <summary>How often the late change has been put off since the story around the model paused.</summary>
    public int mDelaysInPause;
    public PendingCallback mSucCallBack, mUseBackSucCallBack, mDummyResSucCallBack, mChangeElementCallBack;
}
