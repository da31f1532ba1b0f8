/*
 * Moves the actor below another object, and has the stage undo that when the story ends.
 */
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Reparents the actor, keeping its world position.</summary>
sealed partial class SetParentEvent : TimelineItem
{
    [Stored] public GameObject? parent;

    public override void Fire(StoryStage stage)
    {
        var actor = TrackActor;
        // A parent below the actor would close a loop in the hierarchy.
        if (parent == null || actor.Transform is not { } child || parent.Transform.IsChildOf(child)) return;
        // Must come before SetParent, while the old placement can still be recorded.
        stage.RememberPlacement(actor);
        child.SetParent(parent.Transform);
    }
}
