using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

public partial class UIFont : ScriptBehaviour;
public partial class BMFont;
public partial class BMGlyph;
public partial class BMSymbol;
public static partial class PentoText;
public partial class UILabel : UIWidget;
public static partial class UILabelSDFExt;
public partial class TweenLetters : UITweener;
public partial class TweenColorLetters : ScriptBehaviour;
