/*
 * Resolves font names to loaded font objects, one cache for dynamic fonts and another for SDF and
 * art fonts. A lookup goes through GetSDFFont or GetDynamicFont, which return the cached result or
 * call a loader that fetches the bundle, sets the shader and yields null on failure. The default
 * font properties sit on top of these two lookups. The later methods work on the caches as a
 * whole, to drop entries, swap shaders or move the font objects, so they reach just the fonts
 * loaded so far. All state is static, and nothing here locks it.
 */
using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Loads fonts by name, each once. A failed load is cached too, so a missing font is not requested for every label.
/// </summary>
static class FontCache
{
    /// <summary>A dynamic font and its shadow setting. The font is null after a failed load.</summary>
    sealed class FontInfo
    {
        public Font? font;
        /// <summary>
        /// SetFontShadow records both shadow values so that SetDynamicShader can apply the shadow
        /// again after replacing the shader.
        /// </summary>
        public bool useShadow;
        public float shadowOffset = 1;
    }

    static readonly Dictionary<string, FontInfo> fontPair = [];
    /// <summary>SDF fonts and art (bitmap) fonts; null after a failed load.</summary>
    static readonly Dictionary<(string Name, bool IsArt), UIFont?> sdfFontPair = [];
    /// <summary>Names that were logged as missing; the empty name stands for the default font.</summary>
    static readonly HashSet<string> loggedMissing = [];

    static string sForceDefaultFontName = "";
    /// <summary>Stays on, even if the name becomes empty again.</summary>
    static bool useForceDefaultFont;
    /// <summary>
    /// Kept for RequestCharactersInTexture, which searches for the root by name again once this one
    /// is gone.
    /// </summary>
    static UIRoot? cachedRoot;

    /// <summary>The SDF or art font that was taken last, by any label. Only its absence counts: the default fonts are then loaded again.</summary>
    public static UIFont? sStaticBitmapFont;
    public static Font? sStaticFont, mDefaultFont;

    /// <summary>Reading it loads both default fonts.</summary>
    public static string DefaultFontName
    {
        // If either static font is absent, both are requested again. This stays cheap after a
        // failure, because the caches answer with the stored null instead of reading the bundle
        // again.
        get
        {
            string name = useForceDefaultFont ? sForceDefaultFontName : UILabel.defaultFontPrefix;
            if (sStaticBitmapFont == null || sStaticFont == null)
            {
                sStaticBitmapFont = GetSDFFont(name, false);
                sStaticFont = GetDynamicFont(name);
            }
            return name;
        }
    }

    /// <summary>
    /// Takes the place of UILabel.defaultFontPrefix as the default name, and GetSDFFont also uses
    /// it when it is asked for an empty name. Null is stored as an empty name.
    /// </summary>
    public static string ForceDefaultFontName
    {
        get => sForceDefaultFontName;
        set
        {
            sForceDefaultFontName = value ?? "";
            if (sForceDefaultFontName.Length > 0) useForceDefaultFont = true;
        }
    }

    public static Font? defaultFont
    {
        get
        {
            if (mDefaultFont != null) return mDefaultFont;
            mDefaultFont = GetDynamicFont(DefaultFontName);
            // The empty name is the log key here, so the failure is logged once until Clear or
            // ForgetFailedLoads resets the set.
            if (mDefaultFont == null && ShouldLogMissing("")) JLog.Log("DefaultFont load error!");
            return mDefaultFont;
        }
    }

    /// <summary>True once for each name.</summary>
    public static bool ShouldLogMissing(string fontName) => loggedMissing.Add(fontName);

    /// <summary>
    /// Tells whether a load was tried, not whether it succeeded: a failed load has an entry too. It
    /// does not look at art fonts and loads nothing itself.
    /// </summary>
    public static bool HasSdfEntry(string fontName) => sdfFontPair.ContainsKey((WithoutSuffix(fontName), false));

    /// <summary>
    /// Strips the suffixes first, so a name with and without its suffix share an entry, while the
    /// SDF and the art variant of a name have separate ones. Null without a load when no name
    /// remains.
    /// </summary>
    public static UIFont? GetSDFFont(string? fontName, bool isUseArtFont)
    {
        string name = WithoutSuffix(fontName);
        if (name.Length == 0 && useForceDefaultFont) name = sForceDefaultFontName;
        if (name.Length == 0) return null;
        // A stored null does not count as destroyed and is returned as it is; a destroyed font
        // falls through to the load below, which overwrites its entry.
        if (sdfFontPair.TryGetValue((name, isUseArtFont), out var cached) && !WasDestroyed(cached)) return cached;
        return sdfFontPair[(name, isUseArtFont)] = LoadSdfOrArtFont(name, isUseArtFont);
    }

    /// <summary>
    /// Uses the name unchanged as key and file name, without the suffix stripping of GetSDFFont. A
    /// null or empty name gives null and is not cached.
    /// </summary>
    public static Font? GetDynamicFont(string? fontName)
    {
        if (string.IsNullOrEmpty(fontName)) return null;
        if (fontPair.TryGetValue(fontName, out var cached) && !WasDestroyed(cached.font)) return cached.font;
        var loaded = fontPair[fontName] = new FontInfo { font = LoadDynamicFont(fontName) };
        return loaded.font;
    }

    /// <summary>A font object is destroyed with its UI root, and is then loaded again.</summary>
    static bool WasDestroyed(EngineObject? font) => font is not null && font.OrNull() is null;

    static string WithoutSuffix(string? fontName) => (fontName ?? "")
        .Replace(UILabelSDFExt.artFontSuffix, "", StringComparison.Ordinal)
        .Replace(UILabelSDFExt.sdfFontSuffix, "", StringComparison.Ordinal);

    static string PathOf(string file) => $"/assetbundle/{ResCommon.GetOsType()}/gui/Font/{file}.ebon3d";

    /// <summary>
    /// Every failure, exceptions included, ends in null, which GetSDFFont stores so that the next
    /// label does not try again.
    /// </summary>
    static UIFont? LoadSdfOrArtFont(string name, bool isArt)
    {
        string file = name + (isArt ? UILabelSDFExt.artFontSuffix : UILabelSDFExt.sdfFontSuffix), path = PathOf(file);
        try
        {
            JLog.Log("[keypath] GetSDFFont LoadRequest {0}", path);
            if (ResCommon.instance.getbundleInStreamingAsset?.Invoke(path) is not { } bundle)
            {
                JLog.Log("[keypath] GetSDFFont Font not exist {0}", path);
                return null;
            }
            UIFont? font = null;
            if (EbonInterfaceAdapter.Load(bundle, file, typeof(GameObject)) is GameObject template)
            {
                // The clone goes under the first UI root, if there is one, and so shares its
                // lifetime. That is why cached fonts must be checked with WasDestroyed.
                var instance = template.Clone(UIRoot.list is [var root, ..] ? root.Transform : null);
                instance.Name = file;
                font = instance.Get<UIFont>();
                string assetName = name + UILabelSDFExt.sdfFontAssetSuffix;
                // The SDF asset is optional: without it the font component keeps what its template
                // gave it.
                if (font != null && EbonInterfaceAdapter.Load(bundle, assetName, typeof(SdfFont)) is SdfFont asset) Attach(font, asset);
            }
            // Comes after the last Load, since both the template and the SDF asset are read from
            // this bundle.
            ResCommon.instance.delayToUnload?.Invoke(bundle);
            if (font == null) JLog.Log("[keypath] Font {0} Load Failed", path);
            return font;
        }
        catch (Exception e)
        {
            JLog.Log("[keypath] bitmapFont {0} load error {1}", path, e.Message);
            return null;
        }
    }

    static void Attach(UIFont font, SdfFont asset)
    {
        font.sdfFontAsset = asset;
        if (asset.Material is { } material)
        {
            // The shader is chosen before InitSDFMat, so that the parameters are set on the
            // material with its final shader.
            if (UILabelSDFExt.FindShader() is { } shader) material.Shader = shader;
            UILabelSDFExt.InitSDFMat(material);
        }
        font.material = asset.Material;
    }

    static Font? LoadDynamicFont(string name)
    {
        string path = PathOf(name);
        try
        {
            JLog.Log("[keypath] GetDynamicFont LoadRequest {0}", path);
            if (ResCommon.instance.getbundleInStreamingAsset?.Invoke(path) is not { } bundle)
            {
                JLog.Log("[keypath] GetDynamicFont Font not exist {0}", path);
                return null;
            }
            var font = EbonInterfaceAdapter.Load(bundle, name, typeof(Font)) as Font;
            ResCommon.instance.delayToUnload?.Invoke(bundle);
            if (font == null) return null;
            if (ResCommon.FindShader("Unlit/Text") is { } shader) font.Material.Shader = shader;
            JLog.Log("[keypath] DynamicFont {0} Load Success", name);
            // Repeated with the same handler after each successful load. Through it, labels print
            // again when a font rebuilds its texture and their UVs become stale.
            EbonInterfaceAdapter.SetFontTextureRebuildCallback(EnabledLabels.OnFontChanged);
            return font;
        }
        catch (Exception e)
        {
            JLog.Log("[keypath] DynamicFont {0} load error {1}", name, e.Message);
            return null;
        }
    }

    /// <summary>
    /// Empties the caches without destroying a font. The static fields above keep their references,
    /// so a default font that is still alive stays in use.
    /// </summary>
    public static void Clear()
    {
        JLog.Log("Clear Font Cache ------------->");
        fontPair.Clear();
        sdfFontPair.Clear();
        loggedMissing.Clear();
    }

    /// <summary>
    /// Lets missing fonts be requested and logged again, for example once their bundles have become
    /// available. Loaded fonts keep their entries.
    /// </summary>
    public static void ForgetFailedLoads()
    {
        // Removing entries inside the loop is allowed: Dictionary.Remove does not invalidate its
        // enumerators in modern .NET.
        foreach (var (name, info) in fontPair)
            if (info.font is null) fontPair.Remove(name);
        foreach (var (key, font) in sdfFontPair)
            if (font is null) sdfFontPair.Remove(key);
        loggedMissing.Clear();
    }

    public static void SetDynamicShader(Shader shader)
    {
        foreach (var (name, info) in fontPair)
        {
            if (info.font == null) continue;
            info.font.Material.Shader = shader;
            // The line above has just replaced the shadow shader, so a font with a shadow needs it
            // set again, with its recorded offset.
            if (info.useShadow) SetFontShadow(name, info.shadowOffset);
        }
    }

    public static void SetSdfShader(Shader shader)
    {
        foreach (var font in sdfFontPair.Values)
            if (font != null && font.sdfFontAsset.OrNull()?.Material is { } material) material.Shader = shader;
    }

    /// <summary>
    /// Loads the font if necessary. Without the font or the shadow shader nothing is changed or
    /// recorded. An offset of 2 gives the shader (2, -2, 0, 0).
    /// </summary>
    public static void SetFontShadow(string fontName, float offset)
    {
        if (GetDynamicFont(fontName) is not { } font || ResCommon.FindShader("Unlit/Text shadow") is not { } shader) return;
        font.Material.Shader = shader;
        if (font.Material.Has("_ShadowOffset")) font.Material.Set("_ShadowOffset", new Vector4(offset, -offset, 0, 0));
        // Read after GetDynamicFont, which guarantees the entry and may have replaced an older
        // FontInfo.
        var info = fontPair[fontName];
        info.useShadow = true;
        info.shadowOffset = offset;
    }

    /// <summary>
    /// Moves the loaded SDF and art fonts, which then live as long as the new parent. Dynamic fonts
    /// are assets outside the hierarchy and are not affected.
    /// </summary>
    public static void SetParent(Transform parent)
    {
        foreach (var font in sdfFontPair.Values)
            if (font != null) font.Transform.SetParent(parent, keepWorld: false);
    }

    /// <summary>Rasterises characters at their size in screen pixels.</summary>
    public static void RequestCharactersInTexture(string fontName, string s, int fontSize)
    {
        if (cachedRoot == null) cachedRoot = GameObject.Find("UI Root").OrNull()?.Get<UIRoot>();
        // Divides by the root's units per pixel: size 24 at an adjustment of 1.5 requests 16
        // pixels. Without a UI root the size is unknown and nothing is requested.
        if (cachedRoot != null) GetDynamicFont(fontName)?.RequestCharacters(s, (int)MathF.Round(fontSize / cachedRoot.pixelSizeAdjustment));
    }
}
