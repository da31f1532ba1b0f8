using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// What labels draw with: a table of characters on an atlas or a texture of its own, a dynamic font, or a font made of
/// distances. It may redirect to another font, which then answers for it.
/// </summary>
public partial class UIFont : ScriptBehaviour
{
    [Stored] Material? mMat;
    [Stored] Rect mUVRect = new(0, 0, 1, 1);
    [Stored] BMFont mFont = new();
    [Stored] UIAtlas? mAtlas;
    [Stored] UIFont? mReplacement;
    [Stored] List<BMSymbol> mSymbols = [];
    [Stored] Font? mDynamicFont;
    [Stored] int mDynamicFontSize = 16;
    [Stored] FontStyle mDynamicFontStyle;
    /// <summary>The height of a pixel of the label that is being laid out, in the world.</summary>
    public float currentLabelLossyScale;
    /// <summary>Whether pairs of characters stand closer or farther apart as the distance font says.</summary>
    [Stored] public bool enableKerning;
    [Stored] public SdfFont? sdfFontAsset;

    public BMFont bmFont { get => mFont; set => mFont = value; }
    public int defaultSize { get => mFont.charSize; set => mFont.charSize = value; }
    public bool isDynamic => mDynamicFont != null;
    public Font? dynamicFont { get => mDynamicFont; set => mDynamicFont = value; }
    public FontStyle dynamicFontStyle { get => mDynamicFontStyle; set => mDynamicFontStyle = value; }
    public bool isUsingSDF => sdfFontAsset != null;
    public UIAtlas? atlas { get => mAtlas; set => mAtlas = value; }
    public Material? material { get => mMat; set => mMat = value; }
    public UIFont? replacement { get => mReplacement; set => mReplacement = value; }
    public Rect uvRect { get => mUVRect; set => mUVRect = value; }
    public List<BMSymbol> symbols => mSymbols;
}
