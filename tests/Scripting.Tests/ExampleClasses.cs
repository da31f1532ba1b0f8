/*
 * Defines the engine classes that the script tests use as their subject. Lamp derives from Fixture
 * and offers overloads, out parameters, a parameter array, a delegate and an enumeration, with
 * results simple enough to predict. ExampleClasses.All names both for registration.
 */
using System.Numerics;
using EbonEngine;

namespace Scripting.Tests;

public delegate void LampSwitched(Lamp lamp, bool on);

/// <summary>
/// The gap before 5 tells the value of a member from its place in the list.
/// </summary>
public enum Glow { None, Soft, Hard = 5 }

/// <summary>A class with one member of each kind that scripts can use.</summary>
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
    public int Watts => bulb?.Watts ?? 0;

    public Lamp() => Made++;
    public Lamp(string label) : this() => Label = label;

    // Engine objects have no constructor in Lua, so a class offers a factory method.
    public static Lamp New() => new();
    public static Lamp New(string label) => new(label);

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
    public static string Replace(Fixture? old) => old == null ? "nothing" : old.Room;
    /// <summary>
    /// Uses the overload above for the first half: null and a fixture in the default room give
    /// "nothing in the hall".
    /// </summary>
    public static string Replace(Fixture? old, Fixture next) => $"{Replace(old)} in the {next.Room}";
    public static string NameOf(Fixture fixture) => fixture.Name;
    public static int CountMissing(Fixture?[] fixtures) => fixtures.Count(static fixture => fixture == null);
    public string Describe() => $"{Room}: {GetType().Name}";
}

/// <summary>The classes registered for these tests.</summary>
static partial class ExampleClasses
{
    [LuaClasses("Lamp Fixture")]
    public static partial (string? Module, string Name, Action<nint>? Register)[] All { get; }
}
