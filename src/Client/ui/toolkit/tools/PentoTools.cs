using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>What scripts and widgets need again and again: sounds, files, the clipboard, keys and colours in text.</summary>
public static partial class PentoTools
{
    const float SoundPause = 0.1f;

    static AudioSource? speaker;
    static AudioClip? lastSound;
    static float lastSoundTime;

    /// <summary>In pixels.</summary>
    public static Vector2 screenSize => new(Screen.Width, Screen.Height);

    /// <summary>Of everything that <see cref="PlaySound(AudioClip?, float, float)"/> plays from now on.</summary>
    public static float soundVolume { get; set; } = 1;

    /// <summary>None when it is silent, or when the same sound has only just begun.</summary>
    public static AudioSource? PlaySound(AudioClip? clip, float volume = 1, float pitch = 1)
    {
        volume *= soundVolume;
        float pause = RealTime.time - lastSoundTime;
        if (clip == null || volume <= 0.01f || lastSound == clip && pause is >= 0 and < SoundPause) return null;
        (lastSound, lastSoundTime) = (clip, RealTime.time);
        if (speaker == null) speaker = new GameObject("UI Sounds") { KeptAcrossScenes = true }.Add<AudioSource>();
        (speaker.Clip, speaker.Volume, speaker.Pitch) = (clip, volume, pitch);
        speaker.Play();
        return speaker;
    }

    /// <summary>Writes a file of the writable folder; nothing leads out of it.</summary>
    /// <param name="bytes">None deletes the file.</param>
    public static bool Save(string fileName, byte[]? bytes)
    {
        if (PlaceOf(fileName) is not { } file) return false;
        if (bytes is not null) return FileHelperEx.WriteFile(bytes, file, needEncrypt: false);
        File.Delete(file);
        return true;
    }

    /// <summary>None when there is no such file in the writable folder.</summary>
    public static byte[]? Load(string fileName) => PlaceOf(fileName) is { } file && File.Exists(file) ? File.ReadAllBytes(file) : null;

    static string? PlaceOf(string name)
    {
        bool leadsOut = name.Length == 0 || Path.IsPathRooted(name) || name.Split('/', '\\').Contains("..");
        if (!leadsOut) return Path.Combine(Application.Folders.Writable, name);
        JLog.Log("No file can be named \"{0}\": it would lie outside the writable folder.", name);
        return null;
    }

    public static string clipboard { get => Input.Clipboard; set => Input.Clipboard = value; }

    /// <summary>Every key that there is a number for.</summary>
    public static readonly KeyCode[] keys = Enum.GetValues<KeyCode>();

    /// <summary>What stands on the key.</summary>
    public static string KeyToCaption(KeyCode key) => key switch
    {
        KeyCode.None => "",
        >= KeyCode.Alpha0 and <= KeyCode.Alpha9 => ((char)key).ToString(),
        KeyCode.Escape => "Esc",
        _ => key.ToString(),
    };
    public static KeyCode CaptionToKey(string caption) => Array.Find(keys, key => KeyToCaption(key) == caption);

    /// <summary>Colours that have been multiplied by their alpha, for textures that have been, too.</summary>
    public static Color ApplyPMA(Color c) => c.A == 1 ? c : new(c.R * c.A, c.G * c.A, c.B * c.A, c.A);

    /// <summary>Editors note changes by it; a running game has none.</summary>
    public static void SetDirty(EngineObject? obj) { }

    public static string EncodeColor(Color c) => PentoText.EncodeColor(c);
    public static Color ParseColor(string text, int offset) => PentoText.ParseColor(text, offset);
    public static string StripSymbols(string text) => PentoText.StripSymbols(text);
}
