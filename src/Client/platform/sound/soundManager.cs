using Client.Core;
using EbonEngine;

namespace Client.Platform;

/// <summary>
/// Music, sound effects and positional sounds, which are played by name, each from its own bundle: "town/bell" is the clip "bell" of the
/// bundle "sound/town/bell".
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
        root.Add<AudioListener>().GiveWay();
        music = new(root);
        effects = new(root);
        JLog.Log("[key-path] soundManager load file from : {0}", Locations.SoundFolder);
    }

    // Music

    /// <summary>
    /// Replaces the current music. If that is the same track, it goes on with its old loop and volume, or begins again with them if it has
    /// ended: to change them, call <see cref="UnLoadMusic"/> first. Music stops when the scripts change the scene with
    /// TerrainHelper.ChangeScene.
    /// </summary>
    /// <param name="volume">From 0 to 1; any other number stands for the volume that <see cref="SetBGMusicVolume"/> has set.</param>
    public void PlayBGMusic(string? name, bool loop, float volume) => music.Play(name, loop, volume);
    /// <summary>Plays a clip that the caller has loaded.</summary>
    internal void PlayBGMusic(AudioClip clip, bool loop, float volume) => music.Play(clip, loop, volume);
    /// <summary>Also applies to the music that is playing or loading.</summary>
    /// <param name="volume">From 0 to 1.</param>
    public void SetBGMusicVolume(float volume) => music.SetVolume(volume);
    public void PauseBGMusic() => music.Pause();
    /// <summary>Restarts the music if it was not paused.</summary>
    public void ResumeBGMusic() => music.Resume();
    /// <summary>Paused music can still be resumed, unlike after <see cref="StopBgMusic"/>.</summary>
    public void StopBGMusic() => music.Stop(alsoPaused: false);
    /// <summary>Ends paused music too: <see cref="ResumeBGMusic"/> then begins the track again.</summary>
    public void StopBgMusic() => music.Stop(alsoPaused: true);
    /// <summary>
    /// Switching music back on restarts the track, as a loop and at the volume of <see cref="SetBGMusicVolume"/>. While music is on, true
    /// restarts a track that was paused or stopped, or has ended.
    /// </summary>
    public void SwitchMusic(bool on) => music.Switch(on);
    /// <summary>
    /// Stops the music and frees its memory. Music that is still loading is heard nevertheless, because it may be the next scene's:
    /// <see cref="StopBGMusic"/> stops that too.
    /// </summary>
    public void UnLoadMusic() => music.Unload();

    // Sound effects

    /// <summary>
    /// The sound is dropped if it needs a free channel and all ten are busy. While it loads for the first time, only its last call counts.
    /// </summary>
    /// <param name="volume">From 0 to 1; any other number stands for the volume that <see cref="SetSoundVolume"/> has set.</param>
    /// <param name="index">The channel, 0 to 9. Its sound is replaced. Any other number picks a free channel, so only
    /// <see cref="StopAllSound"/> stops the sound for certain.</param>
    /// <param name="speed">The playback speed, which also changes the pitch. 1, as by default, is normal.</param>
    public void PlaySound(string? audioname, bool loop, float volume, int index, float speed = 1) =>
        effects.Play(audioname, loop, volume, index, speed);

    /// <summary>Also applies to sounds that are already playing or loading.</summary>
    /// <param name="volume">From 0 to 1.</param>
    public void SetSoundVolume(float volume)
    {
        effects.SetVolume(volume);
        foreach (var sound in PositionalSounds) sound.SetVolume(effects.HeardVolume);
    }
    /// <summary><see cref="ResumeAllSound"/> continues it.</summary>
    /// <param name="index">The channel, as given to <see cref="PlaySound"/>.</param>
    public void PauseSound(int index) => effects.Pause(index);
    /// <param name="index">The channel, as given to <see cref="PlaySound"/>.</param>
    public void StopSound(int index) => effects.Stop(index);
    /// <summary>
    /// Either way all sound effects stop. While they are off, none can be played. Positional sounds are muted, and heard again when the
    /// others are switched on. The sounds of <c>UIPlaySound</c> go on: they have a volume of their own, <c>PentoTools.soundVolume</c>.
    /// </summary>
    public void SwitchSound(bool on)
    {
        effects.Switch(on);
        foreach (var sound in PositionalSounds) sound.SetVolume(effects.HeardVolume);
    }
    /// <summary>The clips of this folder stay in memory, also after <see cref="UnLoadSoundCache"/>.</summary>
    /// <param name="folder">Below the sound folder: "town" for "town/bell". Folders below it do not count.</param>
    public void AddCacheType(string folder) => effects.AddPersistentFolder(folder);
    /// <summary>Takes back <see cref="AddCacheType"/>.</summary>
    public void DeleteCache(string folder) => effects.RemovePersistentFolder(folder);
    /// <summary>Forgets the clips of sound effects, which are otherwise kept after their first use.</summary>
    public void UnLoadSoundCache() => effects.UnloadCache();

    // Both

    /// <summary>Pauses the music and the sounds of <see cref="Play3DSound"/> too.</summary>
    public void PauseAllSound()
    {
        effects.PauseAll();
        foreach (var sound in PositionalSounds) sound.Pause();
        music.Pause();
    }

    /// <summary>
    /// Resumes paused sounds. Stopped effects stay stopped, but positional sounds go on, and music that was stopped or unloaded, or has ended,
    /// begins again.
    /// </summary>
    public void ResumeAllSound()
    {
        effects.ResumeAll();
        foreach (var sound in PositionalSounds) sound.Resume();
        music.Resume();
    }

    /// <summary>
    /// Stops the music too, which then begins again with <see cref="ResumeAllSound"/>, and pauses the sounds of <see cref="Play3DSound"/>.
    /// </summary>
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

    /// <summary>The game's files have been updated. What is playing goes on; what has changed is heard when it is next requested.</summary>
    internal void OutdateFiles()
    {
        effects.OutdateFiles();
        music.OutdateFiles();
    }

    // Positional sounds

    List<Audio3D> PositionalSounds => mAudio3DRoot.OrNull()?.GetAllInChildren<Audio3D>(includeInactive: true) ?? [];

    /// <summary>
    /// Repeats until <see cref="CleanAll3DSound"/> or a change of scene. It is heard from the script's own <see cref="AudioListener"/>, such
    /// as one on the camera. Without one it is heard from the object "Sound", which a script has to move with the player, and to turn with the
    /// camera for left and right. Set its position: as the player's child it would end with him.
    /// </summary>
    /// <param name="x">The position in the scene, in world units.</param>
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

        /// <summary>Only clears the fields: the clip itself stays as it is.</summary>
        public void Destroy()
        {
            mClip = null;
            mRefCount = 0;
            mLastTime = 0;
        }
    }
}
