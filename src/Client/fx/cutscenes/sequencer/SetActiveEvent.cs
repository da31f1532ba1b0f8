using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Shows or hides the actor with everything below it.</summary>
sealed partial class SetActiveEvent : TimelineItem
{
    [Stored] public bool active = true;

    public override void Fire(StoryStage stage) => stage.SetActive(TrackActor, active);
}
