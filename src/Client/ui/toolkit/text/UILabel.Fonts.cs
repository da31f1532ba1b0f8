using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

// A font name stands for an SDF font and a dynamic font. The label uses the SDF font when it has every character of the
// text, and the dynamic font otherwise. The static members forward to FontCache and SdfMaterialPool.
public partial class UILabel
{
    /// <summary>The inputs of the last automatic font choice.</summary>
    readonly record struct AutoChangeFontInfo(string lastText, int lastSize, string lastFontName);

    /// <summary>A struct of its own, because layouts store the field under the name that the label's property has.</summary>
    partial struct FontKind { [Stored] public bool useArtFont; }

    public const string defaultFontPrefix = "semibold";

    /// <summary>Only read and logged: the choice of a font does not depend on the size.</summary>
    internal static int autoUseBitmapMaxFontSize = 24;

    /// <summary>Set <see cref="FontName"/> instead, which also loads the font.</summary>
    [Stored] public string mFontName = "";
    [Stored, Inline] FontKind kind;
    /// <summary>Draws with the SDF or art font, not with the dynamic font.</summary>
    [Stored] internal bool bUseBitmapFont;
    [Stored] UIFont? mFont;
    [Stored] Font? mTrueTypeFont;
    // The two fonts of mFontName
    UIFont? sdfFont;
    Font? typeFont;
    /// <summary>The dynamic font while the label is enabled. Nothing reads it.</summary>
    Font? mActiveTTF;
    AutoChangeFontInfo autoChangeFontInfo;
    (string Part, string Whole) typed;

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
        if (characters.Length == 0) return;
        PentoText.standardString = characters;
        PentoText.standardChar = characters[0];
    }

    /// <summary>The font of labels that name none.</summary>
    internal static string DefaultFontName => FontCache.DefaultFontName;
    /// <summary>
    /// A non-empty name permanently replaces the default font in labels that scripts make, but not in those of layouts. It also replaces
    /// "semibold" in rich text, which is invisible unless the package has both NAME and NAME_sdf. Set it at the top of "main.lua": the client
    /// makes some labels in advance, and those keep the old one.
    /// </summary>
    public static string ForceDefaultFontName { get => FontCache.ForceDefaultFontName; set => FontCache.ForceDefaultFontName = value; }
    /// <summary>The dynamic font of the default name.</summary>
    public static Font? sStaticFont { get => FontCache.sStaticFont; set => FontCache.sStaticFont = value; }
    internal static Font? defaultFont => FontCache.defaultFont;

    [HideFromLua] public static UIFont? GetSDFFont(string? fontName, bool isUseArtFont) => FontCache.GetSDFFont(fontName, isUseArtFont);
    [HideFromLua] public static Font? GetDynamicFont(string? fontName) => FontCache.GetDynamicFont(fontName);
    /// <summary>Always null: fonts come from bundles only.</summary>
    internal static Font? GetDynamicFontByResources(string fontName) => null;
    internal static void ResetBitmapFont() => FontCache.sStaticBitmapFont = null;
    internal static bool IsBitmapFontNull() => FontCache.sStaticBitmapFont == null;

    /// <summary>Gives all text of a dynamic font a shadow, offset by this many units to the right and down.</summary>
    public static void SetFontShadow(string fontName, float offset) => FontCache.SetFontShadow(fontName, offset);

    /// <summary>Moves the loaded font objects under the active UI root.</summary>
    public static void ChangeFontParent()
    {
        if (UIRoot.ActiveMainRoot is { } root) FontCache.SetParent(root.Transform);
    }

    internal static void ClearFont()
    {
        FontCache.Clear();
        SdfMaterialPool.ExpireAll();   // they refer to the fonts' textures
    }

    /// <summary>Call when fonts may have come that were missing: labels that lack theirs try again.</summary>
    internal static void LookForMissingFonts()
    {
        FontCache.ForgetFailedLoads();
        foreach (var label in GameObject.FindAll<UILabel>(includeInactive: true))
        {
            if (label.LacksFont) label.UseFont(label.mFontName);
            else if (!label.UsesOwnFont) continue;
            label.FindFonts();
        }
    }

    void FindFonts()
    {
        if (mFontName.Length > 0 && (sdfFont == null || typeFont == null)) LoadFontsOfName();
        AutoChangeFont(true);
        if (!isValid) UseFont(mFontName);
        if (!useArtFont && !isValid) trueTypeFont = defaultFont;
    }

    /// <summary>Also while it uses the default font in place of its own, but not with a font that a script has given it.</summary>
    bool LacksFont => !isValid || mFontName.Length > 0 && sdfFont == null && typeFont == null && mFont == null && mTrueTypeFont == defaultFont;
    /// <summary>One of the two fonts of its name; the other may still be missing.</summary>
    bool UsesOwnFont => mFont != null && mFont == sdfFont || mTrueTypeFont != null && mTrueTypeFont == typeFont;

    /// <summary>For fonts that were loaded before the game's shaders.</summary>
    internal static void UpdateDynamicShader(Shader? shader)
    {
        if (shader != null) FontCache.SetDynamicShader(shader);
    }

    internal static void UpdateSDFShader(Shader? shader)
    {
        if (shader == null) return;
        UILabelSDFExt.TakeShader(shader);
        SdfMaterialPool.SetShader(shader);
        FontCache.SetSdfShader(shader);
    }

    /// <summary>Every label, also an inactive one, takes its SDF font from the cache again.</summary>
    internal static void OnStaticFontChanged()
    {
        FontCache.sStaticBitmapFont = GetSDFFont(defaultFontPrefix, false);
        foreach (var label in GameObject.FindAll<UILabel>(includeInactive: true)) label.ReloadSdfFont();
    }

    /// <summary>
    /// A font of the package's folder "gui/Font", without suffix, such as "semibold". The default font is used where it is missing.
    /// </summary>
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
        LoadFontsOfName();
        // A name may have only one of them.
        bool usesBitmap = sdfFont != null && (bUseBitmapFont || useArtFont || typeFont == null);
        if (usesBitmap) bitmapFont = FontCache.sStaticBitmapFont = sdfFont;
        else trueTypeFont = typeFont;
        // The bitmapFont setter has stored the font object's name, which may have a suffix.
        mFontName = name;
        if (!isValid)
        {
            var fallback = defaultFont;
            if (FontCache.ShouldLogMissing(name))
                JLog.LogError("UILabel.OnStart  font not found, use defaultFont     useBitmapFont[{0}]  FontName[{1}]  defaultFont[{2}]",
                    bUseBitmapFont, name, fallback);
            trueTypeFont = fallback;
        }
        AutoChangeFont(false);
    }

    void LoadFontsOfName()
    {
        sdfFont = GetSDFFont(mFontName, useArtFont);
        typeFont = GetDynamicFont(mFontName);
    }

    /// <summary>
    /// Whether the SDF font of the name is drawn. Each new text chooses again: the SDF font if that has all its characters, otherwise the
    /// dynamic font.
    /// </summary>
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

    /// <summary>
    /// Uses the bitmap font of the label's name, which is in "gui/Font/NAME_bitmap", if there is one. Characters that it lacks are left out,
    /// such as the point in a price. A font that a script has given the label stays.
    /// </summary>
    public bool useArtFont
    {
        get => kind.useArtFont;
        set
        {
            if (useArtFont == value) return;
            Process();   // a new label has no fonts yet
            bool hasGivenFont = !LacksFont && !UsesOwnFont;
            kind.useArtFont = value;
            if (!hasGivenFont) UseFont(mFontName);
        }
    }

    /// <summary>The SDF or art font in use; null while the label uses a dynamic font. A label of a window has it from "OnWindowDisplay" on.</summary>
    public UIFont? bitmapFont
    {
        get => mFont.OrNull();
        set
        {
            if (mFont == value) return;
            mFont = value;
            mDesignedMat = null;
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
            mFont = null;
            mDesignedMat = null;
            SetActiveFont(value);
            Invalidate(Stale.Text);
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

    /// <summary>Whether the label's SDF or art font has the character, even if the current text needs the dynamic font.</summary>
    internal bool GlyphAvailable(char ch) => (bitmapFont ?? GetSDFFont(mFontName, useArtFont)) is { } font && HasCharacter(font, ch);

    /// <summary>Chooses between the two fonts of the label's name. True when it has switched.</summary>
    /// <param name="force">Also when nothing has changed since the last choice.</param>
    internal bool AutoChangeFont(bool force)
    {
        if (useArtFont || sdfFont == null || mText.Length == 0 || mFontName.Length == 0) return false;
        var now = new AutoChangeFontInfo(mText, mFontSize, sdfFont.Name);
        if (!force && now == autoChangeFontInfo) return false;
        // Recorded first, because switching the font calls this again.
        autoChangeFontInfo = now;

        // Without a dynamic font a missing character is left out; the rest of the text stays.
        bool usesSdf = HasAllCharacters(sdfFont, mText == typed.Part ? typed.Whole : mText) || typeFont == null;
        bUseBitmapFont = usesSdf;
        // Any font of that kind will do: one that a script has given the label stays.
        bool isInUse = usesSdf ? mFont != null : mTrueTypeFont != null;
        if (isInUse) return false;
        mFont = usesSdf ? sdfFont : null;
        mTrueTypeFont = usesSdf ? null : typeFont;
        mDesignedMat = null;
        SetActiveFont(mTrueTypeFont);
        MarkAsChanged();
        RebindPanel();
        return true;
    }

    /// <summary>Shows a part of a text, in the font that the whole text needs.</summary>
    internal void ShowPart(string part, string whole)
    {
        typed = (part, whole);
        text = part;
    }

    static bool HasAllCharacters(UIFont font, string text)
    {
        foreach (char ch in text)
            if (ch >= ' ' && !HasCharacter(font, ch)) return false;
        return true;
    }

    static bool HasCharacter(UIFont font, char ch) => font.Final.sdfFontAsset is { } asset
        ? asset.TryGetCharacter(ch == '\u2009' ? ' ' : ch, out SdfCharacter _) : font.bmFont.ExistChar(ch);

    void ReloadSdfFont()
    {
        MarkMatDirty();
        drawCall = null;
        material = null;
        if (mFontName.Length > 0) sdfFont = GetSDFFont(mFontName, useArtFont);
        if (!useArtFont && sdfFont != null && mFont is not null) mFont = sdfFont;   // also in place of a destroyed one
        // An empty label makes its choice with its next text, even if that equals the last one.
        autoChangeFontInfo = default;
        AutoChangeFont(true);
    }

    /// <summary>Prints the text at once, after its dynamic font has rebuilt its texture.</summary>
    internal void RebuildGeometry()
    {
        ProcessText();
        if (panel == null) CreatePanel();
        if (panel != null) UpdateGeometry();
        // The panel culls and batches only changed widgets, and may not have seen this label's last change yet.
        MarkAsChanged();
    }
}
