using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Script;

// Statistics on the native objects that scripts hold. Tracebacks exist only for objects pushed while recording is on.
public sealed partial class LuaScriptMgr
{
    int snapshots;

    internal static void ReadSettings()
    {
        if (CommonConst.LuaObjectStatistic) Instance.OpenLuaObjectStatistic();
    }

    /// <summary>Starts recording a traceback for every object pushed to Lua. This is slow; for developers.</summary>
    public void OpenLuaObjectStatistic() => lua.Objects.StartRecording(Traceback);

    /// <summary>Handles in use.</summary>
    public int GetObjCnt() => lua.Objects.UsedCount;
    /// <summary>Handles in use whose object has been destroyed.</summary>
    public int GetNullObjCnt() => lua.Objects.MissingCount;
    public int GetIdleSpace() => lua.Objects.IdleCount;
    public int GetCRTLuaObjCount() => lua.Objects.SlotCount;

    /// <summary>
    /// Writes a line for each object that scripts hold to the next file "snap0.txt", "snap1.txt", ... in the writable folder. Does nothing
    /// before <see cref="OpenLuaObjectStatistic"/>.
    /// </summary>
    public void PrintLuaObject()
    {
        var objects = lua.Objects;
        if (!objects.Recording) return;
        Debugger.Log("PrintLuaObject objects.count[{0}]\tobjectsBackMap.Count[{1}]", objects.SlotCount, objects.MappedCount);
        CollectAll();
        using var file = new StreamWriter(Locations.Writable($"snap{snapshots++}.txt"));
        for (int slot = 0; slot < objects.SlotCount; slot++)
        {
            if (objects[slot] is not { } held) continue;
            var record = objects.RecordOf(slot);
            string? trace = record?.Trace?.Replace("\r\n", "|").Replace('\n', '|');
            file.Write($"id[{slot}]\tcurrent_name[{held}]\tadd_name[{record?.Name}]\ttrace[{trace}]\n");
        }
    }

    /// <summary>Logs the destroyed engine objects that scripts still hold. Does nothing before <see cref="OpenLuaObjectStatistic"/>.</summary>
    public void PrintNullObjectName()
    {
        var objects = lua.Objects;
        if (!objects.Recording) return;
        Debugger.Log("PrintNullObjectName");
        CollectAll();
        for (int slot = 0; slot < objects.SlotCount; slot++)
            if (objects.IsDestroyed(slot))
                Debugger.Log("lua_null_object   key[{0}]   name[ {1} ]  trace : {2}", slot, objects.RecordOf(slot)?.Name, objects.RecordOf(slot)?.Trace);
    }

    /// <summary>Detaches the object from Lua, even if scripts still hold references to it.</summary>
    public static void ReleaseLuaObj(object obj) => LuaState.Current.Objects.Release(obj);

    void CollectAll()
    {
        DoString("collectgarbage('collect')");
        lua.Collect();
    }
}
