using System.Runtime.CompilerServices;
using EbonEngine;

namespace Scripting;

/// <summary>
/// The native objects that Lua references, in numbered slots. A userdata stores its slot number, and an object maps to the same
/// userdata for as long as Lua holds it. Slots 0 and 1 stay empty: the statistics for scripts count them as reserved.
/// </summary>
public sealed unsafe class ObjectTable
{
    const int Reserved = 2;
    /// <summary>Tells our userdata from those of other libraries.</summary>
    const long Mark = 0x3D1C_7A90_52EE_B644;

    struct Userdata { public long Mark, Slot; }
    /// <summary>Alive counts the slot's userdata whose collection has not been reported yet; rarely more than one.</summary>
    struct Slot { public object? Object; public int Alive; public bool Destroyed; }

    internal static ObjectTable Active = null!;

    readonly Dictionary<object, int> slotOf = new(ReferenceEqualityComparer.Instance);
    readonly Stack<int> free = new();
    /// <summary>Lua tables: the notes of its finalisers, and a weak cache of each slot's userdata.</summary>
    readonly LuaFrame.Constant notes, userdata;
    Dictionary<int, (string, string?)> records = [];
    Func<string?>? trace;
    Slot[] slots = new Slot[1024];
    int count = Reserved, swept;

    internal ObjectTable(LuaFrame.Constant notes, LuaFrame.Constant userdata)
    {
        this.notes = notes;
        this.userdata = userdata;
        Active = this;
    }

    /// <summary>The number of allocated slots, including reserved and free ones.</summary>
    public int SlotCount => count;
    /// <summary>The reserved slots and the free ones.</summary>
    public int IdleCount => Reserved + free.Count;
    /// <summary>Slots in use, whether their object still exists or not.</summary>
    public int UsedCount => SlotCount - IdleCount;
    /// <summary>Slots that Lua still holds although their object was released or destroyed.</summary>
    public int MissingCount
    {
        get
        {
            int present = 0;
            for (int slot = Reserved; slot < count; slot++)
                if (EngineObject.Exists(slots[slot].Object)) present++;
            return UsedCount - present;
        }
    }
    /// <summary>Entries of the map from objects to slots.</summary>
    public int MappedCount => slotOf.Count;
    /// <summary>The object in a slot; null if the slot is free or released, or has been swept after its object was destroyed.</summary>
    public object? this[int slot] => slots[slot].Object;
    /// <summary>Whether a script still holds an engine object that was destroyed.</summary>
    public bool IsDestroyed(int slot) => slots[slot].Destroyed || slots[slot].Object is EngineObject held && held == null;

    /// <summary>Starts recording the name and a traceback of every object pushed to Lua, until its slot is freed. This is slow.</summary>
    public void StartRecording(Func<string?> trace)
    {
        records = [];
        this.trace = trace;
    }
    public bool Recording => trace != null;
    /// <summary>The record for a slot; null if its object was pushed before recording started.</summary>
    public (string Name, string? Trace)? RecordOf(int slot) => records.TryGetValue(slot, out var record) ? record : null;

    internal void Push(nint L, object value)
    {
        bool shared = value is not ValueType;
        if (shared && slotOf.TryGetValue(value, out int slot))
        {
            userdata.Push(L);
            LuaNative.RawGet(L, -1, slot);
            LuaNative.Remove(L, -2);
            if (LuaNative.TypeAt(L, -1) == LuaType.Userdata) return;
            // Lua has collected the userdata but not reported it yet, so the slot gets a second one.
            LuaNative.Pop(L);
        }
        else
        {
            slot = free.Count > 0 ? free.Pop() : count++;
            if (slot == slots.Length) Array.Resize(ref slots, count * 2);
            slots[slot] = new Slot { Object = value };
            if (shared) slotOf.Add(value, slot);
            if (trace != null) records[slot] = (value.ToString() ?? "", trace());
        }
        slots[slot].Alive++;
        var made = (Userdata*)LuaNative.lua_newuserdata(L, (nuint)sizeof(Userdata));
        *made = new Userdata { Mark = Mark, Slot = slot };
        LuaNative.PushReference(L, LuaState.Current.Types.MetatableOf(value.GetType()));
        LuaNative.SetMetatable(L, -2);
        userdata.Push(L);
        LuaNative.PushValue(L, -2);
        LuaNative.RawSet(L, -2, slot);
        LuaNative.Pop(L);
    }

    /// <summary>The object behind a userdata; null if there is none.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static object? Read(nint L, int position)
    {
        var found = (Userdata*)LuaFrame.Userdata(L, position, sizeof(Userdata));
        return found == null || found->Mark != Mark ? null : Active.slots[found->Slot].Object;
    }

    /// <summary>As <see cref="Read"/>, but null also for a destroyed engine object.</summary>
    internal static object? ReadExisting(nint L, int position) => Read(L, position) is { } found && EngineObject.Exists(found) ? found : null;

    /// <summary>Whether the script holds a destroyed or released object there. As an argument it is null, before and after the sweep.</summary>
    internal static bool IsMissing(nint L, int position)
    {
        var found = (Userdata*)LuaFrame.Userdata(L, position, sizeof(Userdata));
        return found != null && found->Mark == Mark && !EngineObject.Exists(Active.slots[found->Slot].Object);
    }

    /// <summary>Detaches the object from Lua. Its slot stays in use until the userdata is collected.</summary>
    public void Release(object value)
    {
        if (!slotOf.Remove(value, out int slot)) return;
        slots[slot].Object = null;
        records.Remove(slot);
    }

    /// <summary>Updates the metatables of objects that were pushed before their class was registered.</summary>
    internal void Retype(nint L, Type type)
    {
        for (int slot = Reserved; slot < count; slot++)
        {
            if (slots[slot].Object is not { } value || !type.IsInstanceOfType(value)) continue;
            userdata.Push(L);
            LuaNative.RawGet(L, -1, slot);
            if (LuaNative.TypeAt(L, -1) == LuaType.Userdata)
            {
                LuaNative.PushReference(L, LuaState.Current.Types.MetatableOf(value.GetType()));
                LuaNative.SetMetatable(L, -2);
            }
            LuaNative.Pop(L, 2);
        }
    }

    /// <summary>Processes the notes queued by Lua's finalisers: frees slots and reports errors.</summary>
    internal void ReadNotes(LuaState state)
    {
        nint L = state.L;
        notes.Push(L);
        int table = LuaNative.GetTop(L);
        LuaNative.RawGet(L, table, 1);
        int count = (int)LuaNative.ToNumber(L, -1);
        List<string>? errors = null;
        for (int i = 0; i < count; i++)
        {
            LuaNative.RawGet(L, table, i + 2);
            if (LuaNative.TypeAt(L, -1) == LuaType.Number) Drop((int)LuaNative.ToNumber(L, -1));
            else (errors ??= []).Add(LuaStack.GetText(L, -1)!);
            LuaNative.SetTop(L, table);
        }
        if (count > 0)
        {
            LuaNative.PushInteger(L, 0);
            LuaNative.RawSet(L, table, 1);
        }
        LuaNative.SetTop(L, table - 1);
        // Report last: reporting may run Lua, which may queue more notes.
        errors?.ForEach(state.Report);
    }

    /// <summary>
    /// Incrementally sweeps the slots and releases destroyed engine objects. This breaks the cycle between an object and a Lua
    /// callback that captures it, which neither garbage collector can see.
    /// </summary>
    internal void SweepDestroyed()
    {
        // A full sweep takes at most 32 steps, about a second.
        int perStep = Math.Max(64, count / 32);
        for (int i = Math.Min(perStep, count - Reserved); i > 0; i--)
        {
            if (++swept >= count) swept = Reserved;
            if (slots[swept].Object is not EngineObject held || held != null) continue;
            slotOf.Remove(held!);
            slots[swept].Object = null;
            slots[swept].Destroyed = true;
        }
    }

    void Drop(int slot)
    {
        if (--slots[slot].Alive > 0) return;
        if (slots[slot].Object is { } value and not ValueType) slotOf.Remove(value);
        slots[slot] = default;
        records.Remove(slot);
        free.Push(slot);
    }
}
