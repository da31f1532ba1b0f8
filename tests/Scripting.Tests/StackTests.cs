/*
 * Reads Lua values straight from the stack, without a generated wrap in between. Push evaluates an
 * expression and leaves its single result on top. Nothing is popped, so the indexes 1, 2 and 3 in
 * a test simply count what it has pushed so far. Each test has a state of its own and therefore
 * starts with an empty count.
 */
using System.Numerics;
using EbonEngine;

namespace Scripting.Tests;

/// <summary>Tests of the readers and type checks for run-time types, on values that a script leaves on the stack.</summary>
public sealed class StackTests : IDisposable
{
    readonly Script script = new();
    /// <summary>
    /// Valid only until the script is disposed. It is set in the constructor because a field
    /// initializer cannot read another instance field.
    /// </summary>
    readonly nint L;
    public StackTests() => L = script.State.L;
    public void Dispose() => script.Dispose();

    /// <summary>
    /// The chunk is called with no arguments and for exactly one result, so the stack grows by one
    /// even if the expression yields nothing or several values. A syntax or run-time error fails
    /// the test here.
    /// </summary>
    void Push(string text)
    {
        Assert.True(LuaNative.LoadBuffer(L, System.Text.Encoding.UTF8.GetBytes("return " + text), "stack"));
        Assert.True(LuaNative.ProtectedCall(L, 0, 1));
    }

    /// <summary>
    /// A vector is recognized by what its key 'class' gives, also through a metatable, and not by
    /// its components: {} fits no vector, and Vector3.zero fits neither Vector2 nor Vector4. The
    /// number 1 also fits bool, while the string '1' fits no number type.
    /// </summary>
    [Theory]
    [InlineData("nil", new[] { typeof(object) })]
    [InlineData("true", new[] { typeof(object), typeof(bool) })]
    [InlineData("1", new[] { typeof(object), typeof(bool), typeof(int), typeof(double) })]
    [InlineData("'1'", new[] { typeof(object), typeof(string) })]
    [InlineData("{}", new[] { typeof(object), typeof(int[]), typeof(LuaTable) })]
    [InlineData("Vector3.zero", new[] { typeof(object), typeof(int[]), typeof(LuaTable), typeof(Vector3) })]
    [InlineData("setmetatable({}, { __index = function(_, key) return key == 'class' and 'Color' end })",
        new[] { typeof(object), typeof(int[]), typeof(LuaTable), typeof(Color) })]
    [InlineData("print", new[] { typeof(object), typeof(LuaFunction) })]
    [InlineData("Lamp.New()", new[] { typeof(object), typeof(Lamp), typeof(Fixture), typeof(EngineObject) })]
    [InlineData("Lamp.GetClassType()", new[] { typeof(object), typeof(Type) })]
    public void A_value_fits_exactly_these_types(string text, Type[] fitting)
    {
        Push(text);
        // The filter keeps this order, and the comparison is by sequence, so the rows above must
        // name their types in the same order.
        Type[] all = [typeof(object), typeof(bool), typeof(int), typeof(double), typeof(string), typeof(int[]), typeof(LuaTable),
            typeof(Vector2), typeof(Vector3), typeof(Vector4), typeof(Quaternion), typeof(Color), typeof(Ray),
            typeof(LuaFunction), typeof(Lamp), typeof(Fixture), typeof(EngineObject), typeof(Type), typeof(Glow)];
        Assert.Equal(fitting, all.Where(type => LuaStack.CheckType(L, type, 1)));
        Assert.Equal(text == "nil", LuaStack.CheckType(L, null, 1));
    }

    /// <summary>
    /// Booleans take the .NET spelling "True" rather than Lua's "true", and nil becomes null rather
    /// than the text "nil".
    /// </summary>
    [Theory]
    [InlineData("nil", null)]
    [InlineData("true", "True")]
    [InlineData("0.5", "0.5")]
    [InlineData("'a'", "a")]
    [InlineData("setmetatable({}, { __tostring = function() return 'own' end })", "own")]
    [InlineData("Lamp.GetClassType()", "Scripting.Tests.Lamp")]
    public void Any_value_converts_to_a_string(string text, string? expected)
    {
        Push(text);
        Assert.Equal(expected, LuaStack.GetLuaString(L, 1));
    }

    [Fact]
    public void Arrays_are_read_up_to_the_first_nil()
    {
        Push("{ 'a', 2, true, nil, 'e', 'f', 'g', 'h' }");   // for the operator # it has 8 elements
        // Reading stops at the nil in fourth place, so 3 elements come back, converted to text one
        // by one.
        Assert.Equal(["a", "2", "True"], LuaArg.Array<string>(L, 1)!);
        var error = Assert.Throws<LuaCallException>(() => LuaArg.Array<float>(L, 1));
        Assert.Equal("invalid arguments to method: {0}, pos 1: a table of number values expected", error.Message);
        // The table still lies at index 1, which puts this number at index 2 and the array below
        // at index 3.
        Push("7");
        Assert.Throws<LuaCallException>(() => LuaArg.Array<string>(L, 2));
        LuaStack.Push(L, new[] { 1, 2 });
        Assert.Equal([1, 2], LuaArg.Array<int>(L, 3)!);
        // A .NET array is read only as its own element type; unlike the numbers in a Lua table,
        // its ints are not converted to float.
        Assert.Throws<LuaCallException>(() => LuaArg.Array<float>(L, 3));
    }

    [Fact]
    public void A_component_that_a_vector_lacks_is_0()
    {
        Assert.Equal(new Vector3(3, 4, 0), script.Run("local lamp = Lamp.New() lamp.Position = Vector2.New(3, 4) return lamp.Position"));
        // A table without a class is read by its keys as well, and z and w, which it lacks, become
        // 0.
        Push("{ x = 3, y = 4 }");
        Assert.Equal((new(3, 4, 0), new(3, 4, 0, 0)), (LuaArg.Vector3(L, 1), LuaArg.Vector4(L, 1)));
    }

    [Fact]
    public void Objects_are_checked_by_class_and_nil_is_null()
    {
        var lamp = new Lamp("a");
        LuaStack.Push(L, lamp);
        LuaStack.PushNil(L);
        Assert.Same(lamp, LuaStack.GetObject(L, 1, typeof(Fixture)));
        Assert.Null(LuaStack.GetObject(L, 2, typeof(Fixture)));
        Assert.Equal("Type expected, got Lamp", Assert.Throws<LuaArgumentException>(() => LuaStack.GetTypeObject(L, 1)).Message);
        Assert.Equal("Type expected, got Lamp", Assert.Throws<LuaArgumentException>(() => LuaStack.GetObject(L, 1, typeof(Type))).Message);
        EngineObject.DestroyNow(lamp);
        // The userdata at index 1 is the same as before. Once its lamp is destroyed it reads as
        // null where an object may be missing, but GetReceiver throws, since a method needs an
        // object to run on.
        Assert.Null(LuaStack.GetObject(L, 1, typeof(Fixture)));
        Assert.Equal("Lamp expected, got nil", Assert.Throws<LuaArgumentException>(() => LuaStack.GetReceiver(L, 1, "Lamp")).Message);
    }

    /// <summary>
    /// 4294967295 is 2^32 - 1, whose low 32 bits are all ones: as an int that is -1, as a uint the
    /// maximum, and a long holds it unchanged. -1.9 is first cut towards zero to -1, which has the
    /// same low bits. Strings are parsed as numbers, with spaces and hexadecimal digits allowed.
    /// </summary>
    [Theory]
    [InlineData("4294967295", -1, uint.MaxValue, 4294967295L)]
    [InlineData("-1.9", -1, uint.MaxValue, -1L)]
    [InlineData("' 0x10 '", 16, 16u, 16L)]
    public void Integers_keep_their_low_bits(string text, int expected, uint unsigned, long wide)
    {
        Push(text);
        Assert.Equal((expected, unsigned, wide), (LuaArg.Int(L, 1), LuaArg.UInt(L, 1), LuaArg.Long(L, 1)));
        // The generic reader has to agree with the typed ones above.
        Assert.Equal((expected, unsigned, wide), (LuaStack.Get<int>(L, 1), LuaStack.Get<uint>(L, 1), LuaStack.Get<long>(L, 1)));
    }
}
