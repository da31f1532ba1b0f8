using EbonEngine;

namespace Client.Platform;

// Sounds with a place in the scene. They live until they are cleaned away or the scene changes.
public sealed partial class soundManager
{
    /// <summary>Their parent. It goes with its scene.</summary>
    GameObject? mAudio3DRoot;

    /// <param name="maxDistance">From here on it cannot be heard.</param>
    /// <param name="minDistance">Up to here it has its full volume.</param>
    /// <param name="interval">Seconds of silence before it is played again; 0 for a sound without an end.</param>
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
