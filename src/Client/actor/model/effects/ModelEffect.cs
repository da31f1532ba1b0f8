using EbonEngine;
using Scripting;

namespace Client.Actor;

/// <summary>
/// A component that changes its model's materials in every frame until it ends. It is either idle (disabled, without a
/// model) or running. A copy of the model's object carries an idle one.
/// </summary>
abstract partial class ModelEffect : ScriptBehaviour
{
    PendingCallback onEnd;

    /// <summary>The materials of the model; null while idle.</summary>
    protected ModelMaterials? Materials { get; private set; }

    /// <summary>If this interrupts a running effect, that effect's callback is never called.</summary>
    protected void Begin(ModelData model, LuaFunction? callBack = null)
    {
        Materials = model.Materials;
        onEnd.Set(callBack);
        Enabled = true;
    }

    /// <summary>One frame. False when the effect is over.</summary>
    protected abstract bool Step(ModelMaterials materials);

    /// <summary>Reverts the changes that must not remain after the effect.</summary>
    protected virtual void Undo(ModelMaterials materials) { }

    /// <summary>Ends the run without its callback.</summary>
    public void Clear()
    {
        var materials = Materials;
        Materials = null;
        onEnd.Drop();
        Enabled = false;
        if (materials is not null) Undo(materials);
    }

    protected override void OnUpdate()
    {
        if (Materials is { } materials && Step(materials)) return;
        var callback = onEnd.Take();
        Clear();
        callback.Run();
    }

    protected override void OnDestroyed() => Clear();
}
