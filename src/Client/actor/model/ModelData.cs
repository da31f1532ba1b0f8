using System.Numerics;
using Client.Core;
using Client.Fx;
using Client.Instances;
using Client.Render;
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.Actor;

/// <summary>
/// The model of one entity, as scripts drive it. This file holds its identity and life cycle: the build of its look, the arrival of
/// scene objects (a stand-in, the real one, one with changed parts) and its destruction. Everything else belongs to the parts that it
/// owns, and the other files of the class only forward to them.
/// </summary>
/// <remarks>A script callback may destroy the model, and the pool may hand it out again at once: call scripts last.</remarks>
public sealed partial class ModelData : IPooledObjSupporter, IFxModel, IGhostModel, IShadowCaster
{
    /// <summary>Degrees about the world's x axis by which models lean in the tilted 2D view.</summary>
    public static float AdjustAngleFor2D = 60;

    readonly ModelInstance mInstance = new();

    int mId = -1, mSceneKey;
    EntityType mEntityType;
    VisualPropertyInfo? mVisualInfo;
    string mTemplateKey = "";
    TemplateFactory? mTemplateFactory;
    PendingCallback mSucCallBack, mUseBackSucCallBack, mDummyResSucCallBack, mChangeElementCallBack;

    /// <summary>Started on the stand-in, and not yet switched to the real look.</summary>
    bool mUseDummyResInit;
    /// <summary>Some object has arrived, the stand-in or the real one.</summary>
    bool mCreateSucced;
    bool mCompleteCreateRealObject, mHaveChangedFashion;

    public ModelData()
    {
        Placement = new(this);
        Mounts = new(this);
        Body = new(this);
        Animation = new(this);
        AttachedFx = new(this);
        Materials = new(this);
        MaterialEffects = new(this);
        Accessories = new(this);
    }

    internal ModelPlacement Placement { get; }
    internal ModelMounts Mounts { get; }
    internal ModelBody Body { get; }
    internal ModelAnimation Animation { get; }
    internal ModelAttachedFx AttachedFx { get; }
    internal ModelMaterials Materials { get; }
    internal ModelMaterialEffects MaterialEffects { get; }
    internal ModelAccessories Accessories { get; }
    internal ObjectSpawn? ObjectSpawn { get; private set; }

    static ModelDataManager Registry => ModelDataManager.Instance;

    /// <summary>Unique, because the pool uses it as the key.</summary>
    [HideFromLua]
    public override int GetHashCode() => mInstance.GetHashCode();

    public int GetId() => mId;
    public int GetSceneKey() => mSceneKey;
    public EntityType GetEntityType() => mEntityType;
    public ModelInstance GetInstance() => mInstance;
    /// <summary>The transform of the real object or of the stand-in.</summary>
    public Transform? GetTransform() => mInstance.GetTransform();
    /// <summary>The real object; null while there is none or only the stand-in.</summary>
    public GameObject? GetInstanceObj() => mCompleteCreateRealObject ? mInstance.InstanceObject : null;
    public bool IsUsingDummy() => ObjectSpawn?.IsUsingDummy() ?? false;
    public bool HaveChangedFashion() => mHaveChangedFashion;

    internal bool IsInstanceObjValid() => GetInstanceObj() is not null;
    internal VisualPropertyInfo? GetVPI() => mVisualInfo;
    internal string GetVisualInfo() => mVisualInfo?.GetInfo() ?? "VisualInfo is Null";
    internal TemplateFactory? GetTemplateFactory() => mTemplateFactory ??= TemplateFactoryManager.GetInstance().GetTemplateFactory(mTemplateKey);
    internal int GetSkinQuality() => Registry.GetSkinQuality(mEntityType);

    /// <summary>The real object, or null after a warning that names the operation that needed it.</summary>
    internal GameObject? ObjectFor(string operation, bool mayBeError = false)
    {
        if (GetInstanceObj() is { } go) return go;
        string message = $"{operation}: Invalid InstanceObj, sceneKey = {mSceneKey}";
        if (mayBeError) JLog.LogWarningOrError(message);
        else JLog.LogWarning(message);
        return null;
    }

    /// <summary>A script has changed the object in a way that cannot be undone for its next user.</summary>
    internal void KeepOutOfPool() => mInstance.InitialState = null;

    // Building

    internal void SetInitData(int id, int sceneKey, EntityType eType, LuaFunction? sucCallBack, VisualPropertyInfo vpi,
        bool useDummyRes, LuaFunction? dummyResSucCallBack)
    {
        mId = id;
        mSceneKey = sceneKey;
        mEntityType = eType;
        mVisualInfo = vpi;
        mUseDummyResInit = useDummyRes;
        mSucCallBack.Set(sucCallBack);
        mDummyResSucCallBack.Set(dummyResSucCallBack);

        var strategy = BuildStrategy.For(vpi, IsPlayer());
        ObjectSpawn = strategy.CreateSpawn(id, sceneKey, eType, useDummyRes, vpi.getRapidCreate());
        Generate(strategy, ObjectSpawn, vpi);
    }

    /// <summary>Replaces the stand-in with the real look, and calls back when that has arrived. Nothing happens without a stand-in.</summary>
    public void UseBackNormalRes(LuaFunction? callback)
    {
        if (ObjectSpawn is not { } spawn || !spawn.IsUsingDummy())
        {
            callback?.Dispose();
            return;
        }
        mUseBackSucCallBack.Set(callback);
        spawn.SetUsingDummy(false);
        Generate(BuildStrategy.For(mVisualInfo!, IsPlayer()), spawn, mVisualInfo!);
    }

    void Generate(BuildStrategy strategy, ObjectSpawn spawn, VisualPropertyInfo vpi)
    {
        if (!strategy.Accepts(vpi))
        {
            JLog.LogWarningOrError("Create {0} failed:invalid VisualPropertyInfo sceneKey = {1}", strategy.ObjectName, mSceneKey);
            return;
        }
        spawn.RegisterLoadCompleteEvent(OnObjectCreated);
        mTemplateKey = strategy.TemplateKey(vpi);
        spawn.SetTemplateKey(mTemplateKey);
        if (spawn.IsUsingDummy() || GenerateByTemplateFactory()) spawn.CreateWithConfig(vpi);
    }

    /// <summary>Joins the template's waiting list. True when this model must load the template.</summary>
    bool GenerateByTemplateFactory()
    {
        mTemplateFactory = TemplateFactoryManager.GetInstance().CreateTemplateFactory(mTemplateKey);
        if (mTemplateFactory is not { } factory) return true;
        if (factory.IsInvalidStatus())
        {
            JLog.LogWarningOrError("templateFactory is Ready, but gameobject is null! check it!! {0}", mTemplateKey);
            factory.SetFactoryStatus(TemplateFactory.FactoryStatus.EMPTY);
        }
        factory.AddRequestEntityID(mId);
        factory.AddRefCount(mId);
        if (!factory.IsEmpty()) return false;
        factory.SetFactoryStatus(TemplateFactory.FactoryStatus.LOADING);
        return true;
    }

    /// <summary>Called by the template factory to make this model take over a load.</summary>
    internal void CreateWithConfig() => ObjectSpawn?.CreateWithConfig(mVisualInfo!);

    // Arrival

    void OnObjectCreated()
    {
        try
        {
            bool first = !mCreateSucced;
            bool taken = SetInstanceObject(notFromTemplate: false);
            mCreateSucced = true;
            ReportArrival(first, taken);
        }
        catch (Exception e)
        {
            JLog.LogWarning("Error:ModelData OnObjectCreated: {0}, {1}, {2}", e, mSceneKey, GetVisualInfo());
        }
    }

    void ReportArrival(bool first, bool taken)
    {
        if (IsUsingDummy())
        {
            // When the script asked for the stand-in, its arrival counts as success.
            if (mUseDummyResInit && first) Registry.AddDelayCallBackModel(mId);
            else mDummyResSucCallBack.Run();
            return;
        }
        mCompleteCreateRealObject |= taken;
        if (!mUseDummyResInit || first) Registry.AddDelayCallBackModel(mId);
        mUseDummyResInit = false;
        mUseBackSucCallBack.Run();
    }

    internal void DoSucCallBack()
    {
        if (mCreateSucced) mSucCallBack.Run();
    }

    /// <summary>Replaces the current object with the spawn's. False when the spawn has none.</summary>
    bool SetInstanceObject(bool notFromTemplate)
    {
        if (ObjectSpawn?.Generate(notFromTemplate).OrNull() is not { } go)
        {
            JLog.LogWarningOrError("Create ModelData Failed, instanceObject is Null. {0}", GetVisualInfo());
            return false;
        }
        if (go == mInstance.InstanceObject) return true;

        Mounts.RemoveBindModel();
        var oldChildren = mInstance.BuiltInChildren;
        var old = DetachObject();
        mInstance.Cast(go, true);
        ModelHierarchyManager.Instance.AddToInstanceRoot(go);
        Registry.LinkGameObject2Model(go, mId);
        SetUpObject(go, real: !IsUsingDummy());
        if (old is null) return true;
        ModelObjects.GraftOldObjectChild(old, oldChildren, go);
        ModelObjects.Destroy(old);
        return true;
    }

    /// <summary>Lets each component of the model set up a newly arrived object.</summary>
    void SetUpObject(GameObject go, bool real)
    {
        Placement.ApplyPosition();
        Animation.Bind();
        Body.SetUp(go, real);
        mInstance.BuiltInChildren = go.Transform.Children.ToArray();
        mInstance.InitialState = real ? ObjectSnapshot.Of(mInstance) : null;
        Placement.SetOriginalScale(go.Transform.LocalScale);
        Mounts.ReattachToHost();
        Body.ApplyHidden();
        if (!real) return;
        Materials.Dress();
        Animation.Start();
    }

    /// <summary>Detaches each component of the model from the object. Returns the object, which then has no owner.</summary>
    GameObject? DetachObject()
    {
        Mounts.ReleaseGuests();
        Accessories.RemoveFromObject();
        Materials.Undress();
        Registry.UnLinkGameObject2Model(mInstance.BoundObject);
        return mInstance.UnCast();
    }

    // Hot: CrowdBenchmark watches it.
    internal void Update()
    {
        if (!mCreateSucced) return;
        AttachedFx.Update();
        Placement.Turn();
        Animation.Update();
        MaterialEffects.Update();
    }

    // Part changes

    /// <summary>Changes the parts that the description names, and calls back when the model wears them.</summary>
    public void ChangeElement(VisualPropertyInfo? vpi, LuaFunction? callBack)
    {
        if (!CanChangeElement(vpi))
        {
            callBack?.Dispose();
            return;
        }
        var spawn = ObjectSpawn!;
        mChangeElementCallBack.Set(callBack);
        spawn.RegisterPartCompleteEvent(OnChangeElementComplete);
        spawn.RegisterPartFailedEvent(OnChangeElementFailed);
        try
        {
            spawn.ChangeElement(vpi!);
        }
        catch (Exception e)
        {
            JLog.LogWarning("Error: ModelData ChangeElement failed: error = {0}, info={1}", e, GetVisualInfo());
            OnChangeElementFailed();
        }
    }

    bool CanChangeElement(VisualPropertyInfo? vpi)
    {
        if (!mCreateSucced || IsUsingDummy() || mUseDummyResInit || !mCompleteCreateRealObject)
            JLog.LogWarning("Model resources not load complete yet, can't start changeElement!!!, "
                + "scenekey={0}, mCreateSucced = {1}, IsUsingDummy= {2}, mUseDummyResInit={3}",
                mSceneKey, mCreateSucced, IsUsingDummy(), mUseDummyResInit);
        else if (mChangeElementCallBack.IsPending)
            JLog.LogWarning("The previous changeElement not finish yet, can't start another changeElement!!!, scenekey={0}", mSceneKey);
        else if (vpi?.CheckIsValidChangeElementVPI() != true)
            JLog.LogWarningOrError("ChangeElement failed:invalid VisualPropertyInfo, scenekey={0}, templateKey = {1}", mSceneKey, mTemplateKey);
        else return true;
        return false;
    }

    void OnChangeElementComplete()
    {
        var callback = mChangeElementCallBack.Take();
        mHaveChangedFashion = true;
        if (mInstance.InstanceObject is { } go && go == ObjectSpawn!.GetObject())
        {
            ObjectSpawn.CombineGameObject(go, true);
            Materials.Dress();
        }
        else if (SetInstanceObject(notFromTemplate: true) && !Mounts.HasHost)
        {
            Placement.Rotate(Vector3.UnitX, AdjustAngleFor2D, Space.World);
            Placement.RefreshDir();
        }
        callback.Run();
    }

    void OnChangeElementFailed() => mChangeElementCallBack.Drop();

    // Destruction

    public void Destroy() => Destroy(true);

    /// <summary>Destroys the model; the script's reference to it is invalid afterwards.</summary>
    /// <param name="cacheInstance">Lets the next model of this look reuse the object, if it can be fully reset.</param>
    public void Destroy(bool cacheInstance)
    {
        if (ModelDataManager.PrintCreateDeleteStack)
        {
            JLog.Log("------------->RemoveGameObject  " + mInstance.InstanceObject);
            UIHelper.PrintLuaStack();
        }
        End(cacheInstance);
        Registry.RemoveModelData(mId);
    }

    /// <summary>Called when the registry returns the model to the pool, whether or not <see cref="Destroy()"/> was called.</summary>
    void IPooledObjSupporter.Reset()
    {
        End(cacheInstance: false);
        mId = -1;
        mSceneKey = 0;
        mEntityType = default;
        mVisualInfo = null;
    }

    /// <summary>Releases everything but the identity, which the registry needs until its step is over.</summary>
    void End(bool cacheInstance)
    {
        mSucCallBack.Drop();
        mUseBackSucCallBack.Drop();
        mDummyResSucCallBack.Drop();
        mChangeElementCallBack.Drop();

        AttachedFx.RemoveAll();
        Accessories.Reset();
        RemoveGameObject(cacheInstance && !mHaveChangedFashion && ObjectSpawn?.HasOwnLook == false);
        Mounts.Reset();
        Placement.Reset();
        Body.Reset();
        MaterialEffects.Reset();
        Materials.Reset();

        ObjectSpawn?.Destroy();
        ObjectSpawn = null;
        mTemplateKey = "";
        mTemplateFactory = null;
        mUseDummyResInit = false;
        mCreateSucced = false;
        mCompleteCreateRealObject = false;
        mHaveChangedFashion = false;
        LuaScriptMgr.ReleaseLuaObj(this);
    }

    void RemoveGameObject(bool cacheInstance)
    {
        var snapshot = cacheInstance ? mInstance.InitialState : null;
        Materials.ResetGPUSkinModelMaterial();
        var go = DetachObject();
        Animation.Reset();
        if (go is null) return;
        if (ObjectSpawn?.GetObject() == go) ObjectSpawn.ResetObject();
        if (snapshot?.TryRestore(go) == true) TemplateFactoryManager.GetInstance().AddInstaceToPool(mTemplateKey, go);
        else ModelObjects.Destroy(go);
    }
}
