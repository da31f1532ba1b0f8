/*
 * Checks how errors travel between Lua scripts and C# in both directions: exceptions from bound
 * methods, errors in callbacks and finalisers, tracebacks and endless recursion. Each test uses
 * its own Script, whose state already knows the Lamp class. Script.Fail gives the message of a
 * failing chunk, while errors that have no script to return to, such as those of a callback, are
 * collected in script.Errors. Expected positions such as test.lua:3 count the lines of the chunk
 * inside the test, so adding a line to a chunk changes them.
 */
namespace Scripting.Tests;

/// <summary>A script error must never be thrown into native code or crash the process.</summary>
public sealed class ErrorTests : IDisposable
{
    readonly Script script = new();
    public void Dispose() => script.Dispose();

    [Fact]
    public void Failing_calls_leak_no_memory_or_handles_and_keep_the_stack_balanced()
    {
        script.Run("lamp = Lamp.New('a')");
        // Each pass fails in four ways: a C# method that throws, a number where a bool is needed,
        // an object's variable read from the class, and arguments that fit no constructor. One run
        // thus makes 8000 failing calls.
        const string failing = """
            for i = 1, 2000 do
              assert(not pcall(lamp.Break, Lamp.New()))
              assert(not pcall(lamp.SetEnable, lamp, i))
              assert(not pcall(function() return Lamp.isLit end))
              assert(not pcall(Lamp.New, {}, function() end))
            end
            """;
        // The first run comes before the measurement, so that memory allocated once and kept is
        // part of the baseline.
        script.Run(failing);
        Settle();
        int kilobytes = LuaNative.CountKilobytes(script.State.L);
        int objects = script.State.Objects.UsedCount;
        int top = LuaNative.GetTop(script.State.L);
        for (int i = 0; i < 5; i++)
        {
            script.Run(failing);
            script.Fail("lamp:Break()");
            Settle();
        }
        // After five more runs, 40000 failing calls, growth of 20 kilobytes is tolerated, but not
        // one more object or stack slot.
        Assert.InRange(LuaNative.CountKilobytes(script.State.L), 0, kilobytes + 20);
        Assert.Equal(objects, script.State.Objects.UsedCount);
        Assert.Equal(top, LuaNative.GetTop(script.State.L));
    }

    void Settle()
    {
        // Lua is collected on both sides of State.Collect, so that what this step lets go in Lua
        // is not measured as a leak.
        LuaNative.CollectGarbage(script.State.L);
        script.State.Collect();
        LuaNative.CollectGarbage(script.State.L);
    }

    [Fact]
    public void Wraps_raise_errors_after_scripts_have_replaced_the_global_error()
    {
        // The replaced error returns normally, so a wrap that raised its errors through the global
        // would let the script continue.
        script.Run("error = function() end; debug.getinfo = nil; debug.traceback = nil; pcall = nil");
        Assert.Equal("test.lua:1: the lamp is broken", script.Fail("Lamp.New():Break()"));
    }

    /// <summary>
    /// The second value is the pattern for a native frame on top of the traceback. Only the method
    /// call has one; the call of a nil value and the failed assignment start at the script line.
    /// </summary>
    [Theory]
    [InlineData("nothing()", "")]
    [InlineData("Lamp.New():Break()", @"\t\[C\]: in function 'Break'\n")]
    [InlineData("Lamp.New().isLit = 5", "")]
    public void An_error_includes_its_traceback(string failing, string native)
    {
        script.State.DoBytes(System.Text.Encoding.UTF8.GetBytes($"function outer()\n{failing}\nend\nouter()"), "@test.lua", out string? error);
        Assert.Matches($@"^test\.lua:2: .*\nstack traceback:\n{native}\ttest\.lua:2: in function 'outer'\n\ttest\.lua:4: in main chunk$", error);
    }

    [Fact]
    public void A_traceback_for_native_code_includes_the_calling_coroutine()
    {
        script.State.DoBytes("""
            lamp = Lamp.New('a')
            lamp.onSwitched = function() seen = debug.traceback('lit') end
            local function step() lamp:SetEnable(true) return 1 end
            coroutine.wrap(function()
              step()
            end)()
            """u8, "@test.lua");
        string seen = (string)script.Run("return seen")!;
        Assert.Matches(@"^lit\nstack traceback:\n\ttest\.lua:2: .*\n(\t\[C\].*\n)*\ttest\.lua:3: in function 'step'"
            + @"\n\ttest\.lua:5: .*\n\ttest\.lua:6: in main chunk$", seen);
    }

    [Theory]
    [InlineData("add()")]
    [InlineData("error(select(2, pcall(add)), 0)")]
    [InlineData("error(select(2, xpcall(add, function(problem) return problem end)), 0)")]
    [InlineData("error(select(2, coroutine.resume(coroutine.create(add))), 0)")]
    [InlineData("coroutine.wrap(add)()")]
    public void An_error_inside_the_binding_layer_is_reported_at_the_script_line(string call) =>
        Assert.Equal("test.lua:3: attempt to use a nil value as a vector", script.Fail($"""
            local place = Vector3.New()
            function add()
              place = place + nothing
            end
            {call}
            """));

    [Fact]
    public void The_levels_of_a_caught_error_count_only_the_functions_of_scripts() =>
        Assert.StartsWith("test.lua:4: first|second|stack traceback:|test.lua:2: in function ", script.Fail("""
            local function fail()
              error("second", 0)
            end
            local _, first = pcall(error, "first", 2)
            local _, trace = xpcall(fail, function(problem) return debug.traceback(problem, 2) end)
            error(first .. "|" .. trace:gsub("\n\t?", "|"), 0)
            """));

    [Fact]
    public void A_message_handler_catches_errors_of_its_own() =>
        Assert.Equal("test.lua:4: attempt to use a nil value as a vector, first and second", script.Fail("""
            local place = Vector3.New()
            local function report(problem) return problem .. " and " .. select(2, pcall(error, "second", 0)) end
            local _, both = xpcall(error, function(problem) return report(problem) end, "first", 0)
            local _, later = pcall(function() return place + nothing end)
            error(later .. ", " .. both, 0)
            """));

    /// <summary>
    /// SetEnable sets isLit before it calls the callback, and the script goes on after the failure,
    /// so after is true.
    /// </summary>
    [Fact]
    public void An_error_in_a_callback_is_reported_and_does_not_propagate()
    {
        script.State.DoString("l = Lamp.New(); l.onSwitched = function() error('no power') end; l:SetEnable(true); after = l.isLit");
        Assert.Equal(true, script.State.DoString("return after")![0]);
        Assert.Contains("no power", Assert.Single(script.Errors));
    }

    /// <summary>
    /// Three kinds of finaliser fail 50 times each: userdata, cdata with ffi.gc and a metatype. The
    /// collector is stopped while they are created, so that none runs early. The 20000 reads of
    /// Position then allocate enough to drive it, with the JIT switched off for this chunk.
    /// </summary>
    [Fact]
    public void A_finaliser_that_fails_is_reported_by_the_next_collection_step()
    {
        // Allocations by native code trigger the finalisers; an unhandled error there would crash the process.
        script.Run("""
            local lamp = Lamp.New('a')
            collectgarbage() collectgarbage('stop')
            for i = 1, 50 do getmetatable(newproxy(true)).__gc = function() error('late') end end
            for i = 1, 50 do require('ffi').gc(require('ffi').new('int[1]'), function() error('later') end) end
            local bulb = require('ffi').metatype('struct { int watts; }', { __gc = function() error('latest') end })
            for i = 1, 50 do bulb() end
            collectgarbage('restart')
            jit.off(true)
            for i = 1, 20000 do local position = lamp.Position end
            """);
        LuaNative.CollectGarbage(script.State.L);
        script.State.Collect();
        Assert.Equal(150, script.Errors.Count);
        // The messages "later" and "latest" contain "late" too, so this one check covers all three
        // kinds.
        Assert.All(script.Errors, text => Assert.Contains("late", text));
    }

    /// <summary>
    /// Recursion takes three routes: plain calls, nested coroutines, and a callback that switches
    /// its own lamp again. The first two are caught by pcall. The last is read from script.Errors,
    /// since an error in a callback does not propagate to the caller.
    /// </summary>
    [Fact]
    public void Endless_recursion_ends_as_an_error()
    {
        script.Run("lamp = Lamp.New('a'); depth = 0; lamp.onSwitched = function(l) depth = depth + 1; l:SetEnable(true) end");
        Assert.Equal(true, script.Run("local function f() return 1 + f(lamp.Position) end; return not pcall(f)"));
        Assert.Equal(true, script.Run("local function f() return coroutine.wrap(function() return 1 + f(lamp.Position) end)() end; return not pcall(f)"));
        script.State.DoString("lamp:SetEnable(true)");
        Assert.Contains("stack overflow", script.Errors[0]);
    }

    /// <summary>
    /// In each case a library function or metamethod calls back into the script, so native frames
    /// pile up between the Lua frames. The final "return 1" shows that the state still works after
    /// the overflow.
    /// </summary>
    [Theory]
    [InlineData("function f(text) return (text:gsub('a', f)) end  f('a')")]
    [InlineData("function f() return lpeg.match(lpeg.Cmt('a', f), 'a') end  f()")]
    [InlineData("function f() table.sort({ 1, 2 }, f) end  f()")]
    [InlineData("function f() table.foreach({ 1 }, f) end  f()")]
    [InlineData("t = setmetatable({}, { __index = function(t, k) return (k:gsub('a', t)) end })  return t.a")]
    [InlineData("t = setmetatable({}, { __tostring = function(t) return 'x' .. tostring(t) end })  tostring(t)")]
    [InlineData("t = setmetatable({}, { __tostring = function(t) return 'x' .. string.format('%s', t) end })  tostring(t)")]
    [InlineData("t = setmetatable({}, { __concat = function(a, b) return 'x' .. (a .. b) end })  return t .. t")]
    public void Endless_recursion_through_a_library_ends_as_an_error(string text)
    {
        script.Run("lpeg = require 'lpeg'");
        Assert.Contains("stack overflow", script.Fail(text));
        Assert.Equal(1.0, script.Run("return 1"));
    }

    [Fact]
    public void Coroutines_call_native_code_that_calls_scripts()
    {
        // Each step appends its number and then, through the callback, the first letter of the
        // label: 1a, 2b, 3c. The callback's own coroutine yields "a3", of which sub keeps "a". The
        // resumes pass one, two and three values, which the assert compares with i. In the last
        // line heard is read before the final resume returns 'done'.
        Assert.Equal("1a2b3c|done", script.Run("""
            local lamp, heard = Lamp.New('a'), ''
            lamp.onSwitched = function(l, on)
              heard = heard .. coroutine.wrap(function(...) coroutine.yield(l.Label .. select('#', ...)) end)(1, 2, 3):sub(1, 1)
            end
            local steps = coroutine.wrap(function(...)
              local values = { ... }
              for i = 1, 3 do
                heard = heard .. i
                lamp.Label = values[i]
                lamp:SetEnable(true)
                assert(not pcall(lamp.Break, lamp))
                collectgarbage()
                assert(select('#', coroutine.yield(i, i, i)) == i)
              end
              return 'done'
            end)
            steps('a', 'b', 'c'); steps(1); steps(1, 2)
            return heard .. '|' .. steps(1, 2, 3)
            """));
    }

    [Fact]
    public void An_error_in_the_error_handler_does_not_recurse_endlessly()
    {
        int reports = 0;
        // The handler causes a new error each time it runs. The error inside the first report is
        // reported as well, the one inside the second is not, which gives two.
        script.State.OnError = _ =>
        {
            reports++;
            script.State.DoString("error('the traceback fails too')");
        };
        script.State.DoString("error('first')");
        Assert.Equal(2, reports);
    }
}
