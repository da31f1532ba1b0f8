using EbonEngine;

namespace Client.Cutscenes;

/// <summary>An event for the camera that is its track's actor.</summary>
abstract partial class ImageEffectEvent : ActorEvent
{
    /// <summary>The actor's camera when the event was last triggered.</summary>
    [Stored] public Camera? cinemaCam;

    protected void Send(GameObject actor, string effect, object?[] values)
    {
        cinemaCam = actor.Get<Camera>();
        if (cinemaCam is not null) actor.Get<ImageEffectDelegate>()?.ImageEffectTrigger?.Invoke(effect, actor, values);
    }
}
