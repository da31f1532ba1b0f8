using static Client.Update.GameStatePredependency;

namespace Client.Update;

// Transitions. A "sink" is one of the machine's parallel tracks.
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

    /// <summary>Only to a state that the current one lists among its successors. It becomes current only after it has been entered.</summary>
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
            parent.SelectSub(id);
            target = parent;
        }
        else if (!target.CanChangeFromState(sink.cur_state_id)) return false;

        current?.Exit();
        target.Enter();
        sink.MoveTo(target.GetId());
        return true;
    }

    public bool ChangeStateForce(string name) => ChangeStateForce(GetStateIdFromName(name));

    /// <summary>
    /// Ignores the successor lists. A plain or compose state becomes current before it is entered, so that its callback may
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
            sink.MoveTo(id);
            target.Enter();
            return true;
        }
        var parent = FindState(target.m_parent_state_id)!;
        if (parent == current)
        {
            ChangeSub(parent, target);
            return true;
        }
        parent.SelectSub(id);
        current?.Exit();
        parent.Enter();
        sink.MoveTo(parent.GetId());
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

    /// <summary>Once per frame: updates the current state of each sink, in id order.</summary>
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
