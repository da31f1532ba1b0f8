using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Names the actor of the timeline items below its object.</summary>
sealed partial class ActorTrackGroup : Component
{
    /// <summary>One of the story's own objects.</summary>
    [Stored] Transform? actor;
    StoryActor? bound;

    public StoryActor Actor => bound ?? StoryActor.Of(actor);

    public void SetActor(Transform transform) => bound = StoryActor.Of(transform);
}
