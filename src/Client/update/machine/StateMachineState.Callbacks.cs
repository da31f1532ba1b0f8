/*
 * Stores a state's callbacks in one of three forms and runs them when the state is entered,
 * updated or quit. Each setter first calls ClearCallbackInfo, so at most one form is set at a
 * time, and m_callback_type tells the Run methods which fields to use. Enter, Excute and Exit call
 * those Run methods for the state and its running sub-states.
 */
using Scripting;

namespace Client.Update;

// The state's callbacks.
public partial class StateMachineState
{
    StateCallbackType m_callback_type;
    IGameStateListner? m_listner;
    LuaTable? m_callback_table;
    LuaFunction? m_enter_func, m_excute_func, m_exit_func;

    public void SetCallbackAsCListner(IGameStateListner listener)
    {
        // Must come before the assignments: run after them, it would free the new listener and
        // reset the type.
        ClearCallbackInfo();
        m_callback_type = StateCallbackType.CALLT_C_LISTNER;
        m_listner = listener;
    }

    /// <summary>Functions that get the state's name, the second one also the seconds that have passed.</summary>
    public void SetCallbackAsMultiFuctions(LuaFunction? enterFunc, LuaFunction? excuteFunc, LuaFunction? exitFunc)
    {
        ClearCallbackInfo();
        m_callback_type = StateCallbackType.CALLT_MULIT_FUNC_OBJ;
        m_enter_func = enterFunc;
        m_excute_func = excuteFunc;
        m_exit_func = exitFunc;
    }

    /// <summary>A table with the functions "StateEnter", "StateUpdate" and "StateQuit"; each may be missing.</summary>
    public void SetCallbackAsTable(LuaTable table)
    {
        ClearCallbackInfo();
        m_callback_type = StateCallbackType.CALLT_FUNC_IN_TABLE;
        m_callback_table = table;
    }

    /// <summary>
    /// Disposes the Lua handles, which belong to the state once set, but only notifies the listener
    /// through Free. The fields become null, so a second call finds nothing to release.
    /// </summary>
    public void ClearCallbackInfo()
    {
        m_enter_func?.Dispose();
        m_excute_func?.Dispose();
        m_exit_func?.Dispose();
        m_callback_table?.Dispose();
        m_listner?.Free();
        m_enter_func = null;
        m_excute_func = null;
        m_exit_func = null;
        m_callback_table = null;
        m_listner = null;
        m_callback_type = StateCallbackType.CALLT_NONE;
    }

    public void RunEnterFunction()
    {
        // CALLT_NONE falls through to the last branch, where CallEntry does nothing because the
        // table is null.
        if (m_callback_type == StateCallbackType.CALLT_C_LISTNER) m_listner!.OnStateEnter(this);
        else if (m_callback_type == StateCallbackType.CALLT_MULIT_FUNC_OBJ) m_enter_func?.Call(m_state_name);
        else CallEntry("StateEnter", static (function, state, _) => function.Call(state));
    }

    public void RunExcuteFunction(float elapseTime)
    {
        if (m_callback_type == StateCallbackType.CALLT_C_LISTNER) m_listner!.OnStateUpdate(this, elapseTime);
        else if (m_callback_type == StateCallbackType.CALLT_MULIT_FUNC_OBJ) m_excute_func?.Call(m_state_name, elapseTime);
        else CallEntry("StateUpdate", static (function, state, time) => function.Call(state, time), elapseTime);
    }

    public void RunExitFunction()
    {
        if (m_callback_type == StateCallbackType.CALLT_C_LISTNER) m_listner!.OnStateQuit(this);
        else if (m_callback_type == StateCallbackType.CALLT_MULIT_FUNC_OBJ) m_exit_func?.Call(m_state_name);
        else CallEntry("StateQuit", static (function, state, _) => function.Call(state));
    }

    /// <summary>
    /// Looks the function up by name on each call, so one replaced in the table later takes effect.
    /// The handle is disposed after the call, and a missing table or name skips the call.
    /// </summary>
    void CallEntry(string name, Action<LuaFunction, string, float> call, float elapseTime = 0)
    {
        using var function = m_callback_table?.Get<LuaFunction>(name);
        if (function is not null) call(function, m_state_name, elapseTime);
    }
}
