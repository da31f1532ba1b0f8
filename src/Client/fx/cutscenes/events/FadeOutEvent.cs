namespace Client.Cutscenes;

/// <summary>Fades a colour out, which reveals the scene.</summary>
sealed partial class FadeOutEvent : ScreenFadeEvent
{
    public const string Effect = "BlackFadeOut";

    protected override void Send(CinemaGUIBehavior receiver) => SendFade(receiver, Effect);
}
