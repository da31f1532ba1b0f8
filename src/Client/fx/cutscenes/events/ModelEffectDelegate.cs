using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Receives the effect events of a model: the effect, the model's object and the values.</summary>
sealed partial class ModelEffectDelegate : Component
{
    public Action<string, GameObject, object?[]>? ModelEffectTrigger;

    public void SetDelegate(Action<string, GameObject, object?[]> del) => ModelEffectTrigger += del;
}
