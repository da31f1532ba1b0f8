using EbonEngine;

namespace Client.Cutscenes;

/// <summary>An event for the track of the story's UI trigger object. On any other actor nothing happens.</summary>
abstract partial class GuiEvent : ActorEvent
{
    protected abstract void Send(CinemaGUIBehavior receiver);

    public sealed override void Trigger(GameObject actor)
    {
        if (actor.Get<CinemaGUIBehavior>() is { } receiver) Send(receiver);
    }
}
