/*
 * Clears the view's IsProcessEnd on entry, then polls the view and moves on to the first-start
 * check once it is completely shown.
 */
namespace Client.Update;

/// <summary>Waits until the player sees the loading view.</summary>
public sealed class ShowLoadingPanelState : UpdateState
{
    public override string StateName => "ShowLoadingPanel";

    public override void OnStateEnter(StateMachineState state)
    {
        base.OnStateEnter(state);
        View.IsProcessEnd = false;
    }

    public override void OnStateUpdate(StateMachineState state, float elapseTime)
    {
        if (View.IsShowComplete) Flow.ToFirstTimeGame();
    }
}
