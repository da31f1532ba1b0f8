using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Asks the script to fade a model from one alpha to another.</summary>
sealed partial class ModelFadeOutEvent : ActorEvent
{
    public const string Effect = "FadeOut";

    [Stored] public float mBeginAlpha, mEndAlpha = 1, mDuration = 2;

    public override void Trigger(GameObject actor) =>
        actor.Get<ModelEffectDelegate>()?.ModelEffectTrigger?.Invoke(Effect, actor, [mBeginAlpha, mEndAlpha, mDuration]);
}
