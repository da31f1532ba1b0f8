using EbonEngine;

namespace Client.Cutscenes;

/// <summary>An item that tells the game something about its track's actor. Without an actor nothing happens.</summary>
abstract partial class ActorEvent : TimelineItem
{
    public abstract void Trigger(GameObject actor);

    public sealed override void Fire(StoryStage stage)
    {
        if (TrackActor.Transform is { } actor) Trigger(actor.GameObject);
    }
}
