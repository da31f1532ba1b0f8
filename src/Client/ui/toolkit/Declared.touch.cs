using EbonEngine;

namespace Client.Toolkit;

public partial class UIProgressBar : UIWidgetContainer;
public partial class UISlider : UIProgressBar;
public partial class UIScrollBar : UISlider;
public partial class UIInput : ScriptBehaviour;
public partial class ExUIButton : UIWidgetContainer;
public partial class UIButton : UIWidgetContainer;
