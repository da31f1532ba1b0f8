using static Client.Update.GameStatePredependency;

namespace Client.Update;

/// <summary>
/// One state of a <see cref="GameStateMachine"/>. For a compose state, the innermost running sub-state answers <see cref="GetActionFlag"/> and
/// <see cref="IsStateReEnter"/>.
/// </summary>
public sealed partial class StateMachineState
{
    readonly GameStateMachine m_parent_machine;
    readonly ushort m_sink_id, m_state_id;
    readonly string m_state_name;
    readonly StateComposeType m_compose_type;
    readonly List<ushort> m_out_state_id_list = [];
    readonly List<string> m_out_state_name_list = [];
    bool m_can_re_enter, isQuitting;
    uint m_action_flag = uint.MaxValue;

    internal StateMachineState(GameStateMachine machine, ushort id, string name, ushort sink, StateComposeType type, ushort parent)
    {
        m_parent_machine = machine;
        m_state_id = id;
        m_state_name = name;
        m_sink_id = sink;
        m_compose_type = type;
        m_parent_state_id = parent;
    }

    /// <summary>A compose state's sub-states, and its current and previous one.</summary>
    internal readonly List<ushort> m_sub_state_id_list = [];
    internal ushort m_cur_run_sub = NULL_STATE_ID, m_previous_sub = NULL_STATE_ID;
    /// <summary>The compose state that a sub-state belongs to.</summary>
    internal readonly ushort m_parent_state_id;

    public ushort GetId() => m_state_id;
    public string GetName() => m_state_name;
    /// <summary>The parallel track of the machine to which it belongs.</summary>
    public ushort GetSinkId() => m_sink_id;
    public StateComposeType GetComposeType() => m_compose_type;

    StateMachineState? RunningSub => m_compose_type == StateComposeType.SCT_COMPOSE ? m_parent_machine.FindState(m_cur_run_sub) : null;

    internal void SelectSub(ushort id)
    {
        m_previous_sub = m_cur_run_sub;
        m_cur_run_sub = id;
    }

    /// <summary>Outer states first.</summary>
    public void Enter()
    {
        for (var state = this; state is not null; state = state.RunningSub) state.RunEnterFunction();
    }

    public void Excute(float elapsedTime)
    {
        for (var state = this; state is not null; state = state.RunningSub) state.RunExcuteFunction(elapsedTime);
    }

    /// <summary>Inner states first. A state that destroys itself in its quit callback is not quit again.</summary>
    public void Exit()
    {
        if (isQuitting) return;
        isQuitting = true;
        try
        {
            RunningSub?.Exit();
            RunExitFunction();
        }
        finally { isQuitting = false; }
    }

    /// <summary>A compose state without a running sub-state may be entered again.</summary>
    public bool IsStateReEnter() => Innermost is { m_compose_type: StateComposeType.SCT_COMPOSE } or { m_can_re_enter: true };
    /// <summary>Always false: there is no operation that locks a state.</summary>
    public bool IsStateLock() => false;
    /// <summary>User-defined flag bits, all set at first.</summary>
    public uint GetActionFlag() => Innermost.m_action_flag;

    StateMachineState Innermost => RunningSub?.Innermost ?? this;

    public void SetStateCanReEnter(bool can) => m_can_re_enter = can;
    public void SetSingleActionFlag(uint flags, bool set) => m_action_flag = set ? m_action_flag | flags : m_action_flag & ~flags;

    /// <summary>Whether the old state lists this one among its successors. True when there is no old state.</summary>
    public bool CanChangeFromState(ushort oldStateId) => m_parent_machine.FindState(oldStateId) is not { } old
        || old.m_sink_id == m_sink_id && (old.m_out_state_id_list.Contains(m_state_id) || old.m_out_state_name_list.Contains(m_state_name));

    public void AddOutStateId(ushort id) => m_out_state_id_list.Add(id);
    public void RemoveOutStateId(ushort id) => m_out_state_id_list.Remove(id);
    public void AddOutStateName(string name) => m_out_state_name_list.Add(name);
    public void RemoveOutStateName(string name) => m_out_state_name_list.Remove(name);

    public void DestroyAllSubStates()
    {
        foreach (ushort sub in m_sub_state_id_list.ToArray()) m_parent_machine.DestroyState(sub);
        m_sub_state_id_list.Clear();
    }
}
