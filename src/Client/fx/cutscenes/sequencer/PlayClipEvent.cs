using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Plays an animation of the actor: a clip of a model, or a state of an object's animator.</summary>
sealed partial class PlayClipEvent : TimelineItem
{
    [Stored] public string clip = "";
    /// <summary>Seconds of the cross-fade; 0 changes at once.</summary>
    [Stored] public float fadeTime;

    public override void Fire(StoryStage stage) => stage.PlayClip(TrackActor, clip, fadeTime);
}
