/*
 * Carries the settings of picture widgets as plain stored values: UIBasicSprite holds how an image
 * is cut, filled and flipped, UISprite adds the atlas and sprite name, and UITexture adds a
 * texture's name, path and shader. Assigning one of these properties only stores it; no setter
 * here calls a method or touches dirty. The lookups and factories are typed as nullable and return
 * null, so a caller has to test the result before using it.
 */
using System.Numerics;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

public abstract partial class UIBasicSprite : UIWidget
{
    public enum Type { Simple, Sliced, Tiled, Filled, Advanced, MirroredSimple }
    public enum FillDirection { Horizontal, Vertical, Radial90, Radial180, Radial360 }
    public enum AdvancedType { Invisible, Sliced, Tiled }
    public enum Flip { Nothing, Horizontally, Vertically, Both }

    /// <summary>
    /// All five parts start as Invisible, the enum's zero value, so an Advanced sprite has to set
    /// each part it wants to show.
    /// </summary>
    public AdvancedType centerType, leftType, rightType, bottomType, topType;
    /// <summary>
    /// Virtual, so that a derived sprite can put its own logic behind reads and writes. It starts
    /// as Simple.
    /// </summary>
    public virtual Type type { get; set; }
    public Flip flip { get; set; }
    public FillDirection fillDirection { get; set; }
    public float fillAmount { get; set; }
    public bool invert { get; set; }
}
public partial class UISprite : UIBasicSprite
{
    public bool dirty, PerfectAfterLoad, ignoreBatch;
    public LuaFunction? resLoadCallback;
    internal voidDelegate? ResLoadCallback;
    internal int groupIndex = -1;
    public bool Gray { get; set; }
    internal bool Blink { get; set; }
    public string AtlasName { get; set; } = "";
    public UIAtlas? atlas { get; set; }
    public string spriteName { get; set; } = "";
    public bool isValid => false;
    internal bool fillCenter { get; set; }
    public void Clear() { }
    public UISpriteData? GetAtlasSprite() => null;
    /// <summary>
    /// Hides the inherited Create with the same parameter. Static methods are not virtual, so the
    /// class named in the call decides which one runs.
    /// </summary>
    public static new UISprite? Create(GameObject parent) => null;
    public static UISprite? Create(string name, GameObject parent) => null;
    /// <summary>
    /// Of this class's three overloads, this one alone accepts a null parent.
    /// </summary>
    public static UISprite? Create(string name, GameObject? parent, string atlas, string sprite) => null;
    internal virtual void InitAtlas() { }
    internal void OnAtlasChanged() { }
}
public partial class UITexture : UIBasicSprite
{
    public LuaFunction? ResLoadCallback;
    public bool dirty, lossless;
    public DynamicAtlas? dynamicAtlas;
    internal int groupIndex = -1;
    public string TextureName { get; set; } = "";
    public string TexturePath { get; set; } = "";
    public bool useDynamicAtlas { get; set; }
    public bool isDynamic => false;
    public bool Gray { get; set; }
    public bool Blur { get; set; }
    public string ShaderName { get; set; } = "";
    public Rect uvRect { get; set; }
    public bool fixedAspect { get; set; }
    public void SetTexture(Texture? tex) { }
    public void SetMainTexAndForceUpdate(Texture? tex) { }
    public void ChangeSprite(string name, string path) { }
    public void SetSize(int width, int height) { }
    public static UITexture? Create(string textureName, GameObject parent, string texturePath) => null;
    public static new UITexture? Create(GameObject parent) => null;
    public static UITexture? Create(string name, GameObject parent, string texturePath, int width, int height) => null;
    internal void GetTexture() { }
    internal void Clear() { }
}
public partial class ScrollUVHelper : ScriptBehaviour;
public partial class UILine : UISprite;
public partial class UIPolygon : UIWidget;
public partial class UIPolygon2 : UIWidget;
public partial class UIExFrameASprite : UISprite;
public partial class UIDepthHelper : UIWidget;
public partial class UI2DSprite : UIBasicSprite;
