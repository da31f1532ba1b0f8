using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

// Labels name their font. The name leads to a font made of distances and to a dynamic one: the first draws whatever it has
// all characters of, the second everything else.
public partial class UILabel
{
    /// <summary>What the last choice between the two fonts was made for.</summary>
    readonly record struct AutoChangeFontInfo(string lastText, int lastSize, string lastFontName);

    /// <summary>A dynamic font that was asked for. Without a font it is missing, and nobody looks again.</summary>
    sealed class FontInfo
    {
        public Font? font;
        public bool useShadow;
        public float shadowOffset = 1;
    }

    public const string defaultFontPrefix = "semibold";

    static string sForceDefaultFontName = "";
    static bool useForceDefaultFont;
    internal static UIFont? sStaticBitmapFont;
    public static Font? sStaticFont;
    internal static int autoUseBitmapMaxFontSize = 24;
    internal static Font? mDefaultFont;
    static readonly Dictionary<string, FontInfo> fontPair = [];
    /// <summary>By name, and whether the font is one of drawn characters. Missing fonts have their entry, too.</summary>
    static readonly Dictionary<(string Name, bool IsArt), UIFont?> sdfFontPair = [];
    /// <summary>What the log has told of already: names without a font, and the empty one for the default font.</summary>
    static readonly HashSet<string> toldMissing = [];
    static UIRoot? cachedRoot;
    /// <summary>All labels that are enabled, in no order.</summary>
    static readonly BetterList<UILabel> mList = new();
    int listIndex = -1;
    static int layouts;
    static readonly List<Font> rebuiltFonts = [];

    [Stored] public string mFontName = "";
    [Stored] public bool useArtFont;
    /// <summary>Draws with the font of distances or of pictures, not with the dynamic one.</summary>
    [Stored] internal bool bUseBitmapFont;
    [Stored] UIFont? mFont;
    [Stored] Font? mTrueTypeFont;
    // The fonts that the name leads to
    UIFont? sdfFont;
    Font? typeFont;
    Font? mActiveTTF;
    AutoChangeFontInfo autoChangeFontInfo = new("", 0, "");

    internal static void ReadSettings()
    {
        if (ClientInfo.HasConfig("EngineModule.force_default_font_name"))
        {
            string name = "";
            ClientInfo.ReadConfigString("EngineModule.force_default_font_name", ref name);
            if (name.Length > 0)
            {
                ForceDefaultFontName = name;
                JLog.Log("Use force Default Font Name [{0}]", name);
            }
        }
        ClientInfo.ReadConfigNumber("EngineModule.auto_use_bitmap_max_font", ref autoUseBitmapMaxFontSize);
        JLog.Log("Auto Use BitMap Font Max Font Size = {0}", autoUseBitmapMaxFontSize);
        if (!ClientInfo.HasConfig("EngineModule.label_standard_char")) return;
        string characters = "";
        ClientInfo.ReadConfigString("EngineModule.label_standard_char", ref characters);
        if (characters.Length > 0) (PentoText.standardString, PentoText.standardChar) = (characters, characters[0]);
    }

    /// <summary>What labels use that name no font.</summary>
    internal static string DefaultFontName
    {
        get
        {
            string name = useForceDefaultFont ? sForceDefaultFontName : defaultFontPrefix;
            if (sStaticBitmapFont == null || sStaticFont == null)
            {
                sStaticBitmapFont = GetSDFFont(name, false);
                sStaticFont = GetDynamicFont(name);
            }
            return name;
        }
    }

    /// <summary>Takes the place of the default font's name from now on.</summary>
    public static string ForceDefaultFontName
    {
        get => sForceDefaultFontName;
        set
        {
            sForceDefaultFontName = value ?? "";
            if (sForceDefaultFontName.Length > 0) useForceDefaultFont = true;
        }
    }

    internal static Font? defaultFont
    {
        get
        {
            if (mDefaultFont != null) return mDefaultFont;
            mDefaultFont = GetDynamicFont(DefaultFontName);
            if (mDefaultFont == null && toldMissing.Add("")) JLog.Log("DefaultFont load error!");
            return mDefaultFont;
        }
    }

    /// <summary>The font of distances of that name, or that of pictures.</summary>
    [HideFromLua]
    public static UIFont? GetSDFFont(string? fontName, bool isUseArtFont)
    {
        string name = PlainName(fontName);
        if (name.Length == 0 && useForceDefaultFont) name = sForceDefaultFontName;
        if (name.Length == 0) return null;
        // A font whose root has gone is loaded again.
        if (sdfFontPair.TryGetValue((name, isUseArtFont), out var known) && (known is null || known != null)) return known;
        return sdfFontPair[(name, isUseArtFont)] = LoadFont(name, isUseArtFont);
    }

    static string PlainName(string? fontName) =>
        (fontName ?? "").Replace(UILabelSDFExt.artFontSuffix, "", StringComparison.Ordinal).Replace(UILabelSDFExt.sdfFontSuffix, "", StringComparison.Ordinal);

    static UIFont? LoadFont(string name, bool isArt)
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
                var made = template.Clone(UIRoot.list is [var root, ..] ? root.Transform : null);
                made.Name = file;
                font = made.Get<UIFont>();
                if (font != null && EbonInterfaceAdapter.Load(bundle, name + UILabelSDFExt.sdfFontAssetSuffix, typeof(SdfFont)) is SdfFont asset) Attach(font, asset);
            }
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
            if (UILabelSDFExt.FindShader() is { } shader) material.Shader = shader;
            UILabelSDFExt.InitSDFMat(material);
        }
        font.material = asset.Material;
    }

    static string PathOf(string file) => $"/assetbundle/{ResCommon.GetOsType()}/gui/Font/{file}.ebon3d";

    [HideFromLua]
    public static Font? GetDynamicFont(string? fontName)
    {
        if (string.IsNullOrEmpty(fontName)) return null;
        if (fontPair.TryGetValue(fontName, out var known) && (known.font is null || known.font != null)) return known.font;
        var info = fontPair[fontName] = new FontInfo();
        string path = PathOf(fontName);
        try
        {
            JLog.Log("[keypath] GetDynamicFont LoadRequest {0}", path);
            if (ResCommon.instance.getbundleInStreamingAsset?.Invoke(path) is not { } bundle)
            {
                JLog.Log("[keypath] GetDynamicFont Font not exist {0}", path);
                return null;
            }
            var font = EbonInterfaceAdapter.Load(bundle, fontName, typeof(Font)) as Font;
            ResCommon.instance.delayToUnload?.Invoke(bundle);
            if (font == null) return null;
            if (ResCommon.FindShader("Unlit/Text") is { } shader) font.Material.Shader = shader;
            info.font = font;
            JLog.Log("[keypath] DynamicFont {0} Load Success", fontName);
            EbonInterfaceAdapter.SetFontTextureRebuildCallback(OnFontChanged);
            return font;
        }
        catch (Exception e)
        {
            JLog.Log("[keypath] DynamicFont {0} load error {1}", fontName, e.Message);
            return null;
        }
    }

    /// <summary>Fonts come in bundles only.</summary>
    internal static Font? GetDynamicFontByResources(string fontName) => null;
    internal static void ResetBitmapFont() => sStaticBitmapFont = null;
    internal static bool IsBitmapFontNull() => sStaticBitmapFont == null;

    internal static void ClearFont()
    {
        JLog.Log("Clear Font Cache ------------->");
        fontPair.Clear();
        sdfFontPair.Clear();
        toldMissing.Clear();
        // Their textures are those of the fonts.
        foreach (var pooled in sdfMatPool.Values) leftPool.Add(pooled.material);
        sdfMatPool.Clear();
    }

    /// <summary>An update may have brought fonts that were missing: labels that had to do without get theirs.</summary>
    internal static void LookForMissingFonts()
    {
        foreach (var (name, info) in fontPair)
            if (info.font is null) fontPair.Remove(name);
        foreach (var (key, font) in sdfFontPair)
            if (font is null) sdfFontPair.Remove(key);
        toldMissing.Clear();
        foreach (var label in mList.ToArray())
            if (label != null && !label.isValid) label.UseFont(label.mFontName);
    }

    /// <summary>Fonts that came before the game's shaders get theirs.</summary>
    internal static void UpdateDynamicShader(Shader? shader)
    {
        if (shader == null) return;
        foreach (var (name, info) in fontPair)
        {
            if (info.font == null) continue;
            info.font.Material.Shader = shader;
            if (info.useShadow) SetFontShadow(name, info.shadowOffset);
        }
    }

    internal static void UpdateSDFShader(Shader? shader)
    {
        if (shader == null) return;
        UILabelSDFExt.TakeShader(shader);
        foreach (var pooled in sdfMatPool.Values) pooled.material.Shader = shader;
        foreach (var font in sdfFontPair.Values)
            if (font != null && font.sdfFontAsset.OrNull()?.Material is { } material) material.Shader = shader;
    }

    /// <summary>The objects of loaded fonts move to the root that is shown now.</summary>
    public static void ChangeFontParent()
    {
        if (UIRoot.ActiveMainRoot is not { } root) return;
        foreach (var font in sdfFontPair.Values)
            if (font != null) font.Transform.SetParent(root.Transform, keepWorld: false);
    }

    /// <summary>Makes characters ready in the pixels that they will have on the screen.</summary>
    internal static void RequestCharactersInTexture(string fontName, string s, int fontSize)
    {
        if (cachedRoot == null) cachedRoot = GameObject.Find("UI Root").OrNull()?.Get<UIRoot>();
        if (cachedRoot != null) GetDynamicFont(fontName)?.RequestCharacters(s, (int)MathF.Round(fontSize / cachedRoot.pixelSizeAdjustment));
    }

    /// <summary>All text of a dynamic font has a shadow from now on, so many units to the right and below.</summary>
    public static void SetFontShadow(string fontName, float offset)
    {
        if (GetDynamicFont(fontName) is not { } font || ResCommon.FindShader("Unlit/Text shadow") is not { } shader) return;
        font.Material.Shader = shader;
        if (font.Material.Has("_ShadowOffset")) font.Material.Set("_ShadowOffset", new Vector4(offset, -offset, 0, 0));
        (fontPair[fontName].useShadow, fontPair[fontName].shadowOffset) = (true, offset);
    }

    public string FontName
    {
        get => mFontName;
        set
        {
            if (mFontName != value) UseFont(value ?? "");
        }
    }

    void UseFont(string name)
    {
        trueTypeFont = null;
        bitmapFont = null;
        mFontName = name;
        if (name.Length == 0) return;
        (sdfFont, typeFont) = (GetSDFFont(name, useArtFont), GetDynamicFont(name));
        // A name may have only one of them.
        bool usesBitmap = sdfFont != null && (bUseBitmapFont || typeFont == null);
        if (usesBitmap) bitmapFont = sStaticBitmapFont = sdfFont;
        else trueTypeFont = typeFont;
        // The font's own name may end otherwise.
        mFontName = name;
        if (!isValid)
        {
            var usual = defaultFont;
            if (toldMissing.Add(name))
                JLog.LogError("UILabel.OnStart  font not found, use defaultFont     useBitmapFont[{0}]  FontName[{1}]  defaultFont[{2}]", bUseBitmapFont, name, usual);
            trueTypeFont = usual;
        }
        AutoChangeFont(false);
    }

    public bool useBitmapFont
    {
        get => bUseBitmapFont;
        set
        {
            if (bUseBitmapFont == value) return;
            bUseBitmapFont = value;
            UseFont(mFontName);
        }
    }

    /// <summary>A font of distances or pictures, while the label draws with one.</summary>
    public UIFont? bitmapFont
    {
        get => mFont.OrNull();
        set
        {
            if (mFont == value) return;
            (mFont, mDesignedMat) = (value, null);
            if (value != null)
            {
                mFontName = value.Name.Replace(UILabelSDFExt.sdfFontSuffix, "", StringComparison.Ordinal);
                mTrueTypeFont = null;
            }
            MarkAsChanged();
            RebindPanel();
        }
    }

    internal UIFont? font { get => bitmapFont; set => bitmapFont = value; }

    public Font? trueTypeFont
    {
        get => mTrueTypeFont.OrNull() ?? mFont.OrNull()?.dynamicFont;
        set
        {
            if (mTrueTypeFont == value) return;
            mTrueTypeFont = value;
            (mFont, mDesignedMat) = (null, null);
            SetActiveFont(value);
            MarkForProcessing();
            RebindPanel();
            if (value != null) ProcessText();
        }
    }

    /// <summary>Either kind of font.</summary>
    public EngineObject? ambigiousFont
    {
        get => (EngineObject?)bitmapFont ?? trueTypeFont;
        set
        {
            if (value is UIFont font) bitmapFont = font;
            else trueTypeFont = value as Font;
        }
    }

    void SetActiveFont(Font? font) => mActiveTTF = font;

    /// <summary>True when the label's font of drawn characters has this one.</summary>
    internal bool GlyphAvailable(char ch) => bitmapFont is { } font && HasCharacter(font, ch);

    /// <summary>Chooses between the two fonts of the label's name. True when it has switched.</summary>
    /// <param name="force">Also when nothing has changed since the last choice.</param>
    internal bool AutoChangeFont(bool force)
    {
        if (useArtFont || sdfFont == null || mText.Length == 0 || mFontName.Length == 0) return false;
        var now = new AutoChangeFontInfo(mText, mFontSize, sdfFont.Name);
        if (!force && now == autoChangeFontInfo) return false;
        // Recorded first: switching asks again.
        autoChangeFontInfo = now;

        // Without a dynamic font a missing character is left out; the rest of the text stays.
        bool usesSdf = HasAllCharacters(sdfFont, mText) || typeFont == null;
        bUseBitmapFont = usesSdf;
        if (usesSdf ? mFont != null : mTrueTypeFont != null) return false;
        mFont = usesSdf ? sdfFont : null;
        mTrueTypeFont = usesSdf ? null : typeFont;
        mDesignedMat = null;
        SetActiveFont(mTrueTypeFont);
        MarkAsChanged();
        RebindPanel();
        return true;
    }

    static bool HasAllCharacters(UIFont font, string text)
    {
        foreach (char ch in text)
            if (ch >= ' ' && !HasCharacter(font, ch)) return false;
        return true;
    }

    static bool HasCharacter(UIFont font, char ch) => font.Final.sdfFontAsset is { } asset
        ? asset.TryGetCharacter(ch == '\u2009' ? ' ' : ch, out SdfCharacter _) : font.bmFont.ExistChar(ch);

    /// <summary>Every label, also the sleeping ones, takes the new default font.</summary>
    internal static void OnStaticFontChanged()
    {
        sStaticBitmapFont = GetSDFFont(defaultFontPrefix, false);
        foreach (var label in GameObject.FindAll<UILabel>(includeInactive: true))
        {
            label.matDirty = true;
            label.MarkAsChanged();
            label.drawCall = null;
            label.material = null;
            if (label.mFontName.Length > 0) label.sdfFont = GetSDFFont(label.mFontName, label.useArtFont);
            // Only these are given another one below.
            if (!label.useArtFont && label.sdfFont != null) label.mFont = null;
            label.AutoChangeFont(true);
        }
    }

    /// <summary>
    /// A dynamic font has moved its characters about on its texture: all that is shown of it is printed again. While a text
    /// is being laid out this waits until that is done.
    /// </summary>
    internal static void OnFontChanged(Font font)
    {
        if (!rebuiltFonts.Contains(font)) rebuiltFonts.Add(font);
        if (layouts == 0) TellRebuiltFonts();
    }

    static void TellRebuiltFonts()
    {
        while (rebuiltFonts.Count > 0 && layouts == 0)
        {
            var font = rebuiltFonts[0];
            rebuiltFonts.RemoveAt(0);
            JLog.Log("OnFontTextureChanged  OnFontTextureChanged  OnFontTextureChanged {0}", font.Name);
            PrintAgain(font);
        }
    }

    static void PrintAgain(Font font)
    {
        var drawCalls = new HashSet<UIDrawCall>();
        foreach (var label in mList.ToArray())
        {
            if (label == null || label.trueTypeFont is not { } own || own.Name != font.Name) continue;
            own.RequestCharacters(label.mText, label.mPrintedSize, label.mFontStyle);
            label.MarkAsChanged();
            label.ProcessText();
            if (label.panel == null) label.CreatePanel();
            if (label.panel == null) continue;
            label.UpdateGeometry(Time.Frame);
            if (label.drawCall is { } shown) drawCalls.Add(shown);
        }
        foreach (var drawCall in drawCalls) drawCall.panel.OrNull()?.FillAtOnce(drawCall);
    }
}
