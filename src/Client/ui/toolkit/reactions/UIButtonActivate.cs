using EbonEngine;

namespace Client.Toolkit;

/// <summary>Activates or deactivates another object on click.</summary>
public sealed partial class UIButtonActivate : ScriptBehaviour
{
    [Stored] public GameObject? target;
    [Stored] public bool state = true;

    void OnClick() { if (target != null) target.Active = state; }
}
