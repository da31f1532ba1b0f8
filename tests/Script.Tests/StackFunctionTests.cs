/*
 * Runs the static helpers of LuaScriptMgr, Util and the script host against a live Lua state.
 * xUnit creates a new instance of the class for each test, so each test starts with its own
 * GameScripts and its own stack L, and Dispose ends them. The tests put values on that stack by
 * hand and read them back by index, so the checks of GetTop matter as much as the values: a helper
 * that leaves something behind would shift later indexes.
 */
using System.Runtime.InteropServices;
using Client.Core;
using Client.Script;
using Client.Toolbox;
using EbonEngine;
using Scripting;

namespace Script.Tests;

public sealed unsafe class StackFunctionTests : IDisposable
{
    readonly GameScripts scripts = new();
    readonly nint L;

    public StackFunctionTests() => L = scripts.Host.GetL();
    public void Dispose() => scripts.Dispose();

    /// <summary>Puts the value of an expression on the stack, alone.</summary>
    int Put(string expression)
    {
        // Clearing the stack first is what makes the constant 1 below a valid index for the value.
        // Callers use Put as the index argument itself, so the value is in place before the helper
        // runs.
        LuaNative.SetTop(L, 0);
        LuaStack.Push(L, scripts.Get(expression));
        return 1;
    }

    [Fact]
    public void Arrays_are_read_up_to_the_first_nil_and_must_have_the_right_element_type()
    {
        // The nil in fourth place ends the array, so 'y' is dropped. Elements that are not strings
        // become their .NET text, hence "True".
        Assert.Equal(["1", "x", "True"], LuaScriptMgr.GetArrayString(L, Put("{1, 'x', true, nil, 'y'}"))!);
        // Fractions are cut off, not rounded: 2.9 becomes 2.
        Assert.Equal([1, 2], LuaScriptMgr.GetArrayNumber<int>(L, Put("{1, 2.9}"))!);
        Assert.Equal([true, false], LuaScriptMgr.GetArrayBool(L, Put("{true, false}"))!);
        Assert.Null(LuaScriptMgr.GetArrayString(L, Put("nil")));
        Assert.Throws<LuaCallException>(() => LuaScriptMgr.GetArrayNumber<int>(L, Put("{1, '2'}")));
        Assert.Throws<LuaCallException>(() => LuaScriptMgr.GetArrayBool(L, Put("{true, 1}")));
        Assert.Throws<LuaCallException>(() => LuaScriptMgr.GetArrayBool(L, Put("7")));
        // The three calls that threw left only the value of the last Put on the stack.
        Assert.Equal(1, LuaNative.GetTop(L));

        LuaNative.SetTop(L, 0);
        LuaScriptMgr.Push(L, "a"u8.ToArray(), 1);
        LuaScriptMgr.Push(L, 2UL);
        LuaScriptMgr.Push<object?>(L, null);
        // The stack holds "a", 2 and nil, so a range of two succeeds and a range of three fails at
        // position 3.
        Assert.Equal(["a", "2"], LuaScriptMgr.GetParamsString(L, 1, 2));
        Assert.Equal(3, Assert.Throws<LuaArgumentException>(() => LuaScriptMgr.GetParamsString(L, 1, 3)).Position);
    }

    [Fact]
    public void Objects_are_read_by_class_until_they_are_released()
    {
        var door = new GameObject("door");
        LuaScriptMgr.Push(L, door);
        Assert.Same(door, LuaScriptMgr.GetEbonObject<GameObject>(L, 1));
        Assert.Contains("Transform expected, got", Assert.Throws<LuaArgumentException>(() => LuaScriptMgr.GetNetObject<Transform>(L, 1)).Message);
        Assert.Throws<LuaArgumentException>(() => LuaScriptMgr.GetLuaFunction(L, 1));
        LuaScriptMgr.ReleaseLuaObj(door);
        Assert.Null(LuaScriptMgr.GetLuaObject(L, 1));
        // Boxing an enum value creates a new object each time, so being the same shows that
        // GetEnumObj reuses one box per value.
        Assert.Same(LuaScriptMgr.GetEnumObj(DayOfWeek.Friday), LuaScriptMgr.GetEnumObj(DayOfWeek.Friday));
    }

    [Fact]
    public void Dotted_paths_resolve_tables_and_functions_and_create_tables()
    {
        Assert.False(LuaScriptMgr.PushLuaFunction(L, "a.b.f"));
        LuaScriptMgr.CreateTable(L, "a.c.d");
        LuaScriptMgr.CreateTable(L, "a.c.d");
        // The second CreateTable finds the existing table. The indexes 1 and 2 also show that the
        // failed lookup before pushed nothing.
        Assert.True(LuaNative.RawEqual(L, 1, 2));
        Assert.False(LuaScriptMgr.PushLuaFunction(L, "a.b.f"));
        // The first lookup stopped at a, the second at a.b, because CreateTable had made a in
        // between.
        Assert.Equal(["1 Push lua table a failed", "1 Push lua table a.b failed"],
            scripts.LuaLog.Select(line => line.Split(" \n")[0]));
        Assert.Equal(2, LuaNative.GetTop(L));
        scripts.Host.DoString("function a.c.d.f() end");
        Assert.True(Util.IsFunctionExist("a.c.d.f"));
        Assert.False(Util.IsFunctionExist("a.c.d"));
        Assert.Equal(1, scripts.Host.count_table(-1));
        Assert.Equal(2, LuaNative.GetTop(L));

        LuaScriptMgr.RegisterLib(L, "a.c", new LuaScriptMgr.LuaMethod("twice", (nint)(delegate* unmanaged<nint, int>)&Twice));
        // Gives 6 only if RegisterLib added to the existing a.c; a new table there would have lost
        // d.f.
        Assert.Equal(6.0, scripts.Get("a.c.d.f and a.c.twice(3)"));
        Assert.Equal(0, LuaNative.GetTop(L));
    }

    [UnmanagedCallersOnly]
    static int Twice(nint L)
    {
        LuaScriptMgr.Push(L, LuaScriptMgr.GetNumber(L, 1) * 2);
        return 1;
    }

    [Fact]
    public void Developers_see_which_objects_scripts_hold_and_where_they_came_from()
    {
        Util.Initpath();
        Directory.CreateDirectory(Application.Folders.Writable);
        scripts.Host.Start();
        scripts.Host.PrintLuaObject();
        int held = Util.GetLuaObjectCount();
        // Only the global kept holds the object. The replaced traceback returns a known text of
        // two lines, which the snapshot joins with a bar.
        scripts.Host.DoString("function keep(it) kept = it end function traceback() return 'first\\nsecond' end");
        scripts.Host.OpenLuaObjectStatistic();
        var door = new GameObject("door");
        scripts.Host.CallLuaFunction("keep", door);
        // Renaming after the push tells the name recorded at that time from the current one.
        door.Name = "gate";
        scripts.Host.PrintLuaObject();
        string line = File.ReadLines(Util.GetWritablePath("snap0.txt")).Last();
        Assert.EndsWith("\tcurrent_name[gate (GameObject)]\tadd_name[door (GameObject)]\ttrace[first|second]", line);
        Assert.Equal((held + 1, 0), (Util.GetLuaObjectCount(), Util.GetLuaNullObjectCount()));

        // The script still holds the destroyed object, so it counts as a null object until kept is
        // cleared and collected.
        EngineObject.DestroyNow(door);
        Assert.Equal(1, Util.GetLuaNullObjectCount());
        scripts.Log.Clear();
        scripts.Host.PrintNullObjectName();
        Assert.Contains("name[ door (GameObject) ]  trace : first\nsecond", scripts.Log[1]);
        scripts.Host.DoString("kept = nil collectgarbage() collectgarbage()");
        scripts.Host.lua.Collect();
        Assert.Equal((held, 0), (Util.GetLuaObjectCount(), Util.GetLuaNullObjectCount()));
    }
}
