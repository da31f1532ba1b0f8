using Client.Actor;
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>
/// An object that a timeline acts on. A model's object is valid only while that model owns it: afterwards it may be in the pool, or
/// belong to another model.
/// </summary>
readonly record struct StoryActor
{
    readonly Transform? transform;
    readonly int? modelId;

    StoryActor(Transform transform)
    {
        this.transform = transform;
        var model = ModelDataManager.Instance.GetModelDataByObject(transform.GameObject);
        if (model?.GetTransform() == transform) modelId = model!.GetId();
    }

    public static StoryActor Of(Transform? transform) => transform == null ? default : new(transform);

    /// <summary>Null when the actor is gone.</summary>
    public Transform? Transform => modelId is null || Model is not null ? transform.OrNull() : null;

    /// <summary>Null also for an object that never was a model's.</summary>
    public ModelData? Model =>
        modelId is { } id && ModelDataManager.Instance.GetModelData(id) is { } model && transform != null && model.GetTransform() == transform ? model : null;
}
