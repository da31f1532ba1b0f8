namespace EbonEngine;

/// <summary>The ears of the scene: the one enabled last hears. Without any, sounds with a place are heard from the origin.</summary>
public sealed partial class AudioListener : Behaviour
{
    /// <summary>Of everything that is heard.</summary>
    public static float Volume { get => Engine.Current.Sounds.Volume; set => Engine.Current.Sounds.Volume = Math.Max(value, 0); }

    internal override void Join() => Engine.Current.Sounds.Listeners.Add(this);
    internal override void Leave() => Engine.Current.Sounds.Listeners.Remove(this);
}
