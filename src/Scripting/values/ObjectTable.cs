using System.Runtime.CompilerServices;
using EbonEngine;

namespace Scripting;

/// <summary>
/// The native objects that Lua holds, in numbered slots. A userdata carries its slot's number, and the same object
/// always gives the same userdata while Lua still has it. Slots 0 and 1 are reserved.
/// </summary>
public sealed unsafe class ObjectTable
{
    const int Reserved = 2;
    /// <summary>Tells our userdata from those of other libraries.</summary>
    const long Mark = 0x3D1C_7A90_52EE_B644;

    struct Userdata { public long Mark, Slot; }
    struct Slot { public object? Object; public int Alive; }

    internal static ObjectTable Active = null!;

    readonly Dictionary<object, int> slotOf = new(ReferenceEqualityComparer.Instance);
    readonly Stack<int> free = new();
    readonly int dropped, userdata;
    Slot[] slots = new Slot[1024];
    int count = Reserved;

    internal ObjectTable(int dropped, int userdata)
    {
        this.dropped = dropped;
        this.userdata = userdata;
        Active = this;
    }

    /// <summary>Slots ever opened, the reserved and the free ones included.</summary>
    public int SlotCount => count;
    /// <summary>The reserved slots and the free ones.</summary>
    public int IdleCount => Reserved + free.Count;
    public int MappedCount => slotOf.Count;
    /// <summary>The object in a slot, destroyed ones too; null for a free or emptied slot.</summary>
    public object? this[int slot] => slots[slot].Object;

    internal void Push(nint L, object value)
    {
        bool shared = value is not ValueType;
        if (shared && slotOf.TryGetValue(value, out int slot))
        {
            LuaNative.PushReference(L, userdata);
            LuaNative.RawGet(L, -1, slot);
            LuaNative.Remove(L, -2);
            if (LuaNative.TypeAt(L, -1) == LuaType.Userdata) return;
            // Lua has dropped the userdata but not told yet: the slot now waits for two.
            LuaNative.Pop(L);
        }
        else
        {
            slot = free.Count > 0 ? free.Pop() : count++;
            if (slot == slots.Length) Array.Resize(ref slots, count * 2);
            slots[slot] = new Slot { Object = value };
            if (shared) slotOf.Add(value, slot);
        }
        slots[slot].Alive++;
        var made = (Userdata*)LuaNative.lua_newuserdata(L, (nuint)sizeof(Userdata));
        *made = new Userdata { Mark = Mark, Slot = slot };
        LuaNative.PushReference(L, LuaState.Current.Types.MetatableOf(value.GetType()));
        LuaNative.SetMetatable(L, -2);
        LuaNative.PushReference(L, userdata);
        LuaNative.PushValue(L, -2);
        LuaNative.RawSet(L, -2, slot);
        LuaNative.Pop(L);
    }

    /// <summary>The object that a userdata stands for; null when there is none.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static object? Read(nint L, int position)
    {
        var found = (Userdata*)LuaNative.ToUserdata(L, position);
        if (found == null || LuaNative.RawSize(L, position) != sizeof(Userdata) || found->Mark != Mark) return null;
        return Active.slots[found->Slot].Object;
    }

    /// <summary>Whether the userdata's object was released or, being an engine object, destroyed.</summary>
    internal static bool IsReleased(nint L, int position)
    {
        var found = (Userdata*)LuaNative.ToUserdata(L, position);
        if (found == null || LuaNative.RawSize(L, position) != sizeof(Userdata) || found->Mark != Mark) return false;
        return Active.slots[found->Slot].Object switch
        {
            null => true,
            EngineObject held => held == null,
            _ => false,
        };
    }

    /// <summary>Lua reaches the object no longer. Its slot stays taken until Lua has dropped the userdata.</summary>
    public void Release(object value)
    {
        if (slotOf.Remove(value, out int slot)) slots[slot].Object = null;
    }

    /// <summary>Gives the objects of a class that was registered after they were handed over that class's members.</summary>
    internal void Retype(nint L, Type type)
    {
        for (int slot = Reserved; slot < count; slot++)
        {
            if (slots[slot].Object is not { } value || !type.IsInstanceOfType(value)) continue;
            LuaNative.PushReference(L, userdata);
            LuaNative.RawGet(L, -1, slot);
            if (LuaNative.TypeAt(L, -1) == LuaType.Userdata)
            {
                LuaNative.PushReference(L, LuaState.Current.Types.MetatableOf(value.GetType()));
                LuaNative.SetMetatable(L, -2);
            }
            LuaNative.Pop(L, 2);
        }
    }

    /// <summary>Frees the slots whose userdata the Lua finaliser has noted since the last call.</summary>
    internal void ReleaseDropped(nint L)
    {
        LuaNative.PushReference(L, dropped);
        LuaNative.RawGet(L, -1, 1);
        int noted = (int)LuaNative.ToNumber(L, -1);
        LuaNative.Pop(L);
        for (int i = 0; i < noted; i++)
        {
            LuaNative.RawGet(L, -1, i + 2);
            Drop((int)LuaNative.ToNumber(L, -1));
            LuaNative.Pop(L);
        }
        if (noted > 0)
        {
            LuaNative.PushInteger(L, 0);
            LuaNative.RawSet(L, -2, 1);
        }
        LuaNative.Pop(L);
    }

    void Drop(int slot)
    {
        if (--slots[slot].Alive > 0) return;
        if (slots[slot].Object is { } value and not ValueType) slotOf.Remove(value);
        slots[slot] = default;
        free.Push(slot);
    }
}
