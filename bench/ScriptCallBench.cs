using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using BenchmarkDotNet.Attributes;
using Scripting;

namespace Bench;

/// <summary>
/// The cost of calls between scripts and native code. The baseline is a raw native function without a wrap, which reads its two numbers
/// unchecked. Each script loops 10,000 times; times are per call.
/// </summary>
[ShortRunJob, MemoryDiagnoser]
public unsafe class ScriptCallBench
{
    const int Calls = 10_000;
    LuaState state = null!;
    LuaFunction bare = null!, numbers = null!, receiver = null!, variable = null!, vector = null!, update = null!;

    [GlobalSetup]
    public void Open()
    {
        state = new LuaState();
        ProbeWrap.Register(state.L);
        state.SetGlobal("probe", new Probe());
        LuaStack.Push(state.L, "bare");
        LuaNative.PushFunction(state.L, &Bare);
        LuaNative.RawSet(state.L, LuaNative.GlobalsIndex);
        bare = Loop("f(i, 2)", "bare");
        numbers = Loop("f(i, 2)", "Probe.Add");
        receiver = Loop("f(probe, i)", "probe.Take");
        variable = Loop("local v = probe.Level", "nil");
        vector = Loop("f[1] = probe.Place", "{}");
        update = (LuaFunction)Run("return function(delta) end")!;
    }

    LuaFunction Loop(string body, string function) =>
        (LuaFunction)Run($"local f, probe = {function}, probe; return function() for i = 1, {Calls} do {body} end end")!;

    object? Run(string text)
    {
        object?[]? results = state.DoBytes(Encoding.UTF8.GetBytes(text), "bench", out string? error);
        return error == null ? results![0] : throw new InvalidOperationException(error);
    }

    [GlobalCleanup]
    public void Close() => state.Dispose();

    [UnmanagedCallersOnly]
    static int Bare(nint L)
    {
        LuaNative.PushNumber(L, LuaNative.ToNumber(L, 1) + LuaNative.ToNumber(L, 2));
        return 1;
    }

    [Benchmark(Baseline = true, OperationsPerInvoke = Calls)] public void BareCallback() => bare.Call();
    [Benchmark(OperationsPerInvoke = Calls)] public void WrapWithNumbers() => numbers.Call();
    [Benchmark(OperationsPerInvoke = Calls)] public void WrapWithObject() => receiver.Call();
    [Benchmark(OperationsPerInvoke = Calls)] public void ReadVariable() => variable.Call();
    /// <summary>Each value allocates a Lua table but no managed memory. The script stores it, or the JIT could optimize it away.</summary>
    [Benchmark(OperationsPerInvoke = Calls)] public void ReadVector() => vector.Call();

    /// <summary>The other direction: one protected call into Lua with a number, like the per-frame update.</summary>
    [Benchmark(OperationsPerInvoke = Calls)]
    public void CallFromNativeCode()
    {
        for (int i = 0; i < Calls; i++) update.Call(0.016f);
    }
}

/// <summary>
/// A soak test: a million failing calls, a million objects passed to Lua and dropped, and a thousand reloads. Throws if memory or
/// handles do not return to their starting level.
/// </summary>
[SimpleJob(BenchmarkDotNet.Engines.RunStrategy.Monitoring, launchCount: 1, warmupCount: 0, iterationCount: 1)]
public class ScriptEnduranceBench
{
    [Benchmark]
    public void FailingCalls() => Repeat(100, "for i = 1, 10000 do assert(not pcall(Probe.Add, {}, i)) end");

    [Benchmark]
    public void DroppedObjects() => Repeat(100, "for i = 1, 10000 do local one = probe.Fresh end");

    [Benchmark]
    public void Reloads() => Repeat(1000, """
        for name in pairs(package.loaded) do package.loaded[name] = nil end
        package.preload.game = function() local held = probe.Fresh; return { step = function() return held end } end
        game = require('game')
        game.step()
        """);

    static void Repeat(int rounds, string text)
    {
        using var state = new LuaState();
        ProbeWrap.Register(state.L);
        state.SetGlobal("probe", new Probe());
        int kilobytes = 0;
        int objects = 0;
        for (int i = 0; i < rounds + 2; i++)
        {
            if (state.DoString(text) == null) throw new InvalidOperationException("the script failed");
            if (i > 1 && i < rounds + 1) { state.Collect(); continue; }
            for (int pass = 0; pass < 3; pass++)
            {
                LuaNative.CollectGarbage(state.L);
                state.Collect();
            }
            if (i == 1)
            {
                kilobytes = LuaNative.CountKilobytes(state.L);
                objects = state.Objects.UsedCount;
            }
        }
        // Lua's tables keep their peak capacity, hence the margin. A million leaked values would exceed it by far.
        if (state.Objects.UsedCount != objects || LuaNative.CountKilobytes(state.L) > kilobytes + 2000)
            throw new InvalidOperationException(
                $"{objects} objects and {kilobytes} KB became {state.Objects.UsedCount} and {LuaNative.CountKilobytes(state.L)}");
    }
}

sealed class Probe
{
    public double Level { get; set; } = 3;
    public Vector3 Place { get; } = new(1, 2, 3);
    public Probe Fresh => new();
    public static double Add(double a, double b) => a + b;
    public void Take(double value) => Level = value;
}

static partial class ProbeClasses
{
    [LuaClasses("Probe")]
    public static partial (string? Module, string Name, Action<nint>? Register)[] All { get; }
}
