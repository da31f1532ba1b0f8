using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Utilities for scripts and widgets: sounds, files, the clipboard, key names and colour markup.</summary>
public static partial class PentoTools
{
    const float MinSoundInterval = 0.1f;

    /// <summary>Carries a source for each sound that plays at the same time.</summary>
    static GameObject? speaker;
    static AudioClip? lastSound;
    static float lastSoundTime;

    /// <summary>In pixels.</summary>
    public static Vector2 screenSize => new(Screen.Width, Screen.Height);

    /// <summary>Scales the volume of later <see cref="PlaySound(AudioClip?, float, float)"/> calls.</summary>
    public static float soundVolume { get; set; } = 1;

    /// <summary>
    /// Plays a clip that the script has loaded; soundManager plays sounds by name. Null when the volume is 0, or when the same clip has
    /// only just started.
    /// </summary>
    /// <param name="volume">From 0 to 1, as by default.</param>
    /// <param name="pitch">1, as by default, is the clip's own.</param>
    public static AudioSource? PlaySound(AudioClip? clip, float volume = 1, float pitch = 1)
    {
        volume *= soundVolume;
        float pause = RealTime.time - lastSoundTime;
        if (clip == null || volume <= 0.01f || lastSound == clip && pause is >= 0 and < MinSoundInterval) return null;
        lastSound = clip;
        lastSoundTime = RealTime.time;
        if (speaker == null) speaker = new GameObject("UI Sounds") { KeptAcrossScenes = true };
        speaker.Active = true;   // a script may have ended its own sound by hiding the object
        var source = speaker.GetAllInChildren<AudioSource>().Find(static source => source is { Playing: false, Paused: false }) ?? speaker.Add<AudioSource>();
        source.Enabled = true;   // a script may have changed it after its own sound
        source.Loop = false;
        source.Clip = clip;
        source.Volume = volume;
        source.Pitch = pitch;
        source.Play();
        return source;
    }

    /// <summary>Writes a file in the writable folder, and creates its folder there; paths that leave it are rejected.</summary>
    /// <param name="bytes">Null deletes the file.</param>
    public static bool Save(string fileName, byte[]? bytes)
    {
        if (WritablePath(fileName) is not { } file) return false;
        if (bytes is not null) return FileHelperEx.WriteFile(bytes, file, needEncrypt: false);
        if (Directory.Exists(Path.GetDirectoryName(file))) File.Delete(file);
        return true;
    }

    /// <summary>
    /// The bytes of a file in the writable folder, or null when there is none. For a short text, string.char(unpack(bytes:ToTable())) joins them.
    /// </summary>
    public static byte[]? Load(string fileName) => WritablePath(fileName) is { } file && File.Exists(file) ? File.ReadAllBytes(file) : null;

    static string? WritablePath(string name)
    {
        bool escapesFolder = name.Length == 0 || Path.IsPathRooted(name) || name.Split('/', '\\').Contains("..");
        if (!escapesFolder) return Path.Combine(Application.Folders.Writable, name);
        JLog.LogMistake("No file can be named \"{0}\": it would lie outside the writable folder.", name);
        return null;
    }

    public static string clipboard { get => Input.Clipboard; set => Input.Clipboard = value; }

    public static readonly KeyCode[] keys = [.. Enum.GetValues<KeyCode>(), .. "!\"#$%&'()*+,-./:;<=>?@[\\]^_`{|}~".Select(static sign => (KeyCode)sign)];

    /// <summary>
    /// The key's display name: "5" for Alpha5, the character of a punctuation key, "Esc" for Escape, and for others their name in KeyCode.
    /// </summary>
    public static string KeyToCaption(KeyCode key) => key switch
    {
        KeyCode.None => "",
        KeyCode.Escape => "Esc",
        > KeyCode.Space and < KeyCode.Delete when !char.IsAsciiLetter((char)key) => ((char)key).ToString(),   // punctuation has no name there
        _ => key.ToString(),
    };
    /// <summary>The inverse of <see cref="KeyToCaption"/>; None for any other text.</summary>
    public static KeyCode CaptionToKey(string caption) => Array.Find(keys, key => KeyToCaption(key) == caption);

    /// <summary>Premultiplies the colour by its alpha.</summary>
    public static Color ApplyPMA(Color c) => c.A == 1 ? c : new(c.R * c.A, c.G * c.A, c.B * c.A, c.A);

    /// <summary>Does nothing at run time; editors use it to mark changes.</summary>
    public static void SetDirty(EngineObject? obj) { }

    /// <inheritdoc cref="PentoText.EncodeColor(Color)"/>
    public static string EncodeColor(Color c) => PentoText.EncodeColor(c);
    /// <inheritdoc cref="PentoText.ParseColor(string, int)"/>
    public static Color ParseColor(string text, int offset) => PentoText.ParseColor(text, offset);
    /// <inheritdoc cref="PentoText.StripSymbols"/>
    public static string StripSymbols(string text) => PentoText.StripSymbols(text);
}
