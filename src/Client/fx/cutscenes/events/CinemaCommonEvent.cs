using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Hands the script a named event with a text of the game's own, such as a line of dialogue.</summary>
sealed partial class CinemaCommonEvent : ActorEvent
{
    [Stored] public string? eventName, paramsStr;

    public override void Trigger(GameObject actor) => actor.Get<CinemaGUIBehavior>()?.onCommonEvent?.Invoke(eventName, paramsStr);
}
