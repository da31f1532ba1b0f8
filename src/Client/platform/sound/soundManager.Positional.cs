using EbonEngine;

namespace Client.Platform;

// Positional sounds. They last until [[CleanAll3DSound]] or a scene change.
public sealed partial class soundManager
{
    /// <summary>The parent of all positional sounds; destroyed with its scene.</summary>
    GameObject? mAudio3DRoot;

    /// <param name="maxDistance">The distance beyond which the sound is inaudible.</param>
    /// <param name="minDistance">The distance within which it has full volume.</param>
    /// <param name="interval">Seconds of silence between repeats; 0 loops the sound.</param>
    public void Play3DSound(string clipName, float x, float y, float z, float maxDistance, float minDistance, float interval = 0)
    {
        if (mAudio3DRoot == null) mAudio3DRoot = new GameObject("Sound3dRoot");
        var place = new GameObject(clipName, mAudio3DRoot!.Transform);
        place.Transform.LocalPosition = new(x, y, z);
        place.Add<Audio3D>().Init(clipName, maxDistance, minDistance, interval);
    }

    public void CleanAll3DSound()
    {
        if (mAudio3DRoot == null) return;
        foreach (var sound in mAudio3DRoot!.Transform.Children) EngineObject.Destroy(sound.GameObject);
    }
}
