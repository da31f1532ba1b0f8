using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

public partial class UICamera : ScriptBehaviour;
public partial class UIEventListener : ScriptBehaviour;
public partial class EventDelegate;
public partial class UIWidgetContainer : ScriptBehaviour;
public partial class UIProgressBar : UIWidgetContainer;
public partial class UISlider : UIProgressBar;
public partial class UIScrollBar : UISlider;
public partial class UIInput : ScriptBehaviour;
public partial class UIRoot : ScriptBehaviour;
public static partial class UIHelper;
public static partial class PentoTools;
public static partial class PentoMath;
public static partial class RealTime;
public static partial class Localization;
public partial class ExUIButton : UIWidgetContainer;
public partial class UIButton : UIWidgetContainer;
