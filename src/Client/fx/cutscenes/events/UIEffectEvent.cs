using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Asks the script for a named screen effect.</summary>
sealed partial class UIEffectEvent : GuiEvent
{
    public const string Effect = "ScreenEffect";

    [Stored] public float duration = 1;
    [Stored] public string? effectName;

    protected override void Send(CinemaGUIBehavior receiver) => receiver.onUIEffect?.Invoke(Effect, [effectName, duration]);
}
