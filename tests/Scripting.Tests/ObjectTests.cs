/*
 * Checks how the object table of a Lua state ties .NET objects to the userdata and slots that
 * stand for them, and what a script sees once such an object is released or destroyed. The
 * constructor opens a state, collects what registering the classes left behind and notes the
 * number of used slots, so the tests compare with that baseline. A test pushes objects as globals
 * or lets a script create them, drops them again, and calls Collect before it counts.
 */
using System.Runtime.CompilerServices;
using EbonEngine;

namespace Scripting.Tests;

public sealed class ObjectTests : IDisposable
{
    readonly Script script = new();
    readonly ObjectTable objects;
    /// <summary>
    /// Slots in use before the test pushes anything. Expected counts are written relative to it, so
    /// registering more classes does not break them.
    /// </summary>
    readonly int used;

    public ObjectTests()
    {
        objects = script.State.Objects;
        Collect();
        used = objects.UsedCount;
    }

    public void Dispose() => script.Dispose();

    /// <summary>
    /// Lua finalizes a userdata in one cycle and frees its memory in the next, hence two
    /// collections. The state's own step comes last because it is what frees the slots of the
    /// userdata that are gone.
    /// </summary>
    void Collect()
    {
        LuaNative.CollectGarbage(script.State.L);
        LuaNative.CollectGarbage(script.State.L);
        script.State.Collect();
    }

    [Fact]
    public void An_object_is_the_same_userdata_as_long_as_a_script_holds_it()
    {
        var lamp = new Lamp();
        script.State.SetGlobal("a", lamp);
        script.State.SetGlobal("b", lamp);
        // rawequal ignores metamethods, so it is true only if both globals hold the very same
        // userdata, not two that compare as equal.
        Assert.Equal(true, script.Run("return rawequal(a, b)"));
        Assert.Equal(used + 1, objects.UsedCount);
        script.Run("a = nil; b = nil");
        Collect();
        Assert.Equal(used, objects.UsedCount);
    }

    [Fact]
    public void Slots_of_collected_objects_are_reused()
    {
        script.Run("for i = 1, 1000 do local l = Lamp.New() end");
        Collect();
        // Measured after a first round, when the table has already grown to what 1000 lamps need.
        // The 50 rounds that follow must fit into the same slots.
        int slots = objects.SlotCount, kilobytes = LuaNative.CountKilobytes(script.State.L);
        for (int round = 0; round < 50; round++)
        {
            script.Run("for i = 1, 1000 do local l = Lamp.New() end");
            Collect();
        }
        Assert.Equal((slots, used), (objects.SlotCount, objects.UsedCount));
        // The margin of 20 allows for small variations. A leak of even 8 bytes for each of the
        // 50,000 lamps would add about 390 kilobytes.
        Assert.InRange(LuaNative.CountKilobytes(script.State.L), 0, kilobytes + 20);
    }

    [Fact]
    public void An_object_pushed_again_while_its_userdata_is_being_collected_stays_reachable()
    {
        var lamp = new Lamp("kept");
        script.State.SetGlobal("a", lamp);
        script.Run("a = nil");
        // The userdata is collected, but only the collection step frees its slot.
        LuaNative.CollectGarbage(script.State.L);
        // The lamp gets a new userdata while its old slot still waits to be freed. If the step
        // below freed that slot all the same, the lamp pushed as "other" could take it, and
        // a.Label would read "other".
        script.State.SetGlobal("a", lamp);
        script.State.Collect();
        script.State.SetGlobal("other", new Lamp("other"));
        Assert.Equal("kept", script.Run("return a.Label"));
        Assert.Equal(used + 2, objects.UsedCount);
    }

    [Fact]
    public void A_released_object_is_unreachable_and_keeps_its_slot_until_collected()
    {
        var lamp = new Lamp("gone");
        script.State.SetGlobal("a", lamp);
        objects.Release(lamp);
        Assert.Equal("test.lua:1: attempt to index Label on a nil value: the object was destroyed", script.Fail("return a.Label"));
        // The slot has to stay taken while the script can still reach the userdata, or a new
        // object in it would appear under the old variable. It counts as used and as missing until
        // then.
        Assert.Equal((used + 1, 1), (objects.UsedCount, objects.MissingCount));
        script.Run("a = nil");
        Collect();
        Assert.Equal((used, 0), (objects.UsedCount, objects.MissingCount));
    }

    /// <summary>
    /// Each row is an expression and the text of its result or error. Lua does not call an equality
    /// metamethod to compare a userdata with nil, so held == nil stays false. The third row shows
    /// that two destroyed lamps remain distinct, and that one still works as a table key.
    /// </summary>
    [Theory]
    [InlineData("tostring(held)", "destroyed object")]
    [InlineData("held == nil", "false")]
    [InlineData("held == held and held ~= other and shelf[held]", "kept")]
    [InlineData("held.Label", "attempt to index Label on a nil value: the object was destroyed")]
    [InlineData("(held:SetEnable(true))", "calling 'SetEnable' on bad self (Lamp expected, got nil: the object was destroyed)")]
    [InlineData("Fixture.NameOf(held)", "Fixture.NameOf cannot use these arguments: got (nil: the object was destroyed)")]
    [InlineData("Fixture.Replace(held, Fixture.Last)", "nothing in the hall")]
    [InlineData("Fixture.Replace(held)", "nothing")]
    [InlineData("Fixture.CountMissing({ other, held, Fixture.Last })", "2")]
    [InlineData("Lamp.Join('-', 'a', held, 'b')", "a--b")]
    public void A_destroyed_object_that_a_script_holds_behaves_the_same_for_ever(string expression, string expected)
    {
        Lamp lamp = new("burnt out"), other = new("burnt out too");
        script.State.SetGlobal("held", lamp);
        script.State.SetGlobal("other", other);
        script.Run("shelf = { [held] = 'kept' }");
        Fixture.Last = new Fixture();
        EngineObject.DestroyNow(lamp);
        EngineObject.DestroyNow(other);
        Assert.Equal(2, objects.MissingCount);
        for (int frame = 0; frame < 100; frame++)
        {
            // pcall returns a flag and then the result or the error message. Taking the second
            // value lets one comparison serve both kinds of row.
            string text = (string)script.Run($"return tostring(select(2, pcall(function() return {expression} end)))")!;
            // Cuts off the position that Lua puts before an error: in [string "test.lua"]:1: the
            // part searched for is 5 characters long, so the message starts at place + 5. A plain
            // result has no such part and is kept whole.
            Assert.Equal(expected, text[(text.LastIndexOf("]:1: ") is >= 0 and var place ? place + 5 : 0)..]);
            Collect();
        }
        // The property is static and would carry the object over into later tests.
        Fixture.Last = null;
    }

    [Fact]
    public void A_destroyed_engine_object_is_pushed_as_nil()
    {
        Fixture.Last = new Lamp();
        EngineObject.DestroyNow(Fixture.Last);
        Assert.Equal(true, script.Run("return Fixture.Last == nil"));
        Fixture.Last = null;
    }

    [Fact]
    public void A_destroyed_object_and_its_own_callback_do_not_keep_each_other_alive()
    {
        var end = Make();
        // The lamp holds its callback, and the callback holds the lamp through a Lua variable, so
        // the cycle crosses both collectors. Alternating them lets each see what the other has let
        // go.
        for (int i = 0; i < 4; i++)
        {
            Collect();
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Assert.False(end.IsAlive);
        Assert.Equal((used, 0), (objects.UsedCount, objects.MissingCount));

        // In a frame of its own the local lamp is gone when the method returns. Inlined, it could
        // stay alive in the test's frame and the weak reference would not clear.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference Make()
        {
            var lamp = (Lamp)script.Run("local lamp = Lamp.New('a'); lamp.onSwitched = function() lamp.Label = 'on' end; return lamp")!;
            lamp.SetEnable(true);
            Assert.Equal("on", lamp.Label);
            EngineObject.DestroyNow(lamp);
            return new WeakReference(lamp);
        }
    }

    [Fact]
    public void Recording_keeps_the_name_and_trace_of_every_object_until_its_slot_is_free()
    {
        objects.StartRecording(() => "somewhere");
        object[] pushed = [new Uri("http://host/lamp"), TimeSpan.FromSeconds(3)];
        foreach (object each in pushed) script.State.SetGlobal(each.GetType().Name, each);
        foreach (object each in pushed)
        {
            // Searches the slots from 2 up to the last, for example 2 to 9 if there are 10. Single
            // also fails if an object takes two slots. Equals is needed because TimeSpan is a
            // boxed value.
            int slot = Enumerable.Range(2, objects.SlotCount - 2).Single(i => Equals(objects[i], each));
            Assert.Equal((each.ToString()!, "somewhere"), objects.RecordOf(slot));
            script.Run(each.GetType().Name + " = nil");
            Collect();
            Assert.Null(objects.RecordOf(slot));
        }
    }

    /// <summary>
    /// The nine lamps fill low slots, so a foreign userdata whose memory was misread as a slot
    /// number could hit one of them, and the call would go through instead of failing.
    /// </summary>
    [Fact]
    public void Userdata_of_other_libraries_is_not_read_as_an_object()
    {
        script.Run("lamps = {} for i = 1, 9 do lamps[i] = Lamp.New() end");   // a file's userdata holds a small number, as that of a lamp does
        foreach (string other in (string[])["newproxy()", "io.stdout", "io.tmpfile()"])
            Assert.Equal("test.lua:1: bad argument #1 to 'Lamp.SetEnable' (Lamp expected, got userdata: write object:SetEnable(...) with a colon)",
                script.Fail($"Lamp.SetEnable({other}, true)"));
    }
}
