using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Asks the script to open a panel.</summary>
sealed partial class ShowPanelEvent : ActorEvent
{
    [Stored] public string? panelName;

    public override void Trigger(GameObject actor)
    {
        if (panelName is not null) actor.Get<CinemaGUIBehavior>()?.onUIOpen?.Invoke(panelName);
    }
}
