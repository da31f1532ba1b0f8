using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>How far a window has come.</summary>
enum WindowPhase
{
    /// <summary>Its layout is missing, or a bundle that the script has listed.</summary>
    Loading,
    /// <summary>It waits for the others of its group to load.</summary>
    Loaded,
    /// <summary>Its widgets have requested their resources.</summary>
    Filling,
    /// <summary>It is visible.</summary>
    Shown,
    /// <summary>The scripts know that it is visible.</summary>
    Displayed,
}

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
        /// <summary>The atlases and icon bundles that the script has listed.</summary>
        public string[]? Atlases, Icons;
        /// <summary>When it was requested, in seconds since the start.</summary>
        public float ShowTime;

        public WindowPhase Phase;
        /// <summary>What <see cref="WindowPhase.Loading"/> waits for: the layout and the listed bundles.</summary>
        int missing = 2;
        /// <summary>The frame in which its widgets requested their resources.</summary>
        public int FillFrame;
        /// <summary>The windows with which it appears.</summary>
        public ShowGroup? Group;

        /// <summary>Null before instantiation and after closing.</summary>
        public GameObject? OBJ;
        public GameUIPanelBase? PanelBase;
        public UIRect? panelRoot;
        /// <summary>The fade with which it appears.</summary>
        public TweenAlpha? Fade;
        /// <summary>An earlier window with the same index, which is closed together with this one.</summary>
        public StaticWindow? Covered;

        // The widgets that have not requested their resources yet.
        public readonly List<UISprite> sprites = [];
        public readonly List<UITexture> textures = [];
        public readonly List<UILabel> labels = [];

        /// <summary>The atlases and icon bundles that the script listed have loaded or failed.</summary>
        public void PanelResourceReadyCallback() => PartIsLoaded();

        /// <summary>The layout is instantiated and the script's load callback has run.</summary>
        public void LayoutReadyCallback() => PartIsLoaded();

        void PartIsLoaded()
        {
            if (--missing == 0) Phase = WindowPhase.Loaded;
        }

        /// <summary>Called when the layout fails to load.</summary>
        /// <param name="bundle">The layout's bundle, if that is what has failed.</param>
        public void LoadWindowError(string? bundle = null) => instance!.FailWindow(this, bundle);
    }
}
