using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

partial class GameUIManager
{
    /// <summary>A window that a script has asked for, from the request until it is closed.</summary>
    internal sealed class StaticWindow
    {
        public required string LayoutName { get; init; }
        /// <summary>The script's name for it.</summary>
        public required int PanelIndex { get; init; }
        /// <summary>How many seconds the layout is kept when the window has been closed.</summary>
        public float TimeOut;
        /// <summary>When it was asked for, in seconds since the start.</summary>
        public float ShowTime;
        /// <summary>The windows that are shown together with it.</summary>
        public int WindowGroup = -1;

        /// <summary>The atlases and icons that the script has listed are here, or cannot be had.</summary>
        public bool PanelResourceReady;
        /// <summary>The window's object is here, and the script has seen it.</summary>
        public bool LayoutReady;
        public bool AllResourceReady => LayoutReady && PanelResourceReady;
        /// <summary>Its widgets have asked for their pictures.</summary>
        public bool HasAsked;

        /// <summary>None before it has been made, and when the window is closed.</summary>
        public GameObject? OBJ;
        public GameUIPanelBase? PanelBase;
        public UIRect? panelRoot;
        /// <summary>One that was open under the same index, and is closed together with this one.</summary>
        public StaticWindow? Covered;

        // Until they have asked for their pictures.
        public readonly List<UISprite> sprites = [];
        public readonly List<UITexture> textures = [];
        public readonly List<UILabel> labels = [];

        public void PanelResourceReadyCallback() => PanelResourceReady = true;

        /// <summary>Its layout cannot be had.</summary>
        public void LoadWindowError() => instance!.GiveUp(this);
    }
}
