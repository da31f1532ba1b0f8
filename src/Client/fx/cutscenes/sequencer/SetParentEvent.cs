using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Puts the actor below another object, where it keeps its place in the world.</summary>
sealed partial class SetParentEvent : TimelineItem
{
    [Stored] public GameObject? parent;

    public override void Fire(StoryStage stage)
    {
        var actor = TrackActor;
        if (parent == null || actor.Transform is not { } child || parent.Transform.IsChildOf(child)) return;
        stage.RememberPlacement(actor);
        child.SetParent(parent.Transform);
    }
}
