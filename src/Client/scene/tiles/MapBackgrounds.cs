/*
 * Creates the background and mask quads of a 2D map, changes their materials by object name, and
 * loads their images from bundles. Each quad passes through Create, which enters it in two
 * collections: MatDic, for the setters that take a name, and quads, which tells whether a texture
 * is still in use. Images arrive later through a callback that sets them on the object's own
 * material, not by name. When a quad reports its end, it leaves both collections, and its texture
 * is destroyed if no other quad shows it.
 */
using System.Runtime.CompilerServices;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>The quads that scripts place behind and over a 2D map, and their materials by object name.</summary>
sealed class MapBackgrounds
{
    public const string StillShader = "J/Scene/SpriteOrder3";
    const string ScrollingShader = "J/Scene/ScrollingUVs", MaskShader = "J/Scene/SpriteOrder7";
    static readonly PropertyId alphaId = "_alpha", xSpeedId = "_xSpeed", ySpeedId = "_ySpeed";

    /// <summary>The quads whose materials scripts change by name.</summary>
    readonly Dictionary<string, MapQuad> MatDic = [];
    /// <summary>
    /// Also holds quads that a duplicate name kept out of MatDic, so their textures count as used.
    /// </summary>
    readonly List<MapQuad> quads = [];
    /// <summary>The newest request of each object: an older one that arrives later is dropped.</summary>
    readonly ConditionalWeakTable<GameObject, object> newestRequests = [];

    public GameObject CreateBackgroundObj(string name, bool isDynamicScene) =>
        Create(name, Scene2DLoadManager.sharedBackgroundMesh, isDynamicScene ? ScrollingShader : StillShader).GameObject;

    public GameObject CreateMapMask(string name) => Create(name, Scene2DLoadManager.sharedBackgroundMesh, MaskShader).GameObject;

    public GameObject CreateDynamicBackgroundObj(string name)
    {
        var mesh = Scene2DLoadManager.CreateMesh("background", 35.5f, 20);   // deliberately not the 35.5625 of the others
        var quad = Create(name, mesh, ScrollingShader);
        // This mesh was made for this quad alone, while the other kinds all use
        // sharedBackgroundMesh and so leave OwnMesh unset.
        quad.OwnMesh = mesh;
        return quad.GameObject;
    }

    /// <summary>The name is free at once; the object is destroyed at the end of the frame.</summary>
    public void RemoveBackgroundObj(GameObject? go)
    {
        if (go == null) return;
        // Only the name is given up here. The quad stays in quads, and its texture counts as used,
        // until OnQuadEnded runs.
        if (go.Get<MapQuad>() is { } quad) Unregister(quad);
        EngineObject.Destroy(go);
    }

    public Material? GetBackgroundMaterialByName(string? name) => name is null ? null : MatDic.GetValueOrDefault(name)?.Material;

    /// <summary>Flowing water has no such property, but the background keeps the value for when it is itself again.</summary>
    public void SetBackgroundAlpha(string? name, float value) => GetBackgroundMaterialByName(name)?.Set(alphaId, value);

    public void SetBackgroundSpeed(string? name, float xSpeed, float ySpeed)
    {
        SetIfPresent(name, xSpeedId, xSpeed);
        SetIfPresent(name, ySpeedId, ySpeed);
    }

    public void SetBackgroundImage(GameObject? go, string? backgroundID, bool isDynamic)
    {
        // Returns before a new token is stored, so an earlier request for the object stays valid.
        if (backgroundID is null) return;
        // Only the identity of this token matters. If "sky" is requested and then "sea", the table
        // holds the token of "sea", so the callback of "sky" finds a different one and returns,
        // even if it arrives last.
        object request = new();
        if (go is not null)
        {
            newestRequests.AddOrUpdate(go, request);
            ResService.Instance.FailedDownloads.Forget(go);
        }
        string bundle = SceneBundles.Background(backgroundID);
        SceneBundles.Request("SceneBackgroundLoad" + backgroundID, bundle, AssetPRI.DownloadPRI_High, loader =>
        {
            bool isOutdated = go != null && newestRequests.TryGetValue(go, out object? newest) && newest != request;
            if (isOutdated) return;
            // When a later attempt is arranged, completion is skipped and nothing is logged. That
            // attempt calls SetBackgroundImage again and so takes a new token.
            bool comesLater = loader is null && go != null && SceneBundles.TryRequestLater(go, bundle, () => SetBackgroundImage(go, backgroundID, isDynamic));
            if (!comesLater) LoadBackgroundComplete(loader, go, backgroundID, isDynamic);
        });
    }

    void LoadBackgroundComplete(WWWLoader? loader, GameObject? go, string id, bool isDynamic)
    {
        if (go == null)
        {
            JLog.LogWarningOrError(isDynamic
                ? "LoadDynamicBackgroundComplete: background gameobjct is null. backgroundName = {0}, currentSceneId= {1}"
                : "LoadBackgroundComplete: The background gameObject is null ! backgroundName = {0}, currentSceneId = {1}", id, ActiveScene.Name);
            return;
        }
        if (go.Get<MeshRenderer>()?.SharedMaterial.OrNull() is not { } material)
        {
            JLog.LogError(isDynamic
                ? "LoadDynamicBackgroundComplete: The background can't find meshRenderer, backgroundName = {0}"
                : "LoadBackgroundComplete: The background gameObject can't find meshRenderer component !", id);
            return;
        }
        // Nothing has been changed up to here, so a failed load leaves the previous image in
        // place.
        if (loader.Load<Texture>(id) is not { } texture)
        {
            JLog.LogError("The background image {0} cannot be loaded.", id);
            return;
        }
        // Read before the assignment below replaces it, so that the old texture can be released
        // afterwards.
        var previous = material.Properties.GetTexture(ShaderManager.MainTexId);
        material.MainTexture = texture;
        if (isDynamic) texture.Wrap = WrapMode.Repeat;
        if (previous != texture) UnloadIfUnused(previous);
    }

    MapQuad Create(string name, Mesh mesh, string shader)
    {
        var quad = MapQuad.AddTo(new GameObject(name), mesh, new Material(ShaderManager.Instance.FindShader(shader)));
        quad.Ended = OnQuadEnded;
        quads.Add(quad);
        // The first holder keeps the name. The new quad still works through its object, but the
        // setters by name reach the first.
        if (!MatDic.TryAdd(name, quad)) JLog.LogError("A background called {0} exists already; the new one is not registered.", name);
        return quad;
    }

    void OnQuadEnded(MapQuad quad)
    {
        // Does nothing if RemoveBackgroundObj has already unregistered the quad.
        Unregister(quad);
        // Must come before the check below, or the ending quad would itself count as a user of its
        // texture.
        quads.Remove(quad);
        UnloadIfUnused(quad.Image);
    }

    /// <summary>Scripts may have renamed the object, and a second object of one name was never registered.</summary>
    void Unregister(MapQuad quad)
    {
        // Compares the quad, not its name. Removing entries while enumerating a Dictionary is
        // allowed in modern .NET; adding them is not.
        foreach (var (name, registered) in MatDic)
            if (registered == quad) MatDic.Remove(name);
    }

    /// <summary>Backgrounds that show the same image share its texture.</summary>
    void UnloadIfUnused(Texture? texture)
    {
        if (texture != null && !quads.Exists(quad => quad.Image == texture)) EngineObject.DestroyNow(texture);
    }

    void SetIfPresent(string? name, PropertyId property, float value)
    {
        if (GetBackgroundMaterialByName(name) is { } material && material.Has(property)) material.Set(property, value);
    }
}
