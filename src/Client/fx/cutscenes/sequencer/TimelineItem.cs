using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Something that happens at one time of the <see cref="Cutscene"/> above it.</summary>
abstract partial class TimelineItem : Component
{
    /// <summary>Seconds since the cutscene began.</summary>
    [Stored] public float fireTime;

    /// <summary>The actor of the track that the item lies in; absent when there is no track.</summary>
    protected StoryActor TrackActor => GameObject.GetInParents<ActorTrackGroup>()?.Actor ?? default;

    public abstract void Fire(StoryStage stage);
}
