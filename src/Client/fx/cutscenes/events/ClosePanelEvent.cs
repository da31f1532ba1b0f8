using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Asks the script to close a panel.</summary>
sealed partial class ClosePanelEvent : GuiEvent
{
    [Stored] public string? panelName;

    protected override void Send(CinemaGUIBehavior receiver)
    {
        if (panelName is not null) receiver.onUIClose?.Invoke(panelName);
    }
}
