/*
 * Makes Lamp and Fixture usable from Lua through hand-laid native functions. Each Register
 * describes one class to LuaRegister, with function pointers to the static methods below it. When
 * a script uses a member, Lua calls such a method with its stack: LuaArg and LuaIs read the
 * arguments from index 1, LuaStack.Push adds the results, and the returned int says how many there
 * are. An exception must not leave an UnmanagedCallersOnly method, so the catch blocks hand it to
 * LuaError.Fail and return what that gives.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using EbonEngine;

namespace Scripting.Tests;

public delegate void LampSwitched(Lamp lamp, bool on);

/// <summary>
/// The gap before 5 shows whether scripts get the value of a member or only its place in the list.
/// </summary>
public enum Glow { None, Soft, Hard = 5 }

/// <summary>A class with one member of each kind that scripts can meet.</summary>
public class Lamp : Fixture
{
    public class Bulb { public int Watts = 40; }

    /// <summary>
    /// Counts both constructors, since the one with a label runs the other first.
    /// </summary>
    public static int Made;
    public const int MaxWatts = 100;
    public bool isLit;
    public LampSwitched? onSwitched;
    public Glow glow;
    public Bulb? bulb;
    public string? Label { get; set; }
    public Vector3 Position { get; set; }
    /// <summary>
    /// Computed on each read: 0 without a bulb, 40 with a new one.
    /// </summary>
    public int Watts => bulb?.Watts ?? 0;

    public Lamp() => Made++;
    public Lamp(string label) : this() => Label = label;

    /// <summary>
    /// The state changes before the callback runs, so a callback sees the new value, and one that
    /// throws leaves it set.
    /// </summary>
    public void SetEnable(bool on) { isLit = on; onSwitched?.Invoke(this, on); }
    public static Lamp Begin(string label, bool on) => new(label) { isLit = on };
    public float Mix(float a, float b) => a + b;
    public string Mix(string a, string b) => a + b;
    public void GetSize(out int width, out int height) { width = 3; height = 4; }
    public static string Join(string separator, params object?[] parts) => string.Join(separator, parts);
    public static int Sum(int[] numbers) => numbers.Sum();
    public void Break() => throw new InvalidOperationException("the lamp is broken");
}

public class Fixture : EngineObject
{
    public static Fixture? Last;
    public string Room = "hall";
    /// <summary>
    /// GetType gives the class at run time, so a lamp in the default room answers "hall: Lamp"
    /// although the method belongs to Fixture.
    /// </summary>
    public string Describe() => $"{Room}: {GetType().Name}";
}

/// <summary>
/// What the wrap generator writes for <see cref="Lamp"/>: the pattern for every kind of member. Each native function
/// is one try block that reads the arguments, calls and pushes; the catch names the function as scripts know it.
/// </summary>
static unsafe class LampWrap
{
    public static void Register(nint L)
    {
        // Names the class and its base, Fixture, whose members have their own wrap below. The
        // registrations up to EndClass belong to this class, so their place between the two calls
        // matters.
        LuaRegister.BeginClass(L, typeof(Lamp), typeof(Fixture), "Lamp");
        // The number in results must agree with what the native function returns on success: 1
        // here, 0 for SetEnable. Change both together.
        LuaRegister.Function(L, "New", &New, results: 1);
        LuaRegister.Function(L, "SetEnable", &SetEnable, results: 0);
        LuaRegister.Function(L, "Begin", &Begin, results: 1);
        LuaRegister.Function(L, "Mix", &Mix, results: 1);
        // Returns two values and is registered without a number of results.
        LuaRegister.Function(L, "GetSize", &GetSize);
        LuaRegister.Function(L, "Join", &Join, results: 1);
        LuaRegister.Function(L, "Sum", &Sum, results: 1);
        LuaRegister.Function(L, "Break", &Break, results: 0);
        LuaRegister.Function(L, "__eq", &LuaWrap.Equal);
        LuaRegister.Function(L, "__tostring", &LuaWrap.Text);
        LuaRegister.Variable(L, "Made", &get_Made, &set_Made);
        LuaRegister.Variable(L, "isLit", &get_isLit, &set_isLit);
        LuaRegister.Variable(L, "onSwitched", &get_onSwitched, &set_onSwitched);
        LuaRegister.Variable(L, "glow", &get_glow, &set_glow);
        LuaRegister.Variable(L, "bulb", &get_bulb, &set_bulb);
        LuaRegister.Variable(L, "Label", &get_Label, &set_Label);
        LuaRegister.Variable(L, "Position", &get_Position, &set_Position);
        // Watts has no setter in C#, so null stands in its place.
        LuaRegister.Variable(L, "Watts", &get_Watts, null);
        // A constant is registered by its value, 100, and needs no native getter.
        LuaRegister.Constant(L, "MaxWatts", Lamp.MaxWatts);
        LuaRegister.Function(L, "GetClassType", &GetClassType);
        LuaRegister.EndClass(L);
    }

    // Constructors: chosen by count, then by types.
    [UnmanagedCallersOnly]
    static int New(nint L)
    {
        try
        {
            // With no arguments the first constructor runs, with one string the second. Anything
            // else, such as two arguments, falls through to the throw, which the catch below turns
            // into a script error.
            int count = LuaIs.Count(L);
            if (count == 0) { LuaStack.Push(L, new Lamp()); return 1; }
            if (count == 1 && LuaIs.String(L, 1)) { LuaStack.Push(L, new Lamp(LuaArg.String(L, 1)!)); return 1; }
            throw LuaError.NoConstructor();
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.New"); }
    }

    // An instance method. The receiver is argument 1 and counts.
    [UnmanagedCallersOnly]
    static int SetEnable(nint L)
    {
        try
        {
            // lamp:SetEnable(true) passes the lamp and true, which makes two. The count is checked
            // first, so the reads below can rely on both positions being there.
            LuaArg.Count(L, 2);
            var self = LuaArg.Self<Lamp>(L);
            self.SetEnable(LuaArg.Bool(L, 2));
            return 0;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.SetEnable"); }
    }

    // A static method with a result.
    [UnmanagedCallersOnly]
    static int Begin(nint L)
    {
        try
        {
            // A static method has no receiver, so its own first parameter is argument 1. The two
            // expected here are label and state.
            LuaArg.Count(L, 2);
            LuaStack.Push(L, Lamp.Begin(LuaArg.String(L, 1)!, LuaArg.Bool(L, 2)));
            return 1;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.Begin"); }
    }

    // Overloads, in the order of their declaration.
    [UnmanagedCallersOnly]
    static int Mix(nint L)
    {
        try
        {
            // Three means the receiver and two operands. The types of arguments 2 and 3 choose the
            // overload: 1 and 2 give 3, 'a' and 'b' give "ab". The first test that fits wins, so
            // the order of the blocks decides where a value would pass both.
            int count = LuaIs.Count(L);
            if (count == 3 && LuaIs.Number(L, 2) && LuaIs.Number(L, 3))
            {
                LuaStack.Push(L, LuaArg.Self<Lamp>(L).Mix(LuaArg.Float(L, 2), LuaArg.Float(L, 3)));
                return 1;
            }
            if (count == 3 && LuaIs.String(L, 2) && LuaIs.String(L, 3))
            {
                LuaStack.Push(L, LuaArg.Self<Lamp>(L).Mix(LuaArg.String(L, 2)!, LuaArg.String(L, 3)!));
                return 1;
            }
            // Thrown inside the try on purpose: the catch gives it the name Lamp.Mix and reports
            // it like any other failure.
            throw LuaError.NoOverload();
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.Mix"); }
    }

    // Out parameters: the script passes placeholders and gets the values after the result.
    [UnmanagedCallersOnly]
    static int GetSize(nint L)
    {
        try
        {
            // Counts the receiver and one placeholder for each out parameter. The placeholders are
            // only counted, their values are not read.
            LuaArg.Count(L, 3);
            LuaArg.Self<Lamp>(L).GetSize(out int width, out int height);
            // The order of the pushes is the order in which the script receives the values: 3 for
            // the width, then 4 for the height. The returned 2 must match the number of pushes.
            LuaStack.Push(L, width);
            LuaStack.Push(L, height);
            return 2;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.GetSize"); }
    }

    // A parameter array: no exact count, but at least what stands before it.
    [UnmanagedCallersOnly]
    static int Join(nint L)
    {
        try
        {
            // Only the separator is required. The parts are taken from argument 2 onwards, so
            // Join('-', 'a', 'b') gives "a-b".
            LuaArg.CountFrom(L, 1);
            LuaStack.Push(L, Lamp.Join(LuaArg.String(L, 1)!, LuaArg.Rest<object?>(L, 2)));
            return 1;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.Join"); }
    }

    [UnmanagedCallersOnly]
    static int Sum(nint L)
    {
        try
        {
            LuaArg.Count(L, 1);
            // The table is converted to an int array before the call, so Sum({1, 2, 3}) gives 6. A
            // null array would make Sum throw, and the catch would turn that into a script error.
            LuaStack.Push(L, Lamp.Sum(LuaArg.Array<int>(L, 1)!));
            return 1;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.Sum"); }
    }

    [UnmanagedCallersOnly]
    static int Break(nint L)
    {
        try
        {
            LuaArg.Count(L, 1);
            // The method throws on every call, so control goes straight to the catch and the
            // return below is not reached. This is the path by which a C# exception becomes a Lua
            // error.
            LuaArg.Self<Lamp>(L).Break();
            return 0;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.Break"); }
    }

    // Variables of the class itself: argument 1 is ignored.
    [UnmanagedCallersOnly]
    static int get_Made(nint L)
    {
        try { LuaStack.Push(L, Lamp.Made); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.Made"); }
    }

    [UnmanagedCallersOnly]
    static int set_Made(nint L)
    {
        // The new value is argument 2, the same position as in the setters of object variables,
        // although no receiver is read here.
        try { Lamp.Made = LuaArg.Int(L, 2); return 0; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.Made"); }
    }

    // Variables of an object. The name makes the error "attempt to index isLit on a nil value".
    [UnmanagedCallersOnly]
    static int get_isLit(nint L)
    {
        try { LuaStack.Push(L, LuaArg.Self<Lamp>(L, "isLit").isLit); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.isLit"); }
    }

    [UnmanagedCallersOnly]
    static int set_isLit(nint L)
    {
        // C# evaluates the receiver before the right-hand side, so a wrong receiver is reported
        // before a wrong value. The other setters of object variables follow the same order.
        try { LuaArg.Self<Lamp>(L, "isLit").isLit = LuaArg.Bool(L, 2); return 0; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.isLit"); }
    }

    // Delegates: a Lua function becomes one; scripts read their own function back.
    [UnmanagedCallersOnly]
    static int get_onSwitched(nint L)
    {
        try { LuaStack.Push(L, LuaArg.Self<Lamp>(L, "onSwitched").onSwitched); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.onSwitched"); }
    }

    [UnmanagedCallersOnly]
    static int set_onSwitched(nint L)
    {
        try
        {
            // The outer lambda receives the Lua function as f and builds the delegate from it. The
            // inner one keeps f and passes both arguments on at each switch, so f must stay
            // callable as long as the lamp holds the delegate.
            LuaArg.Self<Lamp>(L, "onSwitched").onSwitched =
                LuaArg.Callback<LampSwitched>(L, 2, static f => (lamp, on) => f.Call(lamp, on));
            return 0;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.onSwitched"); }
    }

    // Enumerations are numbers.
    [UnmanagedCallersOnly]
    static int get_glow(nint L)
    {
        try { LuaStack.Push(L, LuaArg.Self<Lamp>(L, "glow").glow); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.glow"); }
    }

    [UnmanagedCallersOnly]
    static int set_glow(nint L)
    {
        // The script passes a number, for example 5 for Hard, and the type argument says which
        // enumeration it becomes.
        try { LuaArg.Self<Lamp>(L, "glow").glow = LuaArg.Enum<Glow>(L, 2); return 0; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.glow"); }
    }

    [UnmanagedCallersOnly]
    static int get_bulb(nint L)
    {
        try { LuaStack.Push(L, LuaArg.Self<Lamp>(L, "bulb").bulb); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.bulb"); }
    }

    [UnmanagedCallersOnly]
    static int set_bulb(nint L)
    {
        // The lamp keeps a reference to the bulb itself, so a later change of the bulb's Watts
        // shows in Lamp.Watts as well.
        try { LuaArg.Self<Lamp>(L, "bulb").bulb = LuaArg.Object<Lamp.Bulb>(L, 2); return 0; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.bulb"); }
    }

    [UnmanagedCallersOnly]
    static int get_Label(nint L)
    {
        try { LuaStack.Push(L, LuaArg.Self<Lamp>(L, "Label").Label); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.Label"); }
    }

    [UnmanagedCallersOnly]
    static int set_Label(nint L)
    {
        // Label may be null, so the result of LuaArg.String is stored without the null-forgiving
        // mark that the methods with required strings use.
        try { LuaArg.Self<Lamp>(L, "Label").Label = LuaArg.String(L, 2); return 0; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.Label"); }
    }

    [UnmanagedCallersOnly]
    static int get_Position(nint L)
    {
        // Vector3 is a struct, so the property returns a copy. A script that changes a component
        // of it must assign the vector to Position again for the lamp to move.
        try { LuaStack.Push(L, LuaArg.Self<Lamp>(L, "Position").Position); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.Position"); }
    }

    [UnmanagedCallersOnly]
    static int set_Position(nint L)
    {
        try { LuaArg.Self<Lamp>(L, "Position").Position = LuaArg.Vector3(L, 2); return 0; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.Position"); }
    }

    [UnmanagedCallersOnly]
    static int get_Watts(nint L)
    {
        try { LuaStack.Push(L, LuaArg.Self<Lamp>(L, "Watts").Watts); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Lamp.Watts"); }
    }

    [UnmanagedCallersOnly]
    static int GetClassType(nint L)
    {
        // Reads no arguments, so it gives the same type object however it is called.
        LuaStack.Push(L, typeof(Lamp));
        return 1;
    }
}

static unsafe class FixtureWrap
{
    public static void Register(nint L)
    {
        // Follows the same pattern one level up: the base is EngineObject, and what is registered
        // here is what Lamp builds on.
        LuaRegister.BeginClass(L, typeof(Fixture), typeof(EngineObject), "Fixture");
        LuaRegister.Function(L, "Describe", &Describe);
        LuaRegister.Function(L, "__eq", &LuaWrap.Equal);
        LuaRegister.Function(L, "__tostring", &LuaWrap.Text);
        LuaRegister.Variable(L, "Room", &get_Room, &set_Room);
        // The null makes Last read-only for scripts, although C# code can assign the field.
        LuaRegister.Variable(L, "Last", &get_Last, null);
        LuaRegister.EndClass(L);
    }

    [UnmanagedCallersOnly]
    static int Describe(nint L)
    {
        // The type argument is Fixture, not the exact class, so the cast also holds for a Lamp,
        // which derives from it.
        try { LuaArg.Count(L, 1); LuaStack.Push(L, LuaArg.Self<Fixture>(L).Describe()); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Fixture.Describe"); }
    }

    [UnmanagedCallersOnly]
    static int get_Room(nint L)
    {
        try { LuaStack.Push(L, LuaArg.Self<Fixture>(L, "Room").Room); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Fixture.Room"); }
    }

    [UnmanagedCallersOnly]
    static int set_Room(nint L)
    {
        try { LuaArg.Self<Fixture>(L, "Room").Room = LuaArg.String(L, 2)!; return 0; }
        catch (Exception e) { return LuaError.Fail(L, e, "Fixture.Room"); }
    }

    [UnmanagedCallersOnly]
    static int get_Last(nint L)
    {
        // A static field, so unlike get_Room it reads no receiver from the stack.
        try { LuaStack.Push(L, Fixture.Last); return 1; }
        catch (Exception e) { return LuaError.Fail(L, e, "Fixture.Last"); }
    }
}
