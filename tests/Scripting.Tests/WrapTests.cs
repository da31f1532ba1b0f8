namespace Scripting.Tests;

public sealed class WrapTests : IDisposable
{
    readonly Script script = new();
    public void Dispose() => script.Dispose();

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

    [Theory]
    [InlineData("Lamp.New():SetEnable()", "test.lua:1: no overload for method 'Lamp.SetEnable' takes '1' arguments")]
    [InlineData("Lamp.New():SetEnable(1)", "test.lua:1: bad argument #1 to 'Lamp.SetEnable' (boolean expected, got number)")]
    [InlineData("Lamp.SetEnable(nil, true)", "test.lua:1: bad argument #1 to 'Lamp.SetEnable' (Lamp expected, got nil)")]
    [InlineData("Lamp.New():Mix({}, 1)", "test.lua:1: invalid arguments to method: Lamp.Mix")]
    [InlineData("\nLamp.New(1, 2)", "test.lua:2: invalid arguments to ctor method: Lamp.New")]
    [InlineData("return Lamp.isLit", "test.lua:1: attempt to index isLit on a nil value")]
    [InlineData("Lamp.New():Break()", "test.lua:1: the lamp is broken")]
    [InlineData("Lamp.New().Watts = 1", "test.lua:1: class Lamp has no variable Watts that can be set")]
    public void A_failing_call_is_an_error_at_the_scripts_line(string text, string expected) => Assert.Equal(expected, script.Fail(text));
}
