using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Asks the script for a named screen effect.</summary>
sealed partial class UIEffectEvent : ActorEvent
{
    public const string Effect = "ScreenEffect";

    [Stored] public float duration = 1;
    [Stored] public string? effectName;

    public override void Trigger(GameObject actor) => actor.Get<CinemaGUIBehavior>()?.onUIEffect?.Invoke(Effect, [effectName, duration]);
}
