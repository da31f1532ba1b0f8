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
/// The model of one entity, as scripts drive it. Position, scale and heading can be set as soon as <see cref="ModelDataManager"/> has given
/// it; most other functions need its real object, and do nothing before the success callback. A change of scene keeps all models: scripts
/// destroy them.
/// </summary>
/// <remarks>
/// This file holds its identity and life cycle: the build of its look, the arrival of scene objects (a stand-in, the real one, one with
/// changed parts) and its destruction. Everything else belongs to the parts that it owns, and the other files of the class only forward to
/// them. A script callback may destroy the model, and the pool may hand it out again at once: call scripts last.
/// </remarks>
public sealed partial class ModelData : IPooledObjSupporter, IFxModel, IGhostModel, IShadowCaster
{
    /// <summary>
    /// Degrees about the world's x axis by which stand-ins, riders who have dismounted and models with a new skeleton lean, for the tilted
    /// 2D view. Set it to 0 in a 3D scene. A script tilts other models itself, when they arrive.
    /// </summary>
    public static float AdjustAngleFor2D = 60;

    readonly record struct Identity(int Id, int SceneKey, EntityType EntityType);

    readonly ModelInstance mInstance = new();
    Identity who = new(-1, 0, default);
    ModelUse use;   // the state of the present entity: End replaces it

    public ModelData() => use = new(this);

    internal ModelPlacement Placement => use.Placement;
    internal ModelMounts Mounts => use.Mounts;
    internal ModelBody Body => use.Body;
    internal ModelAnimation Animation => use.Animation;
    internal ModelAttachedFx AttachedFx => use.AttachedFx;
    internal ModelMaterials Materials => use.Materials;
    internal ModelMaterialEffects MaterialEffects => use.MaterialEffects;
    internal ModelAccessories Accessories => use.Accessories;
    internal ModelDressing Dressing => use.Dressing;
    internal ObjectSpawn? ObjectSpawn => use.mObjectSpawn;
    internal VisualPropertyInfo? VisualInfo => use.mVisualInfo;
    internal string TemplateKey => use.mTemplateKey;
    internal LookState Look { get => use.Look; set => use.Look = value; }

    static ModelDataManager Registry => ModelDataManager.Instance;

    /// <summary>Unique, because the pool uses it as the key.</summary>
    [HideFromLua]
    public override int GetHashCode() => mInstance.GetHashCode();

    /// <summary>The client's own number for it. The game's is the scene key.</summary>
    public int GetId() => who.Id;
    /// <summary>The game's own number for it, which was given at its creation.</summary>
    public int GetSceneKey() => who.SceneKey;
    public EntityType GetEntityType() => who.EntityType;
    /// <summary>Never null. It gives the bones and components of the scene object, which may be the stand-in.</summary>
    public ModelInstance GetInstance() => mInstance;
    /// <summary>The transform of the real object or of the stand-in.</summary>
    public Transform? GetTransform() => mInstance.GetTransform();
    /// <summary>
    /// The real object; null while there is none or only the stand-in. A clone of it loses its mesh some time after the last model of that look.
    /// </summary>
    public GameObject? GetInstanceObj() => use.Look >= LookState.Real ? mInstance.InstanceObject : null;
    /// <summary>It shows a stand-in instead of its real look.</summary>
    public bool IsUsingDummy() => use.Look is LookState.AskedDummy or LookState.MissingDummy;
    /// <summary>A change of parts has taken effect on it.</summary>
    public bool HaveChangedFashion() => use.mObjectSpawn is MultiSkinObjectSpawn { HasOwnLook: true };

    internal bool IsInstanceObjValid() => GetInstanceObj() is not null;
    internal string GetVisualInfo() => use.mVisualInfo?.GetInfo() ?? "VisualInfo is Null";
    internal int GetSkinQuality() => Registry.GetSkinQuality(who.EntityType);

    /// <summary>The real object, or null after a warning that names the operation that needed it.</summary>
    internal GameObject? ObjectFor(string operation, bool mayBeError = false)
    {
        if (GetInstanceObj() is { } go) return go;
        string message = $"{operation}: Invalid InstanceObj, sceneKey = {who.SceneKey}";
        if (mayBeError) JLog.LogWarningOrError(message);
        else JLog.LogWarning(message);
        return null;
    }

    /// <summary>A script has changed the object in a way that cannot be undone for its next user.</summary>
    internal void KeepOutOfPool() => mInstance.mCanCacheInstance = false;

    // Building

    internal void SetInitData(int id, int sceneKey, EntityType eType, LuaFunction? sucCallBack, VisualPropertyInfo vpi,
        bool useDummyRes, LuaFunction? dummyResSucCallBack)
    {
        who = new(id, sceneKey, eType);
        use.mSucCallBack.Set(sucCallBack);
        use.mDummyResSucCallBack.Set(dummyResSucCallBack);
        var strategy = BuildStrategy.For(vpi, IsPlayer());
        if (!strategy.Accepts(vpi))
        {
            JLog.LogWarningOrError("Create {0} failed:invalid VisualPropertyInfo sceneKey = {1}", strategy.ObjectName, sceneKey);
            return;
        }
        use.mVisualInfo = vpi.CopyFor(eType);
        use.mTemplateKey = strategy.TemplateKey(use.mVisualInfo);
        use.mObjectSpawn = strategy.CreateSpawn(id, sceneKey, eType, vpi.getRapidCreate());
        if (useDummyRes) ShowDummy(LookState.AskedDummy);
        else RequestLook();
    }

    void RequestLook() => use.mObjectSpawn!.GenerateByTemplateFactory(use.mTemplateKey, use.mVisualInfo!);

    /// <summary>Called by the template factory to make this model take over a load.</summary>
    internal void CreateWithConfig() => use.mObjectSpawn!.CreateWithConfig(use.mVisualInfo!);

    /// <summary>Replaces the stand-in with the real look, and calls back when that has arrived. Nothing happens without a stand-in.</summary>
    public void UseBackNormalRes(LuaFunction? callback)
    {
        if (!IsUsingDummy())
        {
            callback?.Dispose();
            return;
        }
        use.mUseBackSucCallBack.Set(callback);
        use.Look = LookState.None;
        RequestLook();
    }

    // Arrival

    /// <summary>Called by the template factory when files are missing. The model goes on waiting for its real look.</summary>
    internal void OnAssetsMissing()
    {
        if (!IsUsingDummy()) ShowDummy(LookState.MissingDummy);
    }

    void ShowDummy(LookState reason) => OnArrival(reason, ObjectSpawn.LoadDummyAsset(who.EntityType));

    /// <summary>Called by the template factory when the template is ready.</summary>
    internal void OnObjectCreated() => OnArrival(LookState.Real, use.mObjectSpawn!.GetObjectFromTemplateFactory());

    void OnArrival(LookState look, GameObject go)
    {
        try
        {
            SetInstanceObject(go, look);
            // When the script asked for the stand-in, its arrival counts as success.
            if (look != LookState.MissingDummy) Registry.AddDelayCallBackModel(who.Id);
            if (look == LookState.MissingDummy) use.mDummyResSucCallBack.Run();
            if (look == LookState.Real) use.mUseBackSucCallBack.Run();
        }
        catch (Exception e)
        {
            JLog.LogWarning("Error:ModelData OnObjectCreated: {0}, {1}, {2}", e, who.SceneKey, GetVisualInfo());
        }
    }

    internal void DoSucCallBack()
    {
        if (mInstance.BoundObject is not null) use.mSucCallBack.Run();
    }

    /// <summary>Shows a look with changed parts, which the spawn has loaded. A new skeleton replaces the current object.</summary>
    internal void ApplyLook(VisualPropertyInfo look)
    {
        var spawn = (MultiSkinObjectSpawn)use.mObjectSpawn!;
        use.mVisualInfo = look;
        use.Look = LookState.Real;
        if (spawn.TakeSkeleton() is { } skeleton)
        {
            spawn.CombineGameObject(skeleton, changeElement: true);
            bool isSeated = Mounts.IsSeated;
            var (place, rotation) = (mInstance.LocalPos, mInstance.LocalRotate);
            SetInstanceObject(skeleton, LookState.Real);
            if (isSeated)
            {
                mInstance.LocalPos = place;
                Placement.SetLocalRotation(rotation);
            }
            else if (!Mounts.HasHost) Placement.Rotate(Vector3.UnitX, AdjustAngleFor2D, Space.World);
        }
        else if (GetInstanceObj() is { } go)
        {
            Materials.Release();
            spawn.CombineGameObject(go, changeElement: true);
            Materials.Reapply();
        }
    }

    /// <summary>Replaces the current object. What hangs on it moves to the new one, onto bones of the same name.</summary>
    void SetInstanceObject(GameObject go, LookState look)
    {
        bool wasReal = IsInstanceObjValid();
        var playing = wasReal ? Animation.Driver.Playing : null;
        int layer = mInstance.GetLayer();
        var oldSnapshot = mInstance.InitialState;
        Materials.Release();
        Registry.UnLinkGameObject2Model(mInstance.BoundObject);
        var old = mInstance.UnCast();

        use.Look = look;
        mInstance.Cast(go, true);
        ModelHierarchyManager.Instance.AddToInstanceRoot(go);
        Registry.LinkGameObject2Model(go, who.Id);
        SetUpObject(go, real: look == LookState.Real);
        if (wasReal) go.Layer = layer;
        AttachedFx.FollowObject(oldSnapshot);
        Accessories.FollowObject();
        oldSnapshot?.HandOver(mInstance);
        Mounts.FollowBones();
        if (look == LookState.Real) Animation.Start(playing);
        if (old is null) return;

        // What still hangs on the old object has no bone in the new one.
        ModelMounts.ReleaseModelsBelow(old.Transform);
        DestroyObject(old);
    }

    /// <summary>Lets each component of the model set up a newly arrived object.</summary>
    void SetUpObject(GameObject go, bool real)
    {
        Animation.Bind();
        Body.SetUp(go, real);
        mInstance.InitialState = new(go);
        mInstance.mCanCacheInstance = real;
        // The collider and the initial state are those of an object that has not been turned.
        Placement.PlaceNewObject();
        Placement.SetOriginalScale(go.Transform.LocalScale);
        Mounts.ReattachToHost();
        Body.ApplyHidden();
        if (real) Materials.Reapply();
    }

    // Hot: CrowdBenchmark watches it.
    internal void Update()
    {
        if (mInstance.BoundObject is null) return;
        AttachedFx.Update();
        Accessories.Update();
        Placement.Turn();
        Animation.Update();
        MaterialEffects.Update();
    }

    // Destruction

    /// <summary>Destroys the model with everything on it, except for other models. The script's reference to it is invalid afterwards.</summary>
    public void Destroy() => Destroy(true);

    /// <inheritdoc cref="Destroy()"/>
    /// <param name="cacheInstance">Lets the next model of this look reuse the object, if it can be fully reset.</param>
    public void Destroy(bool cacheInstance)
    {
        if (ModelDataManager.PrintCreateDeleteStack)
        {
            JLog.Log("------------->RemoveGameObject  " + mInstance.InstanceObject);
            UIHelper.PrintLuaStack();
        }
        End(cacheInstance);
        Registry.RemoveModelData(who.Id);
    }

    /// <summary>Called when the registry returns the model to the pool, whether or not <see cref="Destroy()"/> was called.</summary>
    void IPooledObjSupporter.Reset()
    {
        End(cacheInstance: false);
        who = new(-1, 0, default);
    }

    /// <summary>Releases everything but the identity, which the registry needs until its step is over.</summary>
    void End(bool cacheInstance)
    {
        var ended = use;
        ended.mSucCallBack.Drop();
        ended.mUseBackSucCallBack.Drop();
        ended.mDummyResSucCallBack.Drop();
        ended.Dressing.Reset();
        ended.MaterialEffects.Reset();
        ended.AttachedFx.RemoveAll();
        ended.Accessories.Release();
        RemoveGameObject(cacheInstance && ended.mObjectSpawn is { HasOwnLook: false });
        ended.Mounts.ForgetSeat();
        ended.mObjectSpawn?.Destroy();
        use = new(this);
        LuaScriptMgr.ReleaseLuaObj(this);
    }

    void RemoveGameObject(bool cacheInstance)
    {
        Mounts.RemoveBindModel();
        Materials.ResetGPUSkinModelMaterial();
        Materials.Release();
        Animation.Driver.Reset();
        var snapshot = cacheInstance && mInstance.mCanCacheInstance ? mInstance.InitialState : null;
        Registry.UnLinkGameObject2Model(mInstance.BoundObject);
        if (mInstance.UnCast() is not { } go) return;
        if (snapshot?.TryRestore() == true) TemplateFactoryManager.GetInstance().AddInstaceToPool(use.mObjectSpawn!.mTemplateFactory!, go);
        else DestroyObject(go);
    }

    /// <summary>The object is destroyed at the end of the frame, but from now on it is not hit by raycasts or attached to another model.</summary>
    static void DestroyObject(GameObject go)
    {
        MeshCombiner.DestroyCombinedMesh(go, MultiSkinObjectSpawn.ChangeElemetMeshName);
        // A script may have put the main camera below the model, and the camera's object also runs the game.
        if (Routines.Runner.OrNull()?.Transform.IsChildOf(go.Transform) != true) go.Active = false;
        go.Transform.SetParent(null);
        EngineObject.Destroy(go);
    }
}
