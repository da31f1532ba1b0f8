using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

partial class GameUIManager
{
    /// <summary>A window's state, from the script's request until it is closed.</summary>
    internal sealed class StaticWindow
    {
        public required string LayoutName { get; init; }
        /// <summary>The ID that the script chose for it.</summary>
        public required int PanelIndex { get; init; }
        /// <summary>Seconds for which the layout is cached.</summary>
        public float TimeOut;
        /// <summary>When it was requested, in seconds since the start.</summary>
        public float ShowTime;
        /// <summary>The key of the group with which it appears.</summary>
        public int WindowGroup = -1;

        /// <summary>The atlases and icon bundles that the script listed have loaded or failed.</summary>
        public bool PanelResourceReady;
        /// <summary>The layout is instantiated and the script's load callback has run.</summary>
        public bool LayoutReady;
        public bool AllResourceReady => LayoutReady && PanelResourceReady;
        /// <summary>Its widgets have requested their resources.</summary>
        public bool HasRequestedResources;

        /// <summary>Null before instantiation and after closing.</summary>
        public GameObject? OBJ;
        public GameUIPanelBase? PanelBase;
        public UIRect? panelRoot;
        /// <summary>An earlier window with the same index, which is closed together with this one.</summary>
        public StaticWindow? Covered;

        // The widgets that have not requested their resources yet.
        public readonly List<UISprite> sprites = [];
        public readonly List<UITexture> textures = [];
        public readonly List<UILabel> labels = [];

        public void PanelResourceReadyCallback() => PanelResourceReady = true;

        /// <summary>Called when the layout fails to load.</summary>
        public void LoadWindowError() => instance!.FailWindow(this);
    }
}
