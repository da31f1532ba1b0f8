/*
 * Sends its values through the base class, which needs a Camera and an ImageEffectDelegate on the
 * actor.
 */
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Starts a radial blur, which ends by itself.</summary>
sealed partial class MotionScreenBlurEvent : ImageEffectEvent
{
    public const string Effect = "MotionBlur";

    [Stored] public int downSampleCount = 4;
    [Stored] public float SampleDist = 0.26f, SampleStrength = 2.95f, lastTime = 1, delayTime = 0.2f;

    /// <summary>
    /// Same order as the parameters of CinemaMotionBlur.init.
    /// </summary>
    public override void Trigger(GameObject actor) => Send(actor, Effect, [downSampleCount, SampleDist, SampleStrength, lastTime, delayTime]);
}
