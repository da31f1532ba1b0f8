using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Draws text. Its settings change here; <see cref="ProcessText()"/> wraps the text into the label's rectangle, and
/// <see cref="PentoText"/> prints it when the panel asks for the label's geometry.
/// </summary>
public partial class UILabel : UIWidget
{
    public enum Effect { None, Shadow, Outline, Outline8, Outline16, Outline32, OutlineAndShadow }
    public enum Overflow { ShrinkContent, ClampContent, ResizeFreely, ResizeHeight }
    public enum Crispness { Never, OnDesktop, Always }

    const int largestFontSize = 256;

    [Stored] public Crispness keepCrispWhenShrunk = Crispness.OnDesktop;
    [Stored] public string mFontName = "";
    [Stored] Font? mTrueTypeFont;
    [Stored] UIFont? mFont;
    /// <summary>The label has not started since it was last enabled.</summary>
    public bool dirty = true;
    /// <summary>Wrapping adds line breaks; else each takes the place of a space and indices into the text stay valid.</summary>
    [Stored] public bool keepCharactorLine;
    [Stored] public bool useArtFont;

    [Stored] string mText = "";
    [Stored] int mFontSize = 16;
    [Stored] FontStyle mFontStyle;
    [Stored] PentoText.Alignment mAlignment;
    [Stored] bool mEncoding = true;
    [Stored] int mMaxLineCount;
    [Stored] Effect mEffectStyle;
    [Stored] Color mEffectColor = Color.Black;
    [Stored] PentoText.SymbolStyle mSymbols = PentoText.SymbolStyle.Normal;
    [Stored] public Vector2 mEffectDistance = Vector2.One;
    [Stored] public float mEffectOutlineDilate = 0.5f, mEffectUnderlayDilate = 1;
    [Stored] Overflow mOverflow;
    [Stored] Material? mMaterial;
    [Stored] bool mApplyGradient;
    [Stored] Color mGradientTop = Color.White, mGradientBottom = new(0.7f, 0.7f, 0.7f);
    [Stored] int mSpacingX, mSpacingY;
    [Stored] bool mUseFloatSpacing;
    [Stored] float mFloatSpacingX, mFloatSpacingY;
    [Stored] bool bUseBitmapFont, mUseShaderBold;
    bool blink;

    public string text { get => mText; set => mText = value; }
    public int fontSize { get => mFontSize; set => mFontSize = Math.Clamp(value, 0, largestFontSize); }
    public FontStyle fontStyle { get => mFontStyle; set => mFontStyle = value; }
    public PentoText.Alignment alignment { get => mAlignment; set => mAlignment = value; }
    public bool applyGradient { get => mApplyGradient; set => mApplyGradient = value; }
    public Color gradientTop { get => mGradientTop; set => mGradientTop = value; }
    public Color gradientBottom { get => mGradientBottom; set => mGradientBottom = value; }
    public int spacingX { get => mSpacingX; set => mSpacingX = value; }
    public int spacingY { get => mSpacingY; set => mSpacingY = value; }
    public bool useFloatSpacing { get => mUseFloatSpacing; set => mUseFloatSpacing = value; }
    public float floatSpacingX { get => mFloatSpacingX; set => mFloatSpacingX = value; }
    public float floatSpacingY { get => mFloatSpacingY; set => mFloatSpacingY = value; }
    public float effectiveSpacingX => mUseFloatSpacing ? mFloatSpacingX : mSpacingX;
    public float effectiveSpacingY => mUseFloatSpacing ? mFloatSpacingY : mSpacingY;
    public bool supportEncoding { get => mEncoding; set => mEncoding = value; }
    public PentoText.SymbolStyle symbolStyle { get => mSymbols; set => mSymbols = value; }
    public Overflow overflowMethod { get => mOverflow; set => mOverflow = value; }
    public int maxLineCount { get => mMaxLineCount; set => mMaxLineCount = Math.Max(0, value); }
    public bool multiLine { get => mMaxLineCount != 1; set => mMaxLineCount = value ? 0 : 1; }
    public Effect effectStyle { get => mEffectStyle; set => mEffectStyle = value; }
    public Color effectColor { get => mEffectColor; set => mEffectColor = value; }
    public float effectOutlineDilate { get => mEffectOutlineDilate; set => mEffectOutlineDilate = value; }
    public float effectUnderlayDilate { get => mEffectUnderlayDilate; set => mEffectUnderlayDilate = value; }
    public Vector2 effectDistance { get => mEffectDistance; set => mEffectDistance = value; }
    public bool useShaderBold { get => mUseShaderBold; set => mUseShaderBold = value; }
    public bool Blink { get => blink; set => blink = value; }

    public int defaultFontSize => mFontSize;
    public string processedText => mText;
    public int printedSize => mFontSize;
    public int quadsPerCharacter => mEffectStyle switch { Effect.Shadow => 2, Effect.Outline => 5, _ => 1 };
    public bool isValid => mFont != null || mTrueTypeFont != null;
    public bool shouldBeProcessed { get; set; }

    public void ProcessText() { }
    public void ProcessAndRequest() => ProcessText();
    public void MarkMatDirty() { }
    public void UpdatePentoText() { }
    public void AssumeNaturalSize() { }
    public bool Wrap(string text, out string final) => Wrap(text, out final, PentoText.Unlimited);
    public bool Wrap(string text, out string final, int height) { final = text; return true; }
    public int CalculateOffsetToFit(string text) => 0;
    public bool GlyphAvailable(char ch) => false;
    public void SetCurrentProgress() { }
    public void SetCurrentPercent() { }
    public void SetCurrentSelection() { }

    public int GetCharacterIndexAtPosition(Vector3 worldPos, bool precise) => 0;
    public int GetCharacterIndexAtPosition(Vector2 localPos, bool precise) => 0;
    public int GetCharacterIndex(Vector3 worldPos) => 0;
    public int GetCharacterIndex(Vector2 localPos) => 0;
    public int GetCharacterIndex(int currentIndex, KeyCode key) => currentIndex;
    public string? GetWordAtPosition(Vector3 worldPos) => null;
    public string? GetWordAtPosition(Vector2 localPos) => null;
    public string? GetWordAtCharacterIndex(int characterIndex) => null;
    public string? GetUrlAtPosition(Vector3 worldPos) => null;
    public string? GetUrlAtPosition(Vector2 localPos) => null;
    public string? GetUrlAtCharacterIndex(int characterIndex) => null;
    /// <summary>The shapes of a text input's caret and of what is selected.</summary>
    [HideFromLua]
    public void PrintOverlay(int start, int end, UIGeometry? caret, UIGeometry? highlight, Color caretColor, Color highlightColor) { }

    public static new UILabel Create(GameObject parent) => new GameObject("Label", parent.Transform).Add<UILabel>();
    public static UILabel Create(GameObject parent, string text, int size) => Create(parent);
    public static UILabel Create(GameObject parent, string text, int size, string fontName) => Create(parent);
    /// <summary>Nothing is laid out before the label is drawn.</summary>
    [HideFromLua]
    public static UILabel CreateSilence(GameObject parent, string text, int size, string fontName) => Create(parent);
    [HideFromLua]
    public void SilenceSetText(string text) => mText = text;

    public const string defaultFontPrefix = "semibold";
    /// <summary>What every label uses that names no font.</summary>
    [HideFromLua] public static string DefaultFontName => defaultFontPrefix;
    public static string ForceDefaultFontName { get; set; } = "";
    [HideFromLua] public static int autoUseBitmapMaxFontSize = 24;
    public static Font? sStaticFont;
    public string FontName { get => mFontName; set => mFontName = value; }
    public bool useBitmapFont { get => bUseBitmapFont; set => bUseBitmapFont = value; }
    public UIFont? bitmapFont { get => mFont; set => mFont = value; }
    public Font? trueTypeFont { get => mTrueTypeFont; set => mTrueTypeFont = value; }
    /// <summary>Either kind of font.</summary>
    public EngineObject? ambigiousFont { get => (EngineObject?)mFont ?? mTrueTypeFont; set => (mFont, mTrueTypeFont) = (value as UIFont, value as Font); }
    [HideFromLua] public static UIFont? GetSDFFont(string? fontName, bool isUseArtFont) => null;
    [HideFromLua] public static Font? GetDynamicFont(string? fontName) => null;
    [HideFromLua] public static void OnFontChanged(Font font) { }
    [HideFromLua] public static void UpdateDynamicShader(Shader? shader) { }
    [HideFromLua] public static void UpdateSDFShader(Shader? shader) { }
    [HideFromLua] public static void ClearFont() { }
    public static void ChangeFontParent() { }
    public static void SetFontShadow(string fontName, float offset) { }
}
