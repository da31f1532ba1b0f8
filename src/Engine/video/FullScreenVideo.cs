namespace EbonEngine;

/// <summary>
/// How the player can control a full-screen video. Full and Small: a touch pauses or resumes, and Escape ends it. Skip: any touch
/// or key ends it. None: it plays to the end.
/// </summary>
public enum VideoControls { Full, Small, Skip, None }

/// <summary>How a video is scaled to the window: not at all, letterboxed, cropped to fill, or stretched.</summary>
public enum VideoFit { Original, Inside, Cover, Stretch }

/// <summary>
/// A video that covers the window. Meanwhile the game is paused and silent, receives no input, and gets the usual pause events.
/// </summary>
public sealed class FullScreenVideo
{
    readonly Engine engine = Engine.Current;
    readonly VideoPlayer player;
    readonly AudioSource sound;
    readonly Color background;
    readonly VideoControls controls;
    readonly VideoFit fit;
    bool paused;

    /// <summary>It has finished, was skipped, or failed to start.</summary>
    public bool Ended { get; private set; }
    public bool Failed { get; private set; }
    /// <summary>Pauses the video; the game stays paused too.</summary>
    public bool Paused { get => paused; set { paused = value; Hold(paused); } }

    /// <summary>Starts with the next frame, replacing a video that is already playing.</summary>
    public FullScreenVideo(string file, Color background = default, VideoControls controls = VideoControls.Full, VideoFit fit = VideoFit.Inside)
    {
        this.background = background;
        this.controls = controls;
        this.fit = fit;
        engine.FullScreenVideo?.End();

        var holder = new GameObject("FullScreenVideo") { KeptAcrossScenes = true };
        engine.Sounds.Solo = sound = holder.Add<AudioSource>();
        player = holder.Add<VideoPlayer>();
        player.File = file;
        player.Sound = sound;
        player.Ended += End;
        player.Failed += cause =>
        {
            Log.Warning($"the video {file} does not play: {cause}");
            Failed = true;
            End();
        };
        player.Play();
        engine.FullScreenVideo = this;
    }

    public void End()
    {
        if (Ended) return;
        Ended = true;
        engine.FullScreenVideo = null;
        engine.Input.ForgetAll();
        EngineObject.DestroyNow(player.GameObject);
        engine.Sounds.Solo = null;
    }

    /// <summary>Runs in place of the game's frame.</summary>
    internal void Step()
    {
        Hold(paused || !engine.Window.Visible);
        player.OnUpdate();
        if (!Ended) sound.Update(engine.Clock.Delta);
        if (!Ended) HandleInput(engine.Input);
        if (Ended) return;

        engine.Device.SetTarget(DrawTarget.Whole(null));
        engine.Device.Clear(ClearMode.Color, background);
        if (player.CurrentFrame is { } frame) engine.Blitter.Copy(frame, new(null, AreaOf(frame)));
        engine.Device.Present(engine.Window);
    }

    void HandleInput(InputState input)
    {
        if (controls == VideoControls.None) return;
        if (input.IsPressed((int)KeyCode.Escape) || controls == VideoControls.Skip && input.AnyKeyDown) End();
        else if (input.IsPressed((int)KeyCode.Mouse0)) Paused = !Paused;
    }

    void Hold(bool held)
    {
        if (Ended || held != player.Playing) return;   // it is already as wanted
        if (held) player.Pause(); else player.Play();
    }

    Rect AreaOf(Texture frame)
    {
        float width = Screen.Width, height = Screen.Height, wide = width / frame.Width, high = height / frame.Height;
        float scale = fit switch { VideoFit.Original => 1, VideoFit.Inside => Math.Min(wide, high), _ => Math.Max(wide, high) };
        var (w, h) = fit == VideoFit.Stretch ? (width, height) : (frame.Width * scale, frame.Height * scale);
        return new((width - w) / 2, (height - h) / 2, w, h);
    }
}
