using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

public abstract partial class UITweener : ScriptBehaviour;
public static partial class Tween;
public partial class HUDText : ScriptBehaviour;
public partial class UIFollowTarget : ScriptBehaviour;
public partial class UIBehaviourHelper : ScriptBehaviour;
public partial class UIScrollView : ScriptBehaviour;
public partial class SpringPanel : ScriptBehaviour;
public partial class UIDragScrollView : ScriptBehaviour;
public partial class SpringPosition : ScriptBehaviour;
public partial class UIGrid : UIWidgetContainer;
public partial class UITable : UIWidgetContainer;
public partial class UIToggle : UIWidgetContainer;
public partial class UIPopupList : UIWidgetContainer;
public partial class UIKeyNavigation : ScriptBehaviour;
public partial class UIButtonKeys : UIKeyNavigation;
public partial class UICenterOnChild : ScriptBehaviour;
public partial class UITextList : ScriptBehaviour;
public partial class UITooltip : ScriptBehaviour;
public partial class UIAnchor : ScriptBehaviour;
public partial class UIStretch : ScriptBehaviour;
