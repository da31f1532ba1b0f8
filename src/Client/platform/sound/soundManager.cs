using Client.Core;
using EbonEngine;

namespace Client.Platform;

/// <summary>
/// The scripts' access to music and sounds, which are played by name, each from its own bundle. A name is a path relative to the
/// sound folder.
/// </summary>
/// <remarks>A volume argument outside 0 to 1 means the player's volume setting.</remarks>
public sealed class soundManager : Singleton<soundManager>
{
    readonly BackgroundMusic music;
    readonly SoundEffects effects;
    /// <summary>The parent of all positional sounds; destroyed with its scene.</summary>
    GameObject? mAudio3DRoot;

    public soundManager()
    {
        var root = new GameObject("Sound") { KeptAcrossScenes = true };
        root.Add<AudioListener>();
        music = new(root);
        effects = new(root);
        JLog.Log("[key-path] soundManager load file from : {0}", Locations.SoundFolder);
    }

    // Music

    public void PlayBGMusic(string? name, bool loop, float volume) => music.Play(name, loop, volume);
    /// <summary>Plays a clip that the caller has loaded.</summary>
    internal void PlayBGMusic(AudioClip clip, bool loop, float volume) => music.Play(clip, loop, volume);
    /// <summary>Also applies to the music that is playing or loading.</summary>
    public void SetBGMusicVolume(float volume) => music.SetVolume(volume);
    public void PauseBGMusic() => music.Pause();
    /// <summary>Restarts the music if it was not paused.</summary>
    public void ResumeBGMusic() => music.Resume();
    /// <summary>Paused music can still be resumed, unlike after <see cref="StopBgMusic"/>.</summary>
    public void StopBGMusic() => music.Stop(alsoPaused: false);
    public void StopBgMusic() => music.Stop(alsoPaused: true);
    /// <summary>Switching music back on restarts the track.</summary>
    public void SwitchMusic(bool on) => music.Switch(on);
    public void UnLoadMusic() => music.Unload();

    // Sound effects

    /// <param name="index">The channel to use, even if it is busy: 0 to 9. Any other index picks a free one.</param>
    /// <param name="speed">The playback speed, which also changes the pitch.</param>
    public void PlaySound(string? audioname, bool loop, float volume, int index, float speed = 1) =>
        effects.Play(audioname, loop, volume, index, speed);

    /// <summary>Also applies to sounds that are already playing or loading.</summary>
    public void SetSoundVolume(float volume)
    {
        effects.SetVolume(volume);
        foreach (var sound in PositionalSounds) sound.SetVolume(effects.HeardVolume);
    }
    public void PauseSound(int index) => effects.Pause(index);
    public void StopSound(int index) => effects.Stop(index);
    /// <summary>Positional sounds are heard again when the others are switched back on.</summary>
    public void SwitchSound(bool on)
    {
        effects.Switch(on);
        foreach (var sound in PositionalSounds) sound.SetVolume(effects.HeardVolume);
    }
    /// <summary>The clips of this folder stay in memory.</summary>
    public void AddCacheType(string folder) => effects.AddPersistentFolder(folder);
    public void DeleteCache(string folder) => effects.RemovePersistentFolder(folder);
    public void UnLoadSoundCache() => effects.UnloadCache();

    // Both

    public void PauseAllSound()
    {
        effects.PauseAll();
        foreach (var sound in PositionalSounds) sound.Pause();
        music.Pause();
    }

    /// <summary>Resumes paused sounds. Stopped effects stay stopped, but stopped music and positional sounds go on.</summary>
    public void ResumeAllSound()
    {
        effects.ResumeAll();
        foreach (var sound in PositionalSounds) sound.Resume();
        music.Resume();
    }

    public void StopAllSound()
    {
        effects.StopAll();
        foreach (var sound in PositionalSounds) sound.Pause();
        music.Stop(alsoPaused: true);
    }

    /// <summary>Stops the music and releases all idle clips, except those in persistent folders.</summary>
    internal void ClearSoundCache()
    {
        JLog.Log("[key-path] SoundManager to ClearSoundCache");
        effects.UnloadCache();
        music.Unload();
        music.ClearTempBGMusicSource();
    }

    // Positional sounds

    List<Audio3D> PositionalSounds => mAudio3DRoot.OrNull()?.GetAllInChildren<Audio3D>(includeInactive: true) ?? [];

    /// <summary>The sound lasts until <see cref="CleanAll3DSound"/> or a scene change.</summary>
    /// <param name="maxDistance">The distance beyond which the sound is inaudible.</param>
    /// <param name="minDistance">The distance within which it has full volume.</param>
    /// <param name="interval">Seconds of silence between repeats; 0 loops the sound.</param>
    public void Play3DSound(string clipName, float x, float y, float z, float maxDistance, float minDistance, float interval = 0)
    {
        if (mAudio3DRoot == null) mAudio3DRoot = new GameObject("Sound3dRoot");
        var place = new GameObject(clipName, mAudio3DRoot!.Transform);
        place.Transform.LocalPosition = new(x, y, z);
        place.Add<Audio3D>().Init(clipName, maxDistance, minDistance, interval, effects.HeardVolume);
    }

    public void CleanAll3DSound()
    {
        if (mAudio3DRoot == null) return;
        foreach (var sound in mAudio3DRoot!.Transform.Children) EngineObject.Destroy(sound.GameObject);
    }

    /// <summary>A clip with a reference count, for scripts that manage their own cache.</summary>
    public sealed class ClipData(AudioClip? clip, int refCount, float lastTime)
    {
        public AudioClip? mClip = clip;
        public int mRefCount = refCount;
        public float mLastTime = lastTime;

        public void Destroy()
        {
            mClip = null;
            mRefCount = 0;
            mLastTime = 0;
        }
    }
}
