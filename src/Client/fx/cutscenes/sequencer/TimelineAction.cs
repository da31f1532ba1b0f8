using EbonEngine;

namespace Client.Cutscenes;

/// <summary>An item that moves its actor from its current state to a target over time.</summary>
abstract partial class TimelineAction : TimelineItem
{
    /// <summary>Seconds; with 0 the actor jumps.</summary>
    [Stored] public float duration;
    /// <summary>Eases in and out instead of keeping one speed.</summary>
    [Stored] public bool smooth;

    StoryActor actor;

    protected abstract void Begin(Transform target);
    /// <param name="progress">From 0 to 1.</param>
    protected abstract void Apply(Transform target, float progress);

    public sealed override void Fire(StoryStage stage)
    {
        actor = TrackActor;
        if (actor.Transform is not { } target) return;
        stage.RememberPlacement(actor);
        Begin(target);
    }

    /// <summary>False when the action is over.</summary>
    public bool Step(float time)
    {
        if (actor.Transform is not { } target) return false;
        float progress = time < fireTime + duration ? (time - fireTime) / duration : 1;
        Apply(target, smooth ? progress * progress * (3 - 2 * progress) : progress);
        return progress < 1;
    }
}
