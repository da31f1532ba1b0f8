using EbonEngine;

namespace Client.Cutscenes;

/// <summary>The colour goes and reveals the scene.</summary>
sealed partial class FadeOutEvent : ScreenFadeEvent
{
    public const string Effect = "BlackFadeOut";

    public override void Trigger(GameObject actor) => Send(actor, Effect);
}
