/*
 * Captures microphone samples through an SDL stream into memory, and saves them as a WAV file when
 * the recording stops. Nothing is captured in the background here: Listen has to be called
 * regularly to drain the stream, report the level and enforce the time limit. An open microphone
 * stream is what marks a recording in progress. Playback is separate, through a game object that
 * lives until the next playback or the end.
 */
using System.Runtime.InteropServices;
using EbonEngine;
using SDL;
using static SDL.SDL3;

namespace Host;

/// <summary>
/// Records the microphone to mono WAV files, and plays them. While recording it reports the input level, 0 to 100. At the end it
/// reports "file@seconds", or "error@0" if nothing was recorded or saved.
/// </summary>
sealed unsafe class VoiceRecorder(Action<string, string> send) : IDisposable
{
    const int Rate = 16000, MaxSeconds = 60;

    readonly List<short> samples = [];
    string records = "";
    SDL_AudioStream* microphone;
    AudioSource? speaker;

    /// <param name="persistentFolder">New recordings go into its subfolder "record/local".</param>
    public void Record(string persistentFolder)
    {
        // A recording still in progress is dropped without a result being reported.
        Close(ref microphone);
        samples.Clear();
        records = Path.Combine(persistentFolder, "record");
        microphone = Open(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, new() { format = SDL_AUDIO_S16, channels = 1, freq = Rate });
        if (microphone is null) Finish("error@0");
    }

    /// <summary>Collects the samples captured since the last call. A recording stops by itself after a minute.</summary>
    public void Listen()
    {
        if (microphone is null) return;
        Take();
        if (samples.Count >= Rate * MaxSeconds) Stop();
    }

    public void Stop()
    {
        if (microphone is null) return;
        Take();
        Close(ref microphone);
        // Relative to the "record" folder, so the reported name can be handed to Play as it is.
        string name = $"local/{DateTime.Now:yyyyMMdd_HHmmss_fff}.wav";
        bool isKept = samples.Count > 0 && TrySave(Path.Combine(records, name));
        // Rounds up to whole seconds: 16000 samples give 1, and 24000 give (24000 + 15999) / 16000
        // = 2.
        Finish(isKept ? $"{name}@{(samples.Count + Rate - 1) / Rate}" : "error@0");
    }

    public void Play(string record, string persistentFolder)
    {
        StopPlaying();
        try
        {
            // FileNotFoundException is an IOException, so a missing record ends in the warning
            // below.
            string file = new FileTree(Path.Combine(persistentFolder, "record")).Find(record) ?? throw new FileNotFoundException("there is no such file");
            var clip = new AudioClip(record, File.ReadAllBytes(file));
            speaker = new GameObject("VoiceRecord") { KeptAcrossScenes = true }.Add<AudioSource>();
            speaker.Clip = clip;
            speaker.Play();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Warning($"the record {record} cannot be played: {e.Message}");
        }
    }

    void StopPlaying()
    {
        if (speaker == null) return;
        // Fetched before its owner is destroyed, because the clip is a separate object that must
        // be destroyed as well.
        var clip = speaker.Clip;
        EngineObject.DestroyNow(speaker.GameObject);
        EngineObject.DestroyNow(clip);
    }

    /// <summary>Stops playback and discards a recording in progress.</summary>
    public void End()
    {
        Close(ref microphone);
        StopPlaying();
    }

    public void Dispose() => End();

    void Finish(string result) => send("SoundRecorderHelper_OnRecordFinish", result);

    /// <summary>
    /// Needs an open stream, which the callers check. Reads up to a tenth of a second (1600
    /// samples) at a time until the stream is empty or fails, and sends one level for each block.
    /// </summary>
    void Take()
    {
        short* buffer = stackalloc short[Rate / 10];
        int bytes;
        while ((bytes = SDL_GetAudioStreamData(microphone, (nint)buffer, Rate / 10 * sizeof(short))) > 0)
        {
            var captured = new ReadOnlySpan<short>(buffer, bytes / sizeof(short));
            samples.AddRange(captured);
            int loudest = 0;
            // Widened to int first, because Math.Abs throws on the short -32768. That sample gives
            // 3276800 / 32767 = 100, so the level stays within 100.
            foreach (short sample in captured) loudest = Math.Max(loudest, Math.Abs((int)sample));
            send("SoundRecorderHelper_VolumeChanged", (loudest * 100 / short.MaxValue).ToString());
        }
    }

    bool TrySave(string file)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, WaveFile.Encode(CollectionsMarshal.AsSpan(samples), Rate));
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"the record could not be kept: {e.Message}");
            return false;
        }
    }

    /// <summary>
    /// SDL counts the starts of a subsystem, so each one needs a matching quit: here if opening
    /// fails, otherwise in Close.
    /// </summary>
    static SDL_AudioStream* Open(SDL_AudioDeviceID device, SDL_AudioSpec format)
    {
        SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        var stream = SDL_OpenAudioDeviceStream(device, &format, null, 0);
        // SDL opens the device paused, so without this no samples would arrive.
        if (stream is not null) SDL_ResumeAudioStreamDevice(stream);
        else
        {
            Log.Warning($"no sound device: {SDL_GetError()}");
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        }
        return stream;
    }

    /// <summary>
    /// Clearing the reference makes a second call harmless and keeps the subsystem count balanced.
    /// </summary>
    static void Close(ref SDL_AudioStream* stream)
    {
        if (stream is null) return;
        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        stream = null;
    }
}
