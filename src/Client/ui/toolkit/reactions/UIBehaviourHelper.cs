using EbonEngine;

namespace Client.Toolkit;

/// <summary>Lets whoever adds it hear what happens to the object, without a class of his own.</summary>
public sealed partial class UIBehaviourHelper : ScriptBehaviour
{
    public Action? onUpdate, onTriggerEnter, onTriggerStay, onStart, onDestroy;

    protected override void OnUpdate() => onUpdate?.Invoke();
    protected override void OnTriggerEnter(GameObject other) => onTriggerEnter?.Invoke();
    protected override void OnTriggerStay(GameObject other) => onTriggerStay?.Invoke();
    protected override void OnStart() => onStart?.Invoke();
    protected override void OnDestroyed() => onDestroy?.Invoke();
}
