using Client.Core;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// The base of the strategies that turn a description into a model's scene object; each model owns one for its life. The first spawn
/// of a look builds the template for its <see cref="TemplateFactory"/>, and all models get copies of that. A part or material change
/// gives the model a look of its own.
/// </summary>
abstract partial class ObjectSpawn(int id, int sceneKey, EntityType eType, bool rapidCreate)
{
    /// <summary>A change of parts or material that is loading.</summary>
    /// <param name="Failed">
    /// Called instead of the completion when a file is missing or damaged, with the bundle whose download has failed, if any. The old look stays.
    /// </param>
    sealed record Change(LookAssets Assets, Action Completed, Action<string?> Failed);

    protected readonly int mId = id, mSceneKey = sceneKey;
    protected readonly EntityType mEntityType = eType;
    protected readonly bool mRapidCreate = rapidCreate;
    /// <summary>The root that this spawn is assembling.</summary>
    protected GameObject? mTemplateGameObject;

    /// <summary>The assets of the model's own parts or material. Null while it looks like its template.</summary>
    LookAssets? own;
    /// <summary>Those of a look that may come back.</summary>
    LookAssets? kept;
    Change? changing;

    public bool mAlreadyDestroyed { get; private set; }
    public bool HasOwnLook => own is not null;
    /// <summary>The template's factory, from the first request for the real look on.</summary>
    public TemplateFactory? mTemplateFactory { get; private set; }

    protected bool IsChangingElement => changing is not null;
    /// <summary>What is being loaded belongs to the change in progress, else to the template.</summary>
    protected LookAssets Assets => changing?.Assets ?? mTemplateFactory!.Assets;
    protected static ModelResourceManager Cache => ModelResourceManager.instance;

    /// <summary>Joins the models that wait for the look, and loads it unless another model does.</summary>
    public void GenerateByTemplateFactory(string templateKey, VisualPropertyInfo vpi)
    {
        mUseAbsolutePath = vpi.getUseAbsolutePath();
        mTemplateFactory = TemplateFactoryManager.GetInstance().CreateTemplateFactory(templateKey);
        if (mTemplateFactory.IsInvalidStatus())
        {
            JLog.LogWarningOrError("templateFactory is Ready, but gameobject is null! check it!! {0}", templateKey);
            mTemplateFactory.ResetStatus();
        }
        mTemplateFactory.AddRequestEntityID(mId);
        mTemplateFactory.AddRefCount(mId);
        if (mTemplateFactory.IsEmpty()) CreateWithConfig(vpi);
    }

    /// <summary>Loads the look as the builder of its template, also in place of another model whose load was given up.</summary>
    public void CreateWithConfig(VisualPropertyInfo vpi)
    {
        mTemplateFactory!.BeginLoad(this);
        LoadLook(vpi);
    }

    /// <summary>Starts the loads. The description suits the strategy.</summary>
    protected abstract void LoadLook(VisualPropertyInfo vpi);

    /// <summary>Puts the loaded parts onto the root. Null when that fails.</summary>
    /// <param name="changeElement">The combined mesh belongs to this model, not to the template.</param>
    public virtual GameObject? CombineGameObject(GameObject? root, bool changeElement) => root;

    /// <summary>A new object for the model: a pooled one, or else a copy of the template.</summary>
    public GameObject GetObjectFromTemplateFactory()
    {
        var generated = TemplateFactoryManager.GetInstance().GetInstaceFromPool(mTemplateFactory!.GetTemplateKey()) ?? mTemplateFactory.Produce();
        generated.Name = $"{mTemplateFactory.GetTemplateKey()}_{mSceneKey}";
        return generated;
    }

    public void Destroy()
    {
        mAlreadyDestroyed = true;
        CancelLoad();
        mTemplateFactory?.SubRefCount(mId);
        own?.ClearDependResKey();
        own = null;
        kept?.ClearDependResKey();
    }

    /// <summary>Keeps the assets of the model's own look until the model is destroyed, whatever it wears later.</summary>
    public void KeepOwnLook() => kept ??= own;

    // Split clips

    /// <summary>After a change of the skeleton the model's animation bundle may no longer be the template's.</summary>
    protected ModelResourceManager.ResValue? WornAnimation => own?.Animation ?? mTemplateFactory?.Assets.Animation;

    /// <summary>Makes sure that a split clip is loaded. False without a template.</summary>
    public bool TryLoadAnimAssetBeforePlay(string animName) => mTemplateFactory is not null && WornAnimation?.TryLoadAnimAssetBeforePlay(animName) != false;
    public bool GetAllAnimationLoadCompleted() => WornAnimation?.GetAnimationLoadCompleted() ?? true;

    // Changes

    public virtual bool ChangeMaterial(string materialAsset) => false;

    /// <summary>From here on the loads belong to the change. Another change that is in progress is given up, and its end is told nobody.</summary>
    protected void BeginChange(Action completed, Action<string?> failed)
    {
        CancelLoad();
        changing = new(new() { Ready = CallLoadPartCompleteEvent }, completed, failed);
    }

    /// <summary>Called when a change's assets have loaded. False when they cannot be used.</summary>
    protected virtual bool CommitChange() => true;

    void CallLoadPartCompleteEvent()
    {
        if (!CommitChange())
        {
            FailLoad();
            return;
        }
        // What the model no longer wears is released only now, so that nothing that it still wears is loaded again.
        if (own != kept) own?.ClearDependResKey();
        var done = changing!;
        own = done.Assets;
        // Clear it first: the handler's script may start the next change.
        changing = null;
        try
        {
            done.Completed();
        }
        catch (Exception e)
        {
            JLog.LogWarning("{0}", e);
        }
    }

    /// <summary>Makes the object the root that is being assembled. True when the factory has taken it as its template.</summary>
    protected bool SetTemplateGameObject(GameObject go)
    {
        mTemplateGameObject = go;
        return !IsChangingElement && mTemplateFactory!.SetTemplateGameObject(go);
    }

    /// <summary>Equal materials can be drawn in one call.</summary>
    public static bool IsMaterialEqual(Material? lhs, Material? rhs) => lhs == rhs
        || lhs != null && rhs != null && lhs.Name == rhs.Name && lhs.Shader.Name == rhs.Shader.Name && lhs.MainTexture == rhs.MainTexture;
}
