namespace Client.Cutscenes;

/// <summary>The colour comes and hides the scene.</summary>
sealed partial class FadeInEvent : ScreenFadeEvent
{
    public const string Effect = "BlackFadeIn";

    protected override void Send(CinemaGUIBehavior receiver) => SendFade(receiver, Effect);
}
