using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Hands the script a named event of a model, with a game-defined text.</summary>
sealed partial class ModelCommonEffect : ActorEvent
{
    public const string Effect = "Common";

    [Stored] public string name = "", paramStr = "";

    public override void Trigger(GameObject actor) =>
        actor.Get<ModelEffectDelegate>()?.ModelEffectTrigger?.Invoke(Effect, actor, [name, paramStr]);
}
