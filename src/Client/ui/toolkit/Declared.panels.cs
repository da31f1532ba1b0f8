using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

public partial class BetterList<T>;
public partial class BetterListVector2 : BetterList<Vector2>;
public partial class BetterListVector3 : BetterList<Vector3>;
public partial class BetterListVector4 : BetterList<Vector4>;
public partial class BetterListColor32 : BetterList<Color32>;
public abstract partial class UIRect : ScriptBehaviour;
public partial class UIWidget : UIRect;
public partial class UIPanel : UIRect;
public partial class UIGeometry;
public partial class UIDrawCall : ScriptBehaviour;
