using EbonEngine;

namespace Client.Cutscenes;

/// <summary>The colour comes and hides the scene.</summary>
sealed partial class FadeInEvent : ScreenFadeEvent
{
    public const string Effect = "BlackFadeIn";

    public override void Trigger(GameObject actor) => Send(actor, Effect);
}
