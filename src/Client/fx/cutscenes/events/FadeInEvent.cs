namespace Client.Cutscenes;

/// <summary>Fades a colour in, which hides the scene.</summary>
sealed partial class FadeInEvent : ScreenFadeEvent
{
    public const string Effect = "BlackFadeIn";

    protected override void Send(CinemaGUIBehavior receiver) => SendFade(receiver, Effect);
}
