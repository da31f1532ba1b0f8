using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>
/// An atlas of icons and portraits that is packed at run time. An icon is decoded on first request into a texture of its own (it is
/// "loose"); when there are enough loose icons they are packed, so that their widgets batch into one draw call. An icon is released when it
/// has been unreferenced for the cache time.
/// </summary>
public sealed partial class UIDynamicAtlas : DynamicAtlas
{
    /// <summary>The decoder's texture category for UI images.</summary>
    const int UITextureCategory = 4;

    /// <summary>Owned by the resource service.</summary>
    readonly Dictionary<string, AssetBundle> assetBundleMap = [];
    /// <summary>The icons that are not packed yet, in order of arrival, by "bundle/icon".</summary>
    readonly OrderedDictionary<string, Texture> iconTextureMap = [];
    readonly Dictionary<string, AtlasTemplate> atlasTextureMap = [];
    /// <summary>The icon of each widget: one map for loose icons, one for packed ones.</summary>
    readonly Dictionary<UITexture, string> uiTextureIconMap = [], uiTextureAtlasMap = [];

    Material? _mainMaterial, _grayMaterial;
    Shader? _mainShader, _grayShader;

    public Material? MainMaterial { get => _mainMaterial; set => Change(ref _mainMaterial, value); }
    public Material? GrayMaterial { get => _grayMaterial; set => Change(ref _grayMaterial, value); }
    public Shader? MainShader { get => _mainShader; set => Change(ref _mainShader, value); }
    public Shader? GrayShader { get => _grayShader; set => Change(ref _grayShader, value); }

    /// <summary>The widgets that show an icon of this atlas.</summary>
    public int ReferenceCount => uiTextureIconMap.Count + uiTextureAtlasMap.Count;

    void Change<T>(ref T? field, T? value) where T : EngineObject
    {
        if (field == value) return;
        field = value;
        _rebuild = true;
    }

    protected override void OnCreated()
    {
        const string usual = "Unlit/Transparent Colored", gray = usual + "_Gray";
        _mainShader ??= ResCommon.FindShader(usual);
        _mainMaterial ??= MaterialOf(_mainShader);
        _grayShader ??= ResCommon.FindShader(gray);
        _grayMaterial ??= MaterialOf(_grayShader);

        static Material? MaterialOf(Shader? shader) => shader == null ? null : new Material(shader);
    }

    protected override void OnUpdate()
    {
        if (_rebuild) Pack();
        ReleaseDue();
    }

    protected override void OnDestroyed()
    {
        Release(destoryUITexture: false);
        Destroy(GameObject);
    }

    public bool AddAssetBundle(string? name, AssetBundle? bundle)
    {
        const string error = "[error]error happen when AddAssetBundle in UIDynamicAtlas, error message is : ";
        if (string.IsNullOrEmpty(name) || bundle == null)
        {
            JLog.LogError(error + "name is NullOrEmpty or bundle is null");
            return false;
        }
        if (assetBundleMap.TryAdd(name, bundle)) return true;
        JLog.LogError(error + "add {0} when assetBundleMap contains a key named {1}", name, name);
        return false;
    }

    public bool ContainAssetBundle(string bundleName) => assetBundleMap.ContainsKey(bundleName);
    public AssetBundle? GetAssetBundle(string? bundleName) => string.IsNullOrEmpty(bundleName) ? null : assetBundleMap.GetValueOrDefault(bundleName);

    /// <summary>Forgets the bundle; its owner closes it.</summary>
    public bool UnloadAssetBundle(string name)
    {
        assetBundleMap.Remove(name);
        return true;
    }

    /// <summary>Puts an icon on the widget, decoding it if necessary. On failure the widget keeps its texture.</summary>
    /// <param name="lossless">Keeps eight bits per channel, if this call decodes the icon.</param>
    public bool GetTexture(string bundleName, string iconName, UITexture uiTexture, bool lossless = false)
    {
        string name = bundleName + "/" + iconName;
        if (atlasTextureMap.ContainsKey(name))
        {
            if (ShowPacked(uiTexture, name)) return true;
            JLog.Log("[warning]warning when GetTexture in UIDynamicAtlas, warning message is : get texture error while atlasTextureMap contains {0}", name);
        }
        if (ShowLoose(uiTexture, name)) return true;
        if (atlasTextureMap.ContainsKey(name) || iconTextureMap.ContainsKey(name))
        {
            JLog.LogError(getTextureError + "get texture error while atlasTextureMap or iconTextureMap contains {0}", name);
            return false;
        }
        if (Decode(bundleName, iconName, lossless) is not { } texture) return false;
        texture.Name = name;
        AddTexture(texture);
        return ShowLoose(uiTexture, name);
    }

    const string getTextureError = "[error]error happen when GetTexture in UIDynamicAtlas, error message is : ";

    Texture? Decode(string bundleName, string iconName, bool lossless)
    {
        if (GetAssetBundle(bundleName).OrNull() is not { } bundle)
        {
            JLog.LogError(getTextureError + "without a AssetBundle named {0} in assetBundleMap or AssetBundle named {1} is null", bundleName, bundleName);
            return null;
        }
        if (!bundle.Contains(iconName))
        {
            JLog.LogError(getTextureError + "AssetBundle named {0} not contains {1}", bundleName, iconName);
            return null;
        }
        if (EbonInterfaceAdapter.Load(bundle, iconName, typeof(TextAsset)) is not TextAsset file) return null;
        try
        {
            return ResCommon.instance.convertWebpTexture?.Invoke(file.Bytes.ToArray(), UITextureCategory, !lossless, false).OrNull();
        }
        catch (Exception e)
        {
            JLog.LogError(getTextureError + "{0} of {1} is damaged: {2}", iconName, bundleName, e.Message);
            return null;
        }
        finally { DestroyNow(file); }
    }

    /// <summary>Adds a decoded icon under the texture's name.</summary>
    public void AddTexture(Texture tex)
    {
        if (atlasTextureMap.ContainsKey(tex.Name) || iconTextureMap.ContainsKey(tex.Name))
        {
            JLog.Log("[warning]warning happen when AddTexture in UIDynamicAtlas, warning message is : add a textName {0} which is already in dynamic",
                tex.Name);
            return;
        }
        iconTextureMap.Add(tex.Name, tex);
        _rebuild = true;
    }

    public override bool GetouterAndInner(UITexture uiTexture, out Rect outer, out Rect inner)
    {
        TextureAsset place = default;
        bool isPacked = uiTextureAtlasMap.TryGetValue(uiTexture, out string? name) && atlasTextureMap.TryGetValue(name, out var atlas)
            && atlas.textureAssetMap.TryGetValue(name, out place);
        outer = inner = place.Area;
        return isPacked;
    }
}
