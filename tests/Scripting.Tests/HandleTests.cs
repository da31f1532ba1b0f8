/*
 * Checks how C# handles to Lua functions and tables behave: what they convert, who owns them and
 * when the Lua side lets go. A handle comes from a script result or from a lookup by name, and it
 * is released by Dispose or, if it was forgotten, by State.Collect after the garbage collector has
 * run. Further tests cover stepwise calls without allocation and repeated module reloads, where a
 * leak would show as growing counts.
 */
using System.Runtime.CompilerServices;

namespace Scripting.Tests;

public sealed class HandleTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so globals such as seen or weak do
    /// not reach another test.
    /// </summary>
    readonly Script script = new();
    public void Dispose() => script.Dispose();

    /// <summary>
    /// Casts without converting, so a script result of another type throws here.
    /// </summary>
    T Get<T>(string text) => (T)script.Run(text)!;

    [Fact]
    public void A_function_passes_arguments_and_results_by_their_types()
    {
        // Records its arguments in the global seen and returns them unchanged. Counting with
        // select('#', ...) keeps nils, and the extra parentheses cut select down to one value.
        var echo = Get<LuaFunction>("return function(...) seen = ''; for i = 1, select('#', ...) do seen = seen .. tostring((select(i, ...))) .. ' ' end return ... end");
        Assert.Equal(7, echo.Invoke<int, int>(7));
        Assert.Equal("漢字\0!", echo.Invoke<string, string>("漢字\0!"));
        Assert.True(echo.Invoke<bool, bool>(true));
        Assert.Equal(Glow.Hard, echo.Invoke<Glow, Glow>(Glow.Hard));
        // Does not fit a signed 32-bit integer, so a conversion by way of int would show.
        Assert.Equal(4294967295u, echo.Invoke<uint, uint>(uint.MaxValue));
        // The result type decides the conversion: a number can be read as text, and text that is
        // no number gives 0 instead of an exception.
        Assert.Equal("1", echo.Invoke<int, string>(1));
        Assert.Equal(0, echo.Invoke<string, int>("no number"));
        echo.Call(1, 2f, "3", null as object, 5L, Glow.Soft, true, 8.0);
        Assert.Equal("1 2 3 nil 5 1 true 8 ", script.Run("return seen"));
        // Goes through the generic overloads by reflection, with double for each type parameter,
        // results included. One with three parameters receives 1, 2, 3 and must leave "1 2 3 " in
        // seen.
        foreach (var overload in typeof(LuaFunction).GetMethods().Where(static method => method.Name is "Call" or "Invoke" && method.IsGenericMethod))
        {
            object[] numbers = [.. Enumerable.Range(1, overload.GetParameters().Length).Select(static number => (double)number)];
            overload.MakeGenericMethod([.. overload.GetGenericArguments().Select(static _ => typeof(double))]).Invoke(echo, numbers);
            Assert.Equal(string.Concat(numbers.Select(static number => $"{number} ")), script.Run("return seen"));
        }
        Assert.Equal([1.0, "b", null, true], echo.LazyCall(1, "b", null, true)!);
        // Trailing nils must be counted as well, and 300 values are more than the 20 free stack
        // slots Lua guarantees to a C function.
        Assert.Equal(300, echo.LazyCall(new object?[300])!.Length);
    }

    [Fact]
    public void A_function_equals_null_after_its_last_owner_has_released_it()
    {
        var function = Get<LuaFunction>("return function() called = (called or 0) + 1 end");
        // Adds a second owner, so the first Dispose below leaves the function callable.
        function.Retain();
        function.Dispose();
        function.Call();
        Assert.True(function != null);
        function.Dispose();
        Assert.True(function == null);
        // Calling or disposing a released handle does nothing, which is why called stays at 1.
        function!.Call();
        function.Dispose();
        Assert.Equal(1.0, script.Run("return called"));
    }

    [Fact]
    public void Leaked_handles_are_released_by_the_collection_step()
    {
        // Weak values disappear once nothing else refers to them, so the number of entries shows
        // how many functions are still held from C#.
        script.Run("weak = setmetatable({}, { __mode = 'v' })");
        Forget();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // The handles are finalized by now, yet the functions survive: only State.Collect drops
        // the references on the Lua side.
        Assert.Equal(100.0, CountFunctions());
        script.State.Collect();
        Assert.Equal(0.0, CountFunctions());

        object? CountFunctions()
        {
            LuaNative.CollectGarbage(script.State.L);
            return script.Run("local n = 0; for _ in pairs(weak) do n = n + 1 end; return n");
        }

        // Without this the handles could stay reachable from the frame of the test and would not
        // be finalized.
        [MethodImpl(MethodImplOptions.NoInlining)]
        void Forget()
        {
            for (int i = 0; i < 100; i++) Get<LuaFunction>($"weak[{i}] = function() return weak end; return weak[{i}]").Call();
        }
    }

    [Fact]
    public void A_name_gives_one_handle_until_a_script_defines_it_again()
    {
        script.Run("a = { b = {} }; function a.b.f() return 1 end");
        var first = script.State.Function("a.b.f");
        Assert.Same(first, script.State.Function("a.b.f"));
        // A missing step in the path, or a value that is no function, gives null and does not
        // throw.
        Assert.Null(script.State.Function("a.x.f"));
        Assert.Null(script.State.Function("a.b"));
        script.Run("function a.b.f() return 2 end");
        Assert.Equal(2, script.State.Function("a.b.f")!.Invoke<int>());
        // Looking the name up after the redefinition has also released the old handle.
        Assert.True(first == null);
    }

    [Fact]
    public void A_stepwise_call_allocates_nothing_and_nests()
    {
        script.Run("time = 0; function update(delta) time = time + delta; return time, delta end");
        var update = script.State.Function("update")!;
        long before = 0;
        for (int frame = 0; frame < 200; frame++)
        {
            // The first 100 frames warm up, so one-time allocations stay out of the measurement.
            if (frame == 100) before = GC.GetAllocatedBytesForCurrentThread();
            // The order is BeginPCall, Push, PCall, Result, EndPCall. The inner call runs while
            // the outer one already has its argument pushed, and must be ended before the outer
            // PCall.
            update.BeginPCall();
            update.Push(0.5f);
            update.BeginPCall();
            update.Push(0f);
            update.PCall();
            update.EndPCall();
            Assert.True(update.PCall());
            // Result counts from 1, so 2 is delta. The inner call passed 0, so 0.5 proves that the
            // two did not mix.
            if (update.Result<float>(2) != 0.5f) Assert.Fail("the outer call lost its argument");
            update.EndPCall();
            script.State.Collect();
        }
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // 200 outer calls add 0.5 each and the inner ones add 0.
        Assert.Equal(100.0, script.Run("return time"));
    }

    [Fact]
    public void A_table_is_read_written_enumerated_and_passed_on()
    {
        var table = Get<LuaTable>("""
            t = setmetatable({ 1.5, 'two', name = 'lamp', inner = { on = true } }, { __index = { base = 9 } })
            return t
            """);
        Assert.Equal(("lamp", 1.5, "two", 2), (table["name"], table[1], table[2], table.Length));
        // Get follows the metatable's __index, whereas the enumeration below does not list base.
        Assert.Equal(9, table.Get<int>("base"));
        Assert.True(((LuaTable)table["inner"]!).Get<bool>("on"));
        Assert.Null(table["missing"]);
        table["name"] = "moon";
        table[3] = 3;
        Assert.Equal([1.5, "two", 3.0], table.ToArray());
        // Lua gives no fixed order for named keys, so the entries are sorted before the
        // comparison.
        Assert.Equal(["1=1.5", "2=two", "3=3", "inner=Scripting.LuaTable", "name=moon"], table.Select(entry => $"{entry.Key}={entry.Value}").Order());
        Assert.Equal("moon", Get<LuaFunction>("return function(t) return t.name end").Invoke<LuaTable, string>(table));
    }

    [Fact]
    public void Repeated_script_reloads_leak_nothing()
    {
        // The game's per-frame function outlives the reloads and is hot enough to be compiled for each module in turn.
        const string module = """
            package.preload.game = function() local lamp = Lamp.New(); return { f = function() return lamp end } end
            update = update or function() return require('game').f() end
            for i = 1, 200 do update() end
            """;
        int References()
        {
            // Must come first, or require would hand back the cached module and its old lamp.
            script.State.ForgetModules();
            script.Run(module);
            script.State.Function("require")!.Call("game");
            // A userdata with a finalizer gives its memory back only in a cycle after the one that
            // finalized it, hence two collections before the C# side collects.
            LuaNative.CollectGarbage(script.State.L);
            LuaNative.CollectGarbage(script.State.L);
            script.State.Collect();
            return script.State.Objects.UsedCount;
        }
        int first = script.State.Objects.UsedCount;
        script.Run("local lamp = Lamp.New(); function start() return lamp end");
        script.State.Function("start")!.Call();
        script.Run("start = nil");
        for (int i = 0; i < 5; i++) References();
        // Only the lamp of the current module is left. The one held by start and those of earlier
        // reloads are gone.
        Assert.Equal(first + 1, References());
        int used = References(), kilobytes = LuaNative.CountKilobytes(script.State.L), reference = script.State.Function("require")!.Reference;
        for (int i = 0; i < 1000; i++) References();
        Assert.Equal(used, References());
        // Allows 20 kB of drift, far less than 1000 retained modules would need.
        Assert.InRange(LuaNative.CountKilobytes(script.State.L), 0, kilobytes + 20);
        Assert.Equal(reference, script.State.Function("require")!.Reference);   // a leaked one would not be used again
    }
}
