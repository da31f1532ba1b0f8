using System.Numerics;
using Client.Core;
using Client.Render;
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Client.Actor;

/// <summary>
/// The registry of all models: hands out ids, pools the model objects, steps them once per frame and delivers their
/// success callbacks after the frame's updates. Models created or removed during the step join or leave after it.
/// </summary>
public sealed class ModelDataManager : Singleton<ModelDataManager>
{
    const int NoSceneKey = -100100000;

    /// <summary>Logs the script's stack for every model that is created or destroyed.</summary>
    public static bool PrintCreateDeleteStack;

    readonly List<ModelData> mDelayAddModelDataIDList = [];
    readonly List<int> mDelayRemoveModelDataIDList = [];
    readonly List<RayHit> hits = [];

    Dictionary<int, ModelData> mModelMap = null!;
    Queue<int> mDelayCallBackModel = null!;
    /// <summary>Model ids by the hash codes of their scene objects, which are unique.</summary>
    Dictionary<int, int> mObject2Model = null!;
    ObjectPool<ModelData> mModelDataPool = null!;
    ModelTextureWaiters textureWaiters = null!;
    Dictionary<string, int> mSkinQualityConfig = null!;
    bool isUpdate;

    /// <summary>The last id handed out.</summary>
    internal int mIdCount;

    public ModelDataManager() => Init();

    /// <summary>Replaces all tables and the pool by empty ones. The client calls it once.</summary>
    public void Init()
    {
        mModelMap = [];
        mDelayCallBackModel = [];
        mObject2Model = [];
        mSkinQualityConfig = [];
        textureWaiters = new(this);
        mModelDataPool = new();
        mModelDataPool.Initialize(typeof(ModelData), null, minimum: 5, shrinkPoint: 50);
    }

    /// <summary>Forgets all models. They can still be seen, but no longer turn, fade or call back: destroy them instead.</summary>
    public void Clear() => mModelMap.Clear();

    /// <param name="id">From <see cref="ModelData.GetId"/>; not the scene key.</param>
    public ModelData? GetModelData(int id) => mModelMap.GetValueOrDefault(id);
    public int GetModelDataCount() => mModelMap.Count;

    /// <summary>
    /// Registers a model and starts to load its look. It stays out of sight until <see cref="ModelData.SetPosition(float, float, float)"/>,
    /// which may be called at once. Null without a description.
    /// </summary>
    /// <param name="sceneKey">The game's own number for the entity. Other functions tell by it which model they mean.</param>
    /// <param name="eType">It decides in which folder the look's bundles are.</param>
    /// <param name="sucCallBack">
    /// Called without arguments when the model is there; never if the description is invalid, and later if files are missing.
    /// </param>
    public ModelData? CreateModelData(int sceneKey, EntityType eType, LuaFunction? sucCallBack, VisualPropertyInfo? vpi) =>
        CreateModelData(sceneKey, eType, sucCallBack, vpi, false, null);

    /// <inheritdoc cref="CreateModelData(int, EntityType, LuaFunction, VisualPropertyInfo, bool, LuaFunction)"/>
    public ModelData? CreateModelData(int sceneKey, EntityType eType, LuaFunction? sucCallBack, VisualPropertyInfo? vpi, bool useDummyRes) =>
        CreateModelData(sceneKey, eType, sucCallBack, vpi, useDummyRes, null);

    /// <inheritdoc cref="CreateModelData(int, EntityType, LuaFunction, VisualPropertyInfo)"/>
    /// <param name="useDummyRes">
    /// Shows the stand-in until <see cref="ModelData.UseBackNormalRes"/>; the success callback then reports the stand-in.
    /// </param>
    /// <param name="dummyResSucCallBack">Runs when the stand-in takes the place of assets that are missing.</param>
    public ModelData? CreateModelData(int sceneKey, EntityType eType, LuaFunction? sucCallBack, VisualPropertyInfo? vpi,
        bool useDummyRes, LuaFunction? dummyResSucCallBack)
    {
        if (PrintCreateDeleteStack)
        {
            JLog.Log("------------->CreateModelData  sceneKey " + sceneKey);
            UIHelper.PrintLuaStack();
        }
        if (vpi is null || !TryTakeId(sceneKey, eType, vpi, out int id) || mModelDataPool.RentObject() is not { } model)
        {
            sucCallBack?.Dispose();
            dummyResSucCallBack?.Dispose();
            return null;
        }
        if (isUpdate) mDelayAddModelDataIDList.Add(model);
        else mModelMap.Add(id, model);
        model.SetInitData(id, sceneKey, eType, sucCallBack, vpi, useDummyRes, dummyResSucCallBack);
        return model;
    }

    bool TryTakeId(int sceneKey, EntityType eType, VisualPropertyInfo vpi, out int id)
    {
        id = mIdCount = mIdCount == int.MaxValue ? 1 : mIdCount + 1;
        if (GetModelData(id) is not { } holder) return true;
        JLog.LogWarning("A same id model already exist, please check it!!!, id={0},scenekey={1}, eType={2}, new:{3}, old:{4}",
            id, sceneKey, eType, vpi.GetInfo(), holder.GetVisualInfo());
        return false;
    }

    /// <summary>
    /// Destroys the model, as <see cref="ModelData.Destroy()"/> does. False for an unknown id, and during the frame's step, after which the
    /// model is removed.
    /// </summary>
    public bool RemoveModelData(int id)
    {
        if (isUpdate)
        {
            mDelayRemoveModelDataIDList.Add(id);
            return false;
        }
        if (!mModelMap.Remove(id, out var model)) return false;
        mModelDataPool.GiveBackObject(model.GetHashCode());
        return true;
    }

    /// <summary>The client calls this in each frame: it steps all models.</summary>
    // Hot: CrowdBenchmark watches it.
    public void OnUpdate()
    {
        if (isUpdate) return;
        isUpdate = true;
        try
        {
            foreach (var model in mModelMap.Values) Step(model);
        }
        finally
        {
            isUpdate = false;
        }
        foreach (var model in mDelayAddModelDataIDList) mModelMap[model.GetId()] = model;
        mDelayAddModelDataIDList.Clear();
        foreach (int id in mDelayRemoveModelDataIDList) RemoveModelData(id);
        mDelayRemoveModelDataIDList.Clear();
    }

    static void Step(ModelData model)
    {
        try
        {
            model.Update();
        }
        catch (Exception e)
        {
            JLog.LogError("ModelData Update failed: sceneKey = {0}, {1}", model.GetSceneKey(), e);
        }
    }

    /// <summary>Delivers the model's success callback, which runs only once, in the next late update. The client calls it when a model has arrived.</summary>
    public void AddDelayCallBackModel(int id) => mDelayCallBackModel.Enqueue(id);

    /// <summary>
    /// The client calls this in each frame: it delivers the success callbacks queued so far. What they queue waits for the next frame.
    /// </summary>
    public void OnLateUpdate()
    {
        for (int due = mDelayCallBackModel.Count; due > 0 && mDelayCallBackModel.TryDequeue(out int id); due--)
            GetModelData(id)?.DoSucCallBack();
    }

    // Scene objects

    /// <summary>
    /// <see cref="GetModelDataByObject"/> then finds the model by this object too. One that is already linked keeps its first model.
    /// </summary>
    public void LinkGameObject2Model(GameObject? go, int id)
    {
        if (go is not null) mObject2Model.TryAdd(go.GetHashCode(), id);
    }

    /// <summary>Undoes <see cref="LinkGameObject2Model"/>.</summary>
    public void UnLinkGameObject2Model(GameObject? go)
    {
        if (go is not null) mObject2Model.Remove(go.GetHashCode());
    }

    internal int LinkCount => mObject2Model.Count;

    /// <param name="go">The model's root object, as a ray hits it; not one of its bones.</param>
    public ModelData? GetModelDataByObject(GameObject? go) =>
        go != null && mObject2Model.TryGetValue(go.GetHashCode(), out int id) ? GetModelData(id) : null;

    /// <summary>False for an object that is no model's root. The key is then -100100000.</summary>
    /// <param name="go">As for <see cref="GetModelDataByObject"/>.</param>
    public bool GetSceneKeyByObject(GameObject? go, out int sceneKey)
    {
        var model = GetModelDataByObject(go);
        sceneKey = model?.GetSceneKey() ?? NoSceneKey;
        return model is not null;
    }

    /// <summary>The scene keys of the visible models under a screen point, the nearest first, once for each collider hit.</summary>
    /// <param name="x">Pixels from the left, as in the mouse position.</param>
    /// <param name="y">Pixels from the bottom.</param>
    /// <param name="z">Has no effect.</param>
    /// <param name="layers">Layers whose objects are left out.</param>
    public int[] GetHitEntitysByScreenPos(float x, float y, float z, int[]? layers)
    {
        if (ImageEffectManager.GetMainCamera() is not { } camera) return [];
        Physics.RaycastAll(camera.ScreenToRay(new Vector3(x, y, z)), hits);
        var sceneKeys = new List<int>(hits.Count);
        foreach (var hit in hits)
            if (!layers.AsSpan().Contains(hit.GameObject.Layer) && GetModelDataByObject(hit.GameObject) is { Body.IsHidden: false } model)
                sceneKeys.Add(model.GetSceneKey());
        hits.Clear();
        return [.. sceneKeys];
    }

    // Settings

    /// <param name="etype">An <see cref="EntityType"/>.</param>
    /// <param name="path">Where its bundles are, with {0} for an asset's name: "model/npc/{0}.ebon3d".</param>
    public void SetModelResPath(int etype, string path) => ObjectSpawn.SetResPath((EntityType)etype, path);
    /// <summary>
    /// Sets the stand-in for a type of entity. Set <c>CommonConst.ModelUseEmptyDummyGameObject = false</c> too: otherwise all stand-ins are
    /// invisible. One that a script has asked for keeps its first animation.
    /// </summary>
    /// <param name="etype">An <see cref="EntityType"/>.</param>
    /// <param name="path">Its bundle, such as "model/prefab/shade.ebon3d".</param>
    public void SetModelDefaultResPath(int etype, string path) => ObjectSpawn.SetDefaultDummyResPath((EntityType)etype, path);

    /// <summary>Bones per vertex for that kind of entity.</summary>
    internal int GetSkinQuality(EntityType type) => mSkinQualityConfig.GetValueOrDefault(type.ToString(), 1);

    internal void ReadModelDataSkinQuality()
    {
        try
        {
            var table = LuaScriptMgr.Instance.GetLuaTable("SkinQualityConfig", beLogMiss: true)
                ?? throw new InvalidDataException("there is no table SkinQualityConfig");
            foreach (var (type, quality) in table) mSkinQualityConfig[type.ToString()!] = Convert.ToInt16(quality);
        }
        catch (Exception e) when (e is InvalidDataException or FormatException or InvalidCastException or OverflowException)
        {
            mSkinQualityConfig["MainRole"] = 2;
            foreach (string type in (string[])["OtherRole", "NPC", "Monster", "Mount"]) mSkinQualityConfig[type] = 1;
            JLog.LogWarning(" ReadModelDataSkinQuality error , {0} ", e.Message);
        }
    }

    // Textures that are decoded on other threads

    internal void AddAsyncTexture(string keyName, int id, LookAssets look) => textureWaiters.Add(keyName, id, look);
    internal void AsyncTextureBack(string keyName) => textureWaiters.Advance(keyName);
    internal EntityType GetTextureUsedModelType(string keyName) => textureWaiters.FirstModel(keyName)?.GetEntityType() ?? EntityType.Monster;
    internal void ClearAllAsyncMat() => textureWaiters.Clear();
}
