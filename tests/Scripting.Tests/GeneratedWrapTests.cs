/*
 * Runs one-line Lua snippets against the wrappers of the fixture types declared here and compares
 * either the returned value or the error text. The constructor registers the entries of Classes
 * inside an open global module, so each test case starts with a new script that knows them. The
 * fixtures hold little logic, because each member stands for one shape of signature or storage
 * that has to cross the border between Lua and C#. One theory covers calls that succeed, the other
 * covers the wording of rejected ones.
 */
using System.ComponentModel;
using EbonEngine;
using Scripting.Markers;

namespace Scripting.Tests;

/// <summary>
/// Lua reaches the closed type as Shared_Meter and its static methods through Meter as well. The
/// test compares both routes and expects the same object.
/// </summary>
public class Shared<T> where T : class, new()
{
    public static T Instance { get; } = new();
    public static T GetInstance() => Instance;
}

/// <summary>
/// The implicit conversion is what lets a script pass a plain string where a Unit is wanted, as in
/// Meter.In('metres').
/// </summary>
public readonly record struct Unit(string Name)
{
    public static implicit operator Unit(string name) => new(name);
}

public class Meter : Shared<Meter>
{
    public class Reading { public int Value = 7; }

    /// <summary>
    /// Scripts pass the underlying number, so 0 selects Slow and 1 selects Fast.
    /// </summary>
    public enum Mode { Slow, Fast }

    public struct Span2
    {
        public int From, To;
        /// <summary>
        /// Changes the struct in place, so the script's own value must see the change: From 1 plus
        /// To 4 gives the expected 5.
        /// </summary>
        public void Grow(int by) => To += by;
    }

    /// <summary>
    /// The attributes on this field and the next keep them out of Lua, where both names read as
    /// nil.
    /// </summary>
    [HideFromLuaAttribute] public int Secret = 1;
    [EditorBrowsable(EditorBrowsableState.Never)] public int Inner = 2;
    public int? Limit = 4;
    /// <summary>
    /// The @ only escapes the C# keyword; the script uses the plain name event.
    /// </summary>
    public int @event = 5;
    /// <summary>
    /// Being readonly it can be read from Lua, while an assignment is answered with "no variable
    /// Serial that can be set".
    /// </summary>
    public readonly int Serial;
    /// <summary>
    /// Has no getter, so the test reads the written 9 back through Limit, which also accepts nil as
    /// null.
    /// </summary>
    public int Dial { set => Limit = value; }
    public Meter? Next;

    public Meter() { }
    public Meter(int serial) => Serial = serial;

    /// <summary>
    /// Separates an omitted argument from an explicit nil: Scale(2) gives "2 Fast none", while
    /// Scale(2, 0, nil) gives "2 Slow null".
    /// </summary>
    public string Scale(float by, Mode mode = Mode.Fast, string? label = "none") => $"{by} {mode} {label ?? "null"}";
    /// <summary>
    /// Lua has no ref parameters, so the new total comes back as a second result: Bump(2, 40)
    /// returns 2 and 42.
    /// </summary>
    public int Bump(int by, ref int total) { total += by; return by; }
    public int Attach(Meter? other) => other == null ? 0 : 1;
    public int Attach(Meter? other, int count) => other == null ? 0 : count;
    /// <summary>
    /// Unlike in Attach, the parameter is not nullable, and a nil is reported as "cannot use these
    /// arguments".
    /// </summary>
    public int SerialOf(Meter other) => other.Serial;
    public string Write(int number) => "number " + number;
    /// <summary>
    /// Hidden from Lua, so Write('x') must fail with "number expected" and not fall through to this
    /// overload.
    /// </summary>
    [HideFromLuaAttribute] public string Write(string text) => "text " + text;
    public int Map(Func<int, int> change) => change(3);
    public static int Total(IReadOnlyList<int> numbers) => numbers.Sum();
    /// <summary>
    /// The test text has a zero byte in the middle and must still count three bytes here and three
    /// from Bytes, 6 in all.
    /// </summary>
    public static int Length(ReadOnlySpan<byte> bytes) => bytes.Length;
    public static ReadOnlySpan<byte> Bytes() => "a\0b"u8;
    public static string In(Unit unit) => unit.Name;
    /// <summary>
    /// Works on the Lua stack directly: it pushes its own results and returns how many there are.
    /// Raw(1) pushes 2 and "raw", which the script joins to "raw2".
    /// </summary>
    public static int Raw(CallingScript L) { LuaStack.Push(L, LuaArg.Int(L, 1) + 1); LuaStack.Push(L, "raw"); return 2; }
    public static string Mixed(params int[] numbers) => "numbers " + numbers.Length;
    /// <summary>
    /// The type of the first argument decides between the two overloads, and rest excludes it, so
    /// Mixed('a', 1, {}) counts 2.
    /// </summary>
    public static string Mixed(string text, params object?[] rest) => "text " + rest.Length;
    /// <summary>
    /// An open generic method is not offered to scripts; the test expects nil under this name.
    /// </summary>
    public T Generic<T>(T value) => value;
}

/// <summary>
/// Adds an overload to an inherited name. Write(true) lands here, and Write(1) must still find the
/// method of Meter.
/// </summary>
public class FineMeter : Meter
{
    public string Write(bool flag) => "flag " + flag;
}

public static class Tools
{
    public static int Twice(this int number) => number * 2;
}

public sealed partial class GeneratedWrapTests : IDisposable
{
    /// <summary>
    /// Nested types are named with a dot, and the closed generic Shared&lt;Meter&gt; with an
    /// underscore.
    /// </summary>
    [LuaClasses("Meter FineMeter Tools Shared_Meter Meter.Reading Meter.Span2")]
    static partial (string? Module, string Name, Action<nint> Register)[] Classes { get; }

    readonly Script script = new();
    public void Dispose() => script.Dispose();

    public GeneratedWrapTests()
    {
        nint L = script.State.L;
        // This outer module stays open during the whole loop and is closed after it. A class with
        // its own module opens and closes that one in between, so the calls must stay paired.
        LuaRegister.OpenModule(L, null);
        foreach (var (module, _, register) in Classes)
        {
            if (module is not null) LuaRegister.OpenModule(L, module);
            register(L);
            if (module is not null) LuaRegister.CloseModule(L);
        }
        LuaRegister.CloseModule(L);
    }

    /// <summary>
    /// Lua numbers arrive as doubles, hence 3.0 and not 3 in the expected values.
    /// </summary>
    [Theory]
    [InlineData("return Meter.New(3).Serial", 3.0)]
    [InlineData("return Meter.GetInstance() == Shared_Meter.Instance", true)]
    [InlineData("return Meter.Reading.New().Value", 7.0)]
    [InlineData("return Tools.Twice(4)", 8.0)]
    [InlineData("return Meter.New():Scale(2) .. ', ' .. Meter.New():Scale(2, 0, nil)", "2 Fast none, 2 Slow null")]
    [InlineData("local by, total = Meter.New():Bump(2, 40); return by .. ' ' .. total", "2 42")]
    [InlineData("return Meter.New():Attach(nil) + Meter.New():Attach(Meter.New(), 5)", 5.0)]
    [InlineData("return Meter.New():Map(function(x) return x * 2 end)", 6.0)]
    [InlineData("return Meter.Total({1, 2, 3})", 6.0)]
    [InlineData("return Meter.Length('a\\0b') + #Meter.Bytes()", 6.0)]
    [InlineData("return Meter.In('metres')", "metres")]
    [InlineData("local n, text = Meter.Raw(1); return text .. n", "raw2")]
    [InlineData("return Meter.Mixed(1, 2) .. ', ' .. Meter.Mixed('a', 1, {})", "numbers 2, text 2")]
    [InlineData("local m = Meter.New(); m.event = m.event + 1; return m.event", 6.0)]
    [InlineData("local m = Meter.New(); m.Dial = 9; local l = m.Limit; m.Limit = nil; return l .. tostring(m.Limit)", "9nil")]
    [InlineData("local s = Meter.Span2.New(); s.From = 1; s:Grow(4); return s.From + s.To", 5.0)]
    [InlineData("local m = Meter.New(); return m.Secret == nil and m.Inner == nil and m.Generic == nil", true)]
    [InlineData("return FineMeter.New():Write(true) .. ', ' .. FineMeter.New():Write(1)", "flag True, number 1")]
    public void Members_of_every_kind_are_marshalled(string text, object expected) => Assert.Equal(expected, script.Run(text));

    /// <summary>
    /// The rows leave out the "test.lua:1: " prefix, which the assertion adds. With a colon the
    /// object counts as an argument too, so Scale() is reported as taking '1' arguments while the
    /// hint says "not 0".
    /// </summary>
    [Theory]
    [InlineData("Meter.New({})", "invalid arguments to ctor method: Meter.New: bad argument #1 (number expected, got table)")]
    [InlineData("Meter.New(1, 2)", "invalid arguments to ctor method: Meter.New: got (number, number)")]
    [InlineData("Meter.New():Attach('x')", "invalid arguments to method: Meter.Attach: bad argument #1 (Meter expected, got string)")]
    [InlineData("Meter.Attach('x', nil)", "bad argument #1 to 'Meter.Attach' (Meter expected, got string: write object:Attach(...) with a colon)")]
    [InlineData("Meter.New().Write(1)", "no overload for method 'Meter.Write' takes '1' arguments: write object:Write(...) with a colon")]
    [InlineData("Meter.New().Attach()", "invalid arguments to method: Meter.Attach: write object:Attach(...) with a colon")]
    [InlineData("Meter.New().Write(Vector3.zero, 1)", "bad argument #1 to 'Meter.Write' (Meter expected, got Vector3: write object:Write(...) with a colon)")]
    [InlineData("Meter:Write(1)", "calling 'Write' on bad self (Meter expected, got table: call it on an object, not on the class)")]
    [InlineData("Meter:In()", "calling 'In' on bad self (string expected, got table: write Meter.In(...) with a dot)")]
    [InlineData("Meter.New():In('metres')", "no overload for method 'Meter.In' takes '2' arguments: it takes 1, not 2: write Meter.In(...) with a dot")]
    [InlineData("Meter.New():SerialOf(nil)", "Meter.SerialOf cannot use these arguments: got (nil)")]
    [InlineData("Meter.New():Map(5)", "bad argument #1 to 'Meter.Map' (function expected, got number)")]
    [InlineData("Meter.New():Scale()", "no overload for method 'Meter.Scale' takes '1' arguments: besides the object it takes 1 to 3, not 0")]
    [InlineData("Meter.New():Scale(1, 2, 'a', 4)", "no overload for method 'Meter.Scale' takes '5' arguments: besides the object it takes 1 to 3, not 4")]
    [InlineData("Meter.New():Write('x')", "bad argument #1 to 'Meter.Write' (number expected, got string)")]
    [InlineData("Meter.New().Serial = 1", "class Meter has no variable Serial that can be set")]
    public void Arguments_of_the_wrong_type_are_rejected(string text, string expected) => Assert.Equal("test.lua:1: " + expected, script.Fail(text));
}
