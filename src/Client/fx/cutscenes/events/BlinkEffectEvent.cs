/*
 * Forwards its values to the subscribers of the actor's ModelEffectDelegate; without any, nothing
 * happens.
 */
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Asks the script to blink a model.</summary>
sealed partial class BlinkEffectEvent : ActorEvent
{
    public const string Effect = "Blink";

    [Stored] public float toIntensity = 6, duration = 1;

    /// <summary>
    /// The values are positional: duration goes before toIntensity, unlike the field order.
    /// </summary>
    public override void Trigger(GameObject actor) =>
        actor.Get<ModelEffectDelegate>()?.ModelEffectTrigger?.Invoke(Effect, actor, [duration, toIntensity]);
}
