/*
 * Holds the states and sinks, hands out their ids and finds them by id or name; the other part of
 * the class performs the transitions. An id is the index into its array, and the name maps only
 * lead to ids. Sinks must be created before their states, and a compose state before its
 * sub-states. A sink records only the plain or compose state that runs in it, while a compose
 * state itself records which of its sub-states is running.
 */
using static Client.Update.GameStatePredependency;

namespace Client.Update;

/// <summary>
/// A state machine with parallel tracks ("sinks"), each in one state at a time. A state may start the next one in its update callback and,
/// if it was forced, already in its enter callback. Invalid names and ids are not logged: they return null, false or the null id.
/// </summary>
public sealed partial class GameStateMachine
{
    /// <summary>One track of the machine.</summary>
    public sealed class GameStateSink(ushort id, string sink_name)
    {
        public ushort Id => id;
        public string Name => sink_name;
        /// <summary>
        /// Null until the first transition. While a sub-state runs, this is the id of its parent.
        /// </summary>
        public ushort cur_state_id { get; internal set; } = NULL_STATE_ID;
        public ushort previous_state_id { get; internal set; } = NULL_STATE_ID;

        internal void MoveTo(ushort stateId)
        {
            previous_state_id = cur_state_id;
            cur_state_id = stateId;
        }
    }

    readonly StateMachineState?[] m_state_array = new StateMachineState?[MAX_STATE_NUM];
    readonly Dictionary<string, ushort> m_name_2_id = [];
    readonly GameStateSink?[] m_state_sink_array = new GameStateSink?[MAX_STATE_SINK_NUM];
    readonly Dictionary<string, ushort> m_sink_name_to_id = [];
    /// <summary>The head is taken next; an id that becomes free goes to the end.</summary>
    readonly List<ushort> m_free_state_id_list = [.. Enumerable.Range(0, MAX_STATE_NUM).Select(static id => (ushort)id)];
    readonly List<ushort> m_free_sink_id_list = [.. Enumerable.Range(0, MAX_STATE_SINK_NUM).Select(static id => (ushort)id)];

    public bool CreateSink(ushort id) => CreateSinkImpl(id, GetDefaultSinkNameFromId(id));
    /// <summary>
    /// Only reads the head of the free list; CreateSinkImpl takes it out.
    /// </summary>
    public bool CreateSink(string name) => m_free_sink_id_list.Count > 0 && CreateSinkImpl(m_free_sink_id_list[0], name);

    bool CreateSinkImpl(ushort id, string name)
    {
        if (id >= MAX_STATE_SINK_NUM) return false;
        m_state_sink_array[id] = new(id, name);
        m_sink_name_to_id[name] = id;
        m_free_sink_id_list.Remove(id);
        return true;
    }

    public StateMachineState? CreateNormalState(ushort stateId, ushort sinkId) => Create(stateId, sinkId, StateComposeType.SCT_NORMAL);
    public StateMachineState? CreateNormalState(string stateName, string sinkName) => Create(stateName, sinkName, StateComposeType.SCT_NORMAL);
    public StateMachineState? CreateComposeState(ushort stateId, ushort sinkId) => Create(stateId, sinkId, StateComposeType.SCT_COMPOSE);
    public StateMachineState? CreateComposeState(string stateName, string sinkName) => Create(stateName, sinkName, StateComposeType.SCT_COMPOSE);
    public StateMachineState? CreateSubState(ushort stateId, ushort sinkId, ushort parentId) => Create(stateId, sinkId, StateComposeType.SCT_SUB, parentId);
    public StateMachineState? CreateSubState(string stateName, string sinkName, string parentName) =>
        Create(stateName, sinkName, StateComposeType.SCT_SUB, GetStateIdFromName(parentName));

    /// <summary>
    /// A state created by id gets a generated name, such as _def_state_3 for id 3, and can be found
    /// by it.
    /// </summary>
    StateMachineState? Create(ushort id, ushort sink, StateComposeType type, ushort parent = NULL_STATE_ID) =>
        CreateStateImpl(id, GetDefaultStateNameFromId(id), sink, type, parent);

    /// <summary>
    /// An unknown sink name becomes the null id, for which CreateStateImpl finds no sink and
    /// returns null.
    /// </summary>
    StateMachineState? Create(string name, string sink, StateComposeType type, ushort parent = NULL_STATE_ID) =>
        m_free_state_id_list.Count > 0 ? CreateStateImpl(m_free_state_id_list[0], name, GetSinkIdFromName(sink), type, parent) : null;

    /// <summary>
    /// The checks come before the first change, so a refused creation leaves the lists, the map and
    /// the parent untouched. An id in use is refused.
    /// </summary>
    StateMachineState? CreateStateImpl(ushort stateId, string name, ushort sinkId, StateComposeType type, ushort parentId)
    {
        if (stateId >= MAX_STATE_NUM || FindSink(sinkId) is null || FindState(stateId) is not null) return null;
        if (type == StateComposeType.SCT_SUB)
        {
            // The parent must be a compose state in the same sink, so sub-states cannot be nested.
            // The transitions rely on this when they look up a parent without a null check.
            if (FindState(parentId) is not { } parent || parent.GetComposeType() != StateComposeType.SCT_COMPOSE || parent.GetSinkId() != sinkId) return null;
            parent.m_sub_state_id_list.Add(stateId);
        }
        // Removes by value, because a caller that chose the id itself may take one from the middle
        // of the list.
        m_free_state_id_list.Remove(stateId);
        // A repeated name now leads to the newer state; the older one can still be reached by its
        // id.
        m_name_2_id[name] = stateId;
        return m_state_array[stateId] = new(this, stateId, name, sinkId, type, parentId);
    }

    public void DestroyState(string name) => DestroyState(GetStateIdFromName(name));

    public void DestroyState(ushort id)
    {
        if (FindState(id) is not { } state) return;
        var sink = m_state_sink_array[state.GetSinkId()]!;
        // Determined before the links are cut, because IsInState needs the sink's and the parent's
        // current ids.
        bool runs = IsInState(id);
        if (runs) state.Exit();
        // Comparing the object, not just the id, also notices a new state that has taken the freed
        // id. Going on would free the id a second time.
        if (FindState(id) != state) return; // its quit callback has destroyed it
        if (state.GetComposeType() == StateComposeType.SCT_SUB)
        {
            var parent = FindState(state.m_parent_state_id)!;
            parent.m_sub_state_id_list.Remove(id);
            // The parent stays current in its sink, now without a running sub-state.
            if (runs) parent.m_cur_run_sub = parent.m_previous_sub = NULL_STATE_ID;
        }
        else
        {
            if (runs) sink.cur_state_id = sink.previous_state_id = NULL_STATE_ID;
            // Must come before the slot is cleared, since destroying a sub-state looks up its
            // parent by id.
            state.DestroyAllSubStates();
        }
        m_state_array[id] = null;
        // If states 3 and 5 share a name, the map holds 5. Destroying 3 then leaves the name in
        // place for 5.
        if (m_name_2_id.GetValueOrDefault(state.GetName(), NULL_STATE_ID) == id) m_name_2_id.Remove(state.GetName());
        m_free_state_id_list.Add(id);
    }

    /// <summary>
    /// The range check lets callers pass an id that was never valid and get null instead of an
    /// exception.
    /// </summary>
    public StateMachineState? FindState(ushort id) => id < MAX_STATE_NUM ? m_state_array[id] : null;
    public StateMachineState? FindState(string name) => FindState(GetStateIdFromName(name));
    public GameStateSink? FindSink(ushort id) => id < MAX_STATE_SINK_NUM ? m_state_sink_array[id] : null;
    public GameStateSink? FindSink(string name) => FindSink(GetSinkIdFromName(name));

    public ushort GetStateIdFromName(string name) => m_name_2_id.GetValueOrDefault(name, NULL_STATE_ID);
    public ushort GetSinkIdFromName(string name) => m_sink_name_to_id.GetValueOrDefault(name, NULL_STATE_SINK_ID);
    public string? GetStateNameFromId(ushort id) => FindState(id)?.GetName();
    public string? GetSinkNameFromId(ushort id) => FindSink(id)?.Name;
    public string GetDefaultStateNameFromId(ushort id) => $"_def_state_{id:D}";
    public string GetDefaultSinkNameFromId(ushort id) => $"_def_sink_{id:D}";

    /// <summary>
    /// For a running sub-state this returns the compose parent; ask IsInState about the sub-state
    /// itself.
    /// </summary>
    public ushort GetSinkRunState(ushort sinkId) => FindSink(sinkId)?.cur_state_id ?? NULL_STATE_ID;
    public string? GetSinkRunState(string sinkName) => GetStateNameFromId(GetSinkRunState(GetSinkIdFromName(sinkName)));
}
