using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Covers the screen with a colour for <see cref="delayTime"/> seconds, then fades it for <see cref="duration"/>.</summary>
abstract partial class ScreenFadeEvent : GuiEvent
{
    [Stored] public float delayTime, duration = 1;
    [Stored] public Color color = new(0, 0, 0, 1);

    protected void SendFade(CinemaGUIBehavior receiver, string effect) => receiver.onUIEffect?.Invoke(effect, [delayTime, duration, color]);
}
