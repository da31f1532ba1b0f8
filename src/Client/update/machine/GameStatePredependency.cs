namespace Client.Update;

/// <summary>Limits and null ids of the state machine.</summary>
public static class GameStatePredependency
{
    public const ushort NULL_STATE_ID = 65535, NULL_STATE_SINK_ID = 65535;
    public const int MAX_STATE_SINK_NUM = 16, MAX_STATE_NUM = 64;
}

/// <summary>A compose state owns sub-states, one of which may run inside it.</summary>
public enum StateComposeType { SCT_NORMAL, SCT_SUB, SCT_COMPOSE }

/// <summary>A state's callbacks: three Lua functions, a Lua table with functions, or a native listener.</summary>
public enum StateCallbackType { CALLT_NONE, CALLT_MULIT_FUNC_OBJ, CALLT_FUNC_IN_TABLE, CALLT_C_LISTNER }

/// <summary>Listens to a state's entry, update and exit. The state does not own it.</summary>
public abstract class IGameStateListner
{
    public virtual void OnStateEnter(StateMachineState state) { }
    public virtual void OnStateQuit(StateMachineState state) { }
    /// <param name="elapseTime">Seconds since the last call.</param>
    public virtual void OnStateUpdate(StateMachineState state, float elapseTime) { }
    /// <summary>The state has dropped this listener.</summary>
    public virtual void Free() { }
}
