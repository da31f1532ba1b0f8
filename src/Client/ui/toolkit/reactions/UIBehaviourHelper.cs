using EbonEngine;

namespace Client.Toolkit;

/// <summary>Exposes an object's lifecycle and trigger callbacks as delegates, so that no component class is needed.</summary>
public sealed partial class UIBehaviourHelper : ScriptBehaviour
{
    public Action? onUpdate, onTriggerEnter, onTriggerStay, onStart, onDestroy;

    protected override void OnUpdate() => onUpdate?.Invoke();
    protected override void OnTriggerEnter(GameObject other) => onTriggerEnter?.Invoke();
    protected override void OnTriggerStay(GameObject other) => onTriggerStay?.Invoke();
    protected override void OnStart() => onStart?.Invoke();
    protected override void OnDestroyed() => onDestroy?.Invoke();
}
