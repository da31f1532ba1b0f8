using static Client.Update.GameStatePredependency;

namespace Client.Update;

// From one state to the next
public partial class GameStateMachine
{
    public bool IsInState(string name) => IsInState(GetStateIdFromName(name));

    /// <summary>A sub-state runs while its parent does.</summary>
    public bool IsInState(ushort id)
    {
        if (FindState(id) is not { } state) return false;
        ushort current = m_state_sink_array[state.GetSinkId()]!.cur_state_id;
        return state.GetComposeType() == StateComposeType.SCT_SUB
            ? current == state.m_parent_state_id && FindState(current)?.m_cur_run_sub == id : current == id;
    }

    public bool ChangeState(string name, bool ignoreStateLock) => ChangeState(GetStateIdFromName(name), ignoreStateLock);

    /// <summary>Only to a state that the present one lists among its successors.</summary>
    public bool ChangeState(ushort id, bool ignoreStateLock)
    {
        if (FindState(id) is not { } target) return false;
        if (IsInState(id)) return EnterAgain(target);
        var sink = m_state_sink_array[target.GetSinkId()]!;
        var current = FindState(sink.cur_state_id);
        if (current?.IsStateLock() == true && !ignoreStateLock) return false;

        if (target.GetComposeType() == StateComposeType.SCT_SUB)
        {
            var parent = FindState(target.m_parent_state_id)!;
            if (parent == current)
            {
                if (!target.CanChangeFromState(parent.m_cur_run_sub)) return false;
                ChangeSub(parent, target);
                return true;
            }
            if (!parent.CanChangeFromState(sink.cur_state_id)) return false;
            (parent.m_previous_sub, parent.m_cur_run_sub) = (parent.m_cur_run_sub, id);
            target = parent;
        }
        else if (!target.CanChangeFromState(sink.cur_state_id)) return false;

        current?.Exit();
        target.Enter();
        (sink.previous_state_id, sink.cur_state_id) = (sink.cur_state_id, target.GetId());
        return true;
    }

    public bool ChangeStateForce(string name) => ChangeStateForce(GetStateIdFromName(name));

    /// <summary>
    /// Whatever the successors. The sink names a plain or compose state before it is entered, so that its callback may
    /// force the next one.
    /// </summary>
    public bool ChangeStateForce(ushort id)
    {
        if (FindState(id) is not { } target) return false;
        if (IsInState(id)) return EnterAgain(target);
        var sink = m_state_sink_array[target.GetSinkId()]!;
        var current = FindState(sink.cur_state_id);
        if (target.GetComposeType() != StateComposeType.SCT_SUB)
        {
            current?.Exit();
            (sink.previous_state_id, sink.cur_state_id) = (sink.cur_state_id, id);
            target.Enter();
            return true;
        }
        var parent = FindState(target.m_parent_state_id)!;
        if (parent == current)
        {
            ChangeSub(parent, target);
            return true;
        }
        (parent.m_previous_sub, parent.m_cur_run_sub) = (parent.m_cur_run_sub, id);
        current?.Exit();
        parent.Enter();
        (sink.previous_state_id, sink.cur_state_id) = (sink.cur_state_id, parent.GetId());
        return true;
    }

    static bool EnterAgain(StateMachineState state)
    {
        if (!state.IsStateReEnter()) return false;
        state.Exit();
        state.Enter();
        return true;
    }

    void ChangeSub(StateMachineState parent, StateMachineState target)
    {
        FindState(parent.m_cur_run_sub)?.Exit();
        parent.m_previous_sub = parent.m_cur_run_sub;
        target.Enter();
        parent.m_cur_run_sub = target.GetId();
    }

    /// <summary>Once per frame: the present state of each sink, by their numbers.</summary>
    public void Update(float elapseTime)
    {
        foreach (var sink in m_state_sink_array)
            if (sink is not null) FindState(sink.cur_state_id)?.Excute(elapseTime);
    }

    public void SinkToNullState(string sinkName) => SinkToNullState(GetSinkIdFromName(sinkName));

    public void SinkToNullState(ushort sinkId)
    {
        if (FindSink(sinkId) is not { } sink) return;
        sink.previous_state_id = sink.cur_state_id;
        FindState(sink.cur_state_id)?.Exit();
        sink.cur_state_id = NULL_STATE_ID;
    }
}
