/*
 * Sends seven values to the subscribers of the actor's ModelEffectDelegate; without any, nothing
 * happens.
 */
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Asks the script to dissolve a model.</summary>
sealed partial class ModelDissolveEvent : ActorEvent
{
    public const string Effect = "Dissolve";

    [Stored] public int dissolveMap = 3;
    [Stored] public Color dissolveColorA = new(1, 1, 0, 1), dissolveColorB = new(1, 0, 0.1333f, 1);
    [Stored] public float dissolveTime = 1, colorFactorA = 0.04f, flyThreshold = 0.3f, flyFactor = 3;

    /// <summary>
    /// The array is untyped, so order and types are the contract with the receiver: dissolveTime
    /// goes first and the int dissolveMap second, unlike the field order.
    /// </summary>
    public override void Trigger(GameObject actor) =>
        actor.Get<ModelEffectDelegate>()?.ModelEffectTrigger?.Invoke(Effect, actor,
            [dissolveTime, dissolveMap, dissolveColorA, dissolveColorB, colorFactorA, flyThreshold, flyFactor]);
}
