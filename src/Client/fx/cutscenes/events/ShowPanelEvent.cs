using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Asks the script to open a panel.</summary>
sealed partial class ShowPanelEvent : GuiEvent
{
    [Stored] public string? panelName;

    protected override void Send(CinemaGUIBehavior receiver)
    {
        if (panelName is not null) receiver.onUIOpen?.Invoke(panelName);
    }
}
