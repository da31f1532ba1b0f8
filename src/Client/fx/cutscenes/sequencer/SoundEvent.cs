/*
 * Works through the stage, so that a started sound pauses with the story and stops at its end.
 */
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Starts or stops the actor's audio source.</summary>
sealed partial class SoundEvent : TimelineItem
{
    [Stored] public bool play = true;

    public override void Fire(StoryStage stage)
    {
        // An actor that is gone or has no AudioSource is skipped.
        if (TrackActor.Transform?.Get<AudioSource>() is not { } source) return;
        if (play) stage.PlaySound(source);
        else stage.StopSound(source);
    }
}
