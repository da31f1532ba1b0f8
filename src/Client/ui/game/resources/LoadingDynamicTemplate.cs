using Client.Toolkit;

namespace Client.GameUI;

partial class UIResourceManager
{
    /// <summary>What scripts note of an icon that they wait for. The service itself does not look at it.</summary>
    public class LoadingDynamicTemplate
    {
        public UITexture? uiTexture;
        public string dynamicPath = "", iconName = "";
        public voidDelegate? loadComplete;
    }
}
