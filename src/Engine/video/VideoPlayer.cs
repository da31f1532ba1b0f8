namespace EbonEngine;

/// <summary>
/// Plays a video file into a render texture, and its sound through an audio source. Playback starts with <see cref="Play"/>; to
/// start without a delay, call <see cref="Prepare"/> and wait for <see cref="IsPrepared"/>. A file that cannot be played leaves
/// <see cref="Playing"/> false.
/// </summary>
public sealed partial class VideoPlayer : ScriptBehaviour
{
    /// <summary>Its full path, in any format that ffmpeg can read. To play another file, call <see cref="Stop"/> first.</summary>
    [Stored] public string File = "";
    /// <summary>Each frame is stretched to its size.</summary>
    [Stored] public RenderTexture? Target;
    /// <summary>Without one the video is silent. Set it before <see cref="Prepare"/> and <see cref="Play"/>.</summary>
    [Stored] public AudioSource? Sound;

    VideoReader? reader;
    Texture? frame;
    double time;
    /// <summary>Frames taken from the reader, the dropped ones included.</summary>
    int framesTaken;

    /// <summary>The first frame is in the target and the sound is loaded.</summary>
    public event Action? Prepared;
    public event Action? Ended;
    /// <summary>Raised with the cause, after playback has stopped.</summary>
    public event Action<string>? Failed;

    internal Texture? CurrentFrame => frame.OrNull();
    /// <summary>The first frame is in the target, and the sound is loaded.</summary>
    public bool IsPrepared { get; private set; }
    /// <summary>
    /// From <see cref="Play"/> until a pause or the end. The end closes the video: its position and length are then 0, and another
    /// <see cref="Play"/> shows its first frame a moment later.
    /// </summary>
    public bool Playing { get; private set; }
    /// <summary>0 until the video is prepared, like the height.</summary>
    public int Width => reader?.Width ?? 0;
    public int Height => reader?.Height ?? 0;
    /// <summary>Seconds, known once the video is prepared.</summary>
    public float Length => reader?.Length ?? 0;
    /// <summary>Seconds from the start.</summary>
    public float Position => (float)time;

    /// <summary>Opens the file in the background. <see cref="IsPrepared"/> tells when it can be shown.</summary>
    public void Prepare() => reader ??= new VideoReader(File);

    /// <summary>Starts, or resumes after a pause. A video that was hidden is paused, too.</summary>
    public void Play()
    {
        Prepare();
        Playing = true;
        if (!IsPrepared || Sound == null) return;
        if (Sound.Paused) Sound.Resume();
        else if (!Sound.Playing) Sound.PlayFrom((float)time);
    }

    /// <summary>Until <see cref="Play"/>.</summary>
    public void Pause()
    {
        Playing = false;
        Sound.OrNull()?.Pause();
    }

    /// <summary>Closes the file. The target keeps the last frame, and <see cref="Play"/> starts from the beginning.</summary>
    public void Stop()
    {
        Playing = IsPrepared = false;
        time = 0;
        framesTaken = 0;
        if (reader is null) return;
        reader.Dispose();
        reader = null;
        if (Sound != null) Sound.Clip = null;
    }

    protected internal override void OnUpdate()
    {
        if (reader is null) return;
        if (reader.Error is { } error)
        {
            Stop();
            Failed?.Invoke(error);
        }
        else if (!IsPrepared) FinishPreparing(reader);
        else if (Playing) ShowDue(reader);
    }

    void FinishPreparing(VideoReader reader)
    {
        if (!reader.Ready) return;
        if (Sound != null && reader.Sound is { } sound)
        {
            if (!ReferenceEquals(Sound.Clip, sound)) Sound.Clip = sound;
            sound.Load();
            if (sound.LoadState == AudioLoadState.Loading) return;
        }
        IsPrepared = true;
        if (reader.TryTake(out byte[]? first)) Show(reader, first);
        Prepared?.Invoke();
        if (Playing) Play();   // starts the sound
    }

    /// <summary>Drops late frames, so that video and sound stay in sync.</summary>
    void ShowDue(VideoReader reader)
    {
        time += Time.UnscaledDelta;
        if (Sound is { Running: true, Interrupted: true }) Sound.PlayFrom((float)time);
        byte[]? latest = null;
        while (framesTaken <= time * reader.Rate && reader.TryTake(out byte[]? next))
        {
            if (latest is not null) reader.Recycle(latest);
            latest = next;
            framesTaken++;
        }
        if (latest is not null) Show(reader, latest);
        else if (reader.AtEnd && time >= framesTaken / reader.Rate)
        {
            Stop();
            Ended?.Invoke();
        }
    }

    void Show(VideoReader reader, byte[] pixels)
    {
        framesTaken = Math.Max(framesTaken, 1);
        if (frame == null || (frame.Width, frame.Height) != (reader.Width, reader.Height))
        {
            DestroyNow(frame);
            frame = new Texture(reader.Width, reader.Height) { Wrap = WrapMode.Clamp };
        }
        frame.SetPixels(pixels);
        reader.Recycle(pixels);
        frame.Apply();
        if (Target != null) Drawing.Copy(frame, Target);
    }

    protected override void OnDisabled() => Pause();

    protected override void OnDestroyed()
    {
        Stop();
        DestroyNow(frame);
    }

    /// <summary>On an object that was never active, the file may be open although <see cref="OnDestroyed"/> is not called.</summary>
    internal override void NotifyDestroyed()
    {
        base.NotifyDestroyed();
        reader?.Dispose();
    }
}
