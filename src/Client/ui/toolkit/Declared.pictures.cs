using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>A callback without arguments, as scripts give it.</summary>
public delegate void voidDelegate();

public partial class ResCommon;
public abstract partial class UIBasicSprite : UIWidget;
public partial class UISprite : UIBasicSprite;
public partial class UITexture : UIBasicSprite;
public partial class UIAtlas : ScriptBehaviour;
public partial class UISpriteData;
public partial class ScrollUVHelper : ScriptBehaviour;
public partial class UILine : UISprite;
public partial class UIPolygon : UIWidget;
public partial class UIPolygon2 : UIWidget;
public partial class UIExFrameASprite : UIWidget;
public partial class UIDepthHelper : UIWidget;
public partial class UI2DSprite : UIBasicSprite;
