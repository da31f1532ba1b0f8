using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Hands the script a named event with a game-defined text, such as a line of dialogue.</summary>
sealed partial class CinemaCommonEvent : GuiEvent
{
    [Stored] public string? eventName, paramsStr;

    protected override void Send(CinemaGUIBehavior receiver) => receiver.onCommonEvent?.Invoke(eventName, paramsStr);
}
