using Client.Core;
using Client.Toolkit;
using EbonEngine;
using StaticWindow = Client.GameUI.GameUIManager.StaticWindow;

namespace Client.GameUI;

/// <summary>
/// Windows that were requested at nearly the same time and appear in the same frame. They wait until their layouts are loaded, and then until
/// the request of each sprite and texture widget in them is answered. A window that is closed or fails leaves the group.
/// </summary>
/// <param name="id">Widgets name the group by it when their requests are answered.</param>
sealed class ShowGroup(int id)
{
    readonly List<StaticWindow> windows = [];
    /// <summary>The number of widgets whose requests are not answered yet.</summary>
    int unanswered;

    public int ID => id;

    /// <summary>Whether a window that is requested now belongs to this group.</summary>
    public bool IsOpenAt(float time) => windows is [.., var newest] && time - newest.ShowTime < GameUIManager.ShowWindowSameTimeLimit;

    public void Add(StaticWindow window)
    {
        windows.Add(window);
        window.Group = this;
    }

    public void Remove(StaticWindow window)
    {
        windows.Remove(window);
        // A script may have moved some of its widgets elsewhere: these request their resources themselves now. Labels always do.
        foreach (var sprite in window.sprites) sprite.dirty = true;
        foreach (var texture in window.textures) texture.dirty = true;
    }

    public void Answer() => unanswered--;

    /// <summary>Call it once per frame until it returns true. Scripts may open and close windows meanwhile.</summary>
    public bool TryShow()
    {
        foreach (var window in windows) HoldFade(window);
        if (!windows.TrueForAll(static window => window.Phase >= WindowPhase.Loaded)) return false;
        while (windows.Find(static window => window.Phase == WindowPhase.Loaded) is { } next) RequestResources(next);
        bool isComplete = unanswered == 0 && windows.TrueForAll(static window => window.Phase == WindowPhase.Filling);
        if (!isComplete) return false;
        foreach (var window in windows)
        {
            window.Phase = WindowPhase.Shown;
            if (window.panelRoot != null) window.panelRoot.alpha = 1;   // a script may have destroyed it
            if (window.Fade.OrNull() is not { } fade || !FadesIn(fade)) continue;   // a script may have closed it meanwhile
            fade.Enabled = true;
            fade.ResetToBeginning();
        }
        return true;
    }

    /// <summary>A fade that a script has begun for the window waits until it appears.</summary>
    static void HoldFade(StaticWindow window)
    {
        if (window.panelRoot == null) return;
        if (window.panelRoot.GameObject.GetAll<TweenAlpha>().Find(static fade => fade.Enabled && FadesIn(fade)) is not { } fade) return;
        window.Fade = fade;
        fade.Enabled = false;
        fade.tweenFactor = 0;
        window.panelRoot.alpha = 0;
    }

    static bool FadesIn(TweenAlpha fade) => fade is { to: > 0, direction: AnimationOrTween.Direction.Forward };

    void RequestResources(StaticWindow window)
    {
        window.Phase = WindowPhase.Filling;
        window.FillFrame = Time.Frame;
        foreach (var sprite in window.sprites)
            if (sprite != null && sprite.atlas is null) Ask(sprite, static sprite => sprite.InitAtlas());
        foreach (var texture in window.textures)
            if (texture != null && texture.mainTexture is null) Ask(texture, static texture => texture.GetTexture());
        foreach (var label in window.labels)
            if (label != null && label.mainTexture is null) label.CreatePanel();
        window.sprites.Clear();
        window.textures.Clear();
        window.labels.Clear();
        (window.panelRoot as UIPanel)?.Rebuild();
    }

    void Ask<T>(T widget, Action<T> ask) where T : UIBasicSprite
    {
        if (UIHelper.openWindowSyn)
        {
            unanswered++;
            widget.AnswerTo(id);
        }
        try { ask(widget); }
        catch (Exception e)
        {
            JLog.LogError("[Key path: err happens! show window] widget {0} cannot request its texture: {1}", widget.Name, e);
            widget.Answer();
        }
        widget.CreatePanel();
    }
}
