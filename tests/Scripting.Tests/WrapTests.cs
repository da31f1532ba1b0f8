/*
 * Uses the example classes from Lua scripts through their registered wraps, and compares results,
 * error messages and allocations. Most tests pass a line of script to Run, which fails on any
 * error, or to Fail, which returns the first line of the error. Two tests also register classes by
 * hand after the state is open, to check that lookups already made do not hide what arrives later.
 * Fixture.Last is static, so a test that leaves an object there sets it back to null.
 */
namespace Scripting.Tests;

public sealed class WrapTests : IDisposable
{
    readonly Script script = new();
    public void Dispose() => script.Dispose();

    /// <summary>
    /// Lua numbers arrive as double, hence 3.0 and not 3. Mix is chosen by the types of its
    /// arguments: numbers are added to 3, strings are joined to "12". GetSize returns its two
    /// values as separate results, 3 and 4, which the row packs into 34. select('#') counts results
    /// and shows that a void method returns none at all, not a nil.
    /// </summary>
    [Theory]
    [InlineData("local l = Lamp.New('a'); l:SetEnable(true); return l.isLit", true)]
    [InlineData("return Lamp.Begin('x', true).Label", "x")]
    [InlineData("return Lamp.New():Mix(1, 2)", 3.0)]
    [InlineData("return Lamp.New():Mix('1', '2')", "12")]
    [InlineData("local w, h = Lamp.New():GetSize(0, 0); return w * 10 + h", 34.0)]
    [InlineData("return Lamp.Join('-', 1, 'b', true)", "1-b-True")]
    [InlineData("return Lamp.Sum({1, 2, 3})", 6.0)]
    [InlineData("Lamp.Made = 7; return Lamp.Made", 7.0)]
    [InlineData("return Lamp.MaxWatts", 100.0)]
    [InlineData("local l = Lamp.New(); l.glow = 5; return l.glow", 5.0)]
    [InlineData("local l = Lamp.New(); l.Room = 'attic'; return l:Describe()", "attic: Lamp")]
    [InlineData("local l, seen = Lamp.New(); l.onSwitched = function(o, on) seen = o == l and on end; l:SetEnable(true); return seen", true)]
    [InlineData("local f = function() end; local l = Lamp.New(); l.onSwitched = f; return l.onSwitched == f", true)]
    [InlineData("return select('#', Lamp.New():SetEnable(true))", 0.0)]
    [InlineData("local l = Lamp.New(); l.Label = nil; return l.Label == nil", true)]
    public void A_script_uses_every_kind_of_member(string text, object expected) => Assert.Equal(expected, script.Run(text));

    /// <summary>
    /// With a colon Lua passes the object as an argument too, which is why the first message counts
    /// 1 although the script wrote none. The row that starts with a line break shows that the
    /// reported line is that of the call.
    /// </summary>
    [Theory]
    [InlineData("Lamp.New():SetEnable()", "test.lua:1: no overload for method 'Lamp.SetEnable' takes '1' arguments: besides the object it takes 1, not 0")]
    [InlineData("Lamp.New():SetEnable(1)", "test.lua:1: bad argument #1 to 'Lamp.SetEnable' (boolean expected, got number)")]
    [InlineData("Lamp.SetEnable(nil, true)", "test.lua:1: bad argument #1 to 'Lamp.SetEnable' (Lamp expected, got nil)")]
    [InlineData("Lamp.New():Mix({}, 1)", "test.lua:1: invalid arguments to method: Lamp.Mix: got (table, number)")]
    [InlineData("\nLamp.New(1, 2)", "test.lua:2: invalid arguments to method: Lamp.New: got (number, number)")]
    [InlineData("return Lamp.isLit", "test.lua:1: attempt to index isLit on a nil value: it belongs to an object, not to the class")]
    [InlineData("Lamp.New():Break()", "test.lua:1: the lamp is broken")]
    [InlineData("Lamp.New().Watts = 1", "test.lua:1: class Lamp has no variable Watts that can be set")]
    public void A_failing_call_is_an_error_at_the_scripts_line(string text, string expected) => Assert.Equal(expected, script.Fail(text));

    [Fact]
    public void Inherited_members_resolve_once_a_late_base_arrives_and_follow_what_scripts_add()
    {
        script.Run("lamp = Lamp.New('a'); assert(lamp.Watt == nil)");
        // The base of Fixture is registered by now; Late derives from a class that is not.
        LuaRegister.OpenModule(script.State.L, null);
        // The base MiddleLamp is still unknown to Lua at this point, yet Describe must be found
        // further up the chain.
        LuaRegister.BeginClass(script.State.L, typeof(LateLamp), typeof(MiddleLamp), "LateLamp");
        LuaRegister.EndClass(script.State.L);
        LuaRegister.CloseModule(script.State.L);
        script.State.SetGlobal("late", new LateLamp { Room = "cellar" });
        Assert.Equal("cellar: LateLamp", script.Run("return late:Describe()"));
        // This lookup finds nothing. If the miss were remembered, Extra would stay nil after
        // MiddleLamp is registered below.
        Assert.Null(script.Run("return late.Extra"));

        LuaRegister.OpenModule(script.State.L, null);
        LuaRegister.BeginClass(script.State.L, typeof(MiddleLamp), typeof(Lamp), "MiddleLamp");
        LuaRegister.Constant(script.State.L, "Extra", 3);
        LuaRegister.EndClass(script.State.L);
        LuaRegister.CloseModule(script.State.L);
        Assert.Equal(3.0, script.Run("return late.Extra"));
        Assert.Equal(3.0, script.Run("return LateLamp.Extra"));

        // A function that a script adds to a base class is found through the derived object, and
        // replacing it must take effect although it has been looked up before.
        script.Run("function Fixture:Shout() return self.Room .. '!' end");
        Assert.Equal("cellar!", script.Run("return late:Shout()"));
        script.Run("function Fixture:Shout() return 'quiet' end");
        Assert.Equal("quiet", script.Run("return late:Shout()"));
        // Lamp is nearer to LateLamp than Fixture is, so its function now hides the one found
        // until here.
        script.Run("function Lamp:Shout() return 'loud' end");
        Assert.Equal("loud", script.Run("return late:Shout()"));
        // Static properties are inherited through the class tables as well.
        Assert.Equal(true, script.Run("Fixture.Last = nil; return LateLamp.Last == nil"));
    }

    class MiddleLamp : Lamp;
    class LateLamp : MiddleLamp;

    [Fact]
    public void A_class_registered_late_applies_to_objects_that_scripts_already_hold()
    {
        // Bulb has no wrap yet, so its object is pushed before there is anything to look up. The
        // same userdata must find Socket once the class is registered.
        script.State.SetGlobal("bulb", new Lamp.Bulb());
        Assert.Null(script.Run("return bulb.Socket"));
        LuaRegister.OpenModule(script.State.L, null);
        // Opens a module with the name of an existing class, so Bulb lands inside the table of
        // Lamp. Each module that is opened is closed again, the inner one first.
        LuaRegister.OpenModule(script.State.L, "Lamp");
        LuaRegister.BeginClass(script.State.L, typeof(Lamp.Bulb), null, "Bulb");
        LuaRegister.Constant(script.State.L, "Socket", 27);
        LuaRegister.EndClass(script.State.L);
        LuaRegister.CloseModule(script.State.L);
        LuaRegister.CloseModule(script.State.L);
        Assert.Equal(27.0, script.Run("return bulb.Socket"));
        Assert.Equal(27.0, script.Run("return Lamp.Bulb.Socket"));
        // The class Lamp must still be usable after its name has served as a module.
        Assert.Equal("Lamp", script.Run("return Lamp.New('Lamp').Label"));
    }

    [Fact]
    public void Arrays_lists_and_maps_are_indexed_and_counted()
    {
        script.State.SetGlobal("array", new[] { 10, 20, 30 });
        script.State.SetGlobal("list", new List<string> { "a" });
        script.State.SetGlobal("map", new Dictionary<string, int> { ["one"] = 1 });
        // Indexes count from 0 as in .NET, so array[1] is the second element. It is set to the 20
        // it already had, and the sum stays 10 + 20 + 30 = 60.
        Assert.Equal("3 3 20 60", script.Run("array[1] = 20; return array.Length .. ' ' .. #array .. ' ' .. array[1] .. ' ' .. Lamp.Sum(array)"));
        Assert.Equal("2 2 b ab", script.Run("list:Add('b'); return list.Count .. ' ' .. #list .. ' ' .. list[1] .. ' ' .. table.concat(list:ToTable())"));
        // A key that the map lacks reads as nil, whereas an index outside an array is an error.
        Assert.Equal("2 2 1 nil", script.Run("map.two = 2; return map.Count .. ' ' .. #map .. ' ' .. map.one .. ' ' .. tostring(map.three)"));
        Assert.Equal("test.lua:1: index 3 is outside the 3 elements, which are numbered from 0", script.Fail("return array[3]"));
        Assert.Equal("test.lua:1: bad value for 'List[]' (number expected, got string)", script.Fail("array[0] = 'x'"));
        Assert.Equal("test.lua:1: bad argument #2 to 'Dictionary.Add' (number expected, got string)", script.Fail("map:Add('two', 'x')"));
        Assert.Equal("test.lua:1: bad argument #1 to 'List.Add' (String expected, got table)", script.Fail("list:Add({})"));
        // With a dot instead of a colon, 'c' takes the place of the list itself, and the message
        // ends with a hint at the right way to write it.
        Assert.EndsWith(": write object:Add(...) with a colon", script.Fail("list.Add('c')"));
    }

    [Fact]
    public void Calls_with_plain_values_and_objects_allocate_nothing()
    {
        script.Run("lamp = Lamp.New('a')");
        // The loop covers a method call, setting a property, and an object that goes out to .NET
        // and comes back. The last two lines have to find the userdata that lamp already has, not
        // create another.
        script.Run("""
            function work(n)
              for i = 1, n do
                lamp:SetEnable(true)
                lamp.isLit = lamp:Mix(i, 2) > 1
                Fixture.Last = lamp
                lamp = Fixture.Last
              end
            end
            """);
        var work = script.State.Function("work")!;
        // A first call lets one-time costs, such as compiling the methods, fall outside the
        // measurement.
        work.Call(200);
        // The counter covers this thread only, so work on other threads does not disturb it. A
        // single object for each of the 10,000 rounds would already show as hundreds of kilobytes.
        long before = GC.GetAllocatedBytesForCurrentThread();
        work.Call(10_000);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Fixture.Last = null;
    }
}
