using EbonEngine;

namespace Client.Toolkit;

/// <summary>A click shows or hides another object.</summary>
public sealed partial class UIButtonActivate : ScriptBehaviour
{
    [Stored] public GameObject? target;
    [Stored] public bool state = true;

    void OnClick() { if (target != null) target.Active = state; }
}
