using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Asks the script to close a panel.</summary>
sealed partial class ClosePanelEvent : ActorEvent
{
    [Stored] public string? panelName;

    public override void Trigger(GameObject actor)
    {
        if (panelName is not null) actor.Get<CinemaGUIBehavior>()?.onUIClose?.Invoke(panelName);
    }
}
