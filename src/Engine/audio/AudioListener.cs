using System.ComponentModel;

namespace EbonEngine;

/// <summary>The point from which 3D sounds are heard. The listener enabled last is used; without any, it is the origin.</summary>
public sealed partial class AudioListener : Behaviour
{
    /// <summary>The master volume; 0 is silent, 1 unchanged.</summary>
    public static float Volume { get => Engine.Current.Sounds.Volume; set => Engine.Current.Sounds.Volume = Math.Max(value, 0); }

    /// <summary>Those that are enabled now are used before this one.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public void GiveWay()
    {
        var listeners = Engine.Current.Sounds.Listeners;
        listeners.Remove(this);
        listeners.Insert(0, this);
    }

    internal override void Join()
    {
        Engine.Current.Sounds.Listeners.Add(this);
        Engine.Current.Sounds.Cut();
    }

    internal override void Leave()
    {
        Engine.Current.Sounds.Listeners.Remove(this);
        Engine.Current.Sounds.Cut();
    }
}
