using Client.Toolkit;

namespace Client.GameUI;

partial class UIResourceManager
{
    /// <summary>A record in which scripts keep a pending icon request. The service does not use it.</summary>
    public class LoadingDynamicTemplate
    {
        public UITexture? uiTexture;
        public string dynamicPath = "", iconName = "";
        public voidDelegate? loadComplete;
    }
}
