using System.Diagnostics;

namespace EbonEngine;

/// <summary>Memory in use, in bytes.</summary>
public static class Profiler
{
    /// <summary>What the process holds in the machine's memory.</summary>
    public static long TotalAllocatedMemory => Environment.WorkingSet;
    /// <summary>What it has set aside, used or not.</summary>
    public static long TotalReservedMemory
    {
        get { using var process = Process.GetCurrentProcess(); return process.PrivateMemorySize64; }
    }
    public static long ManagedUsedMemory => GC.GetTotalMemory(forceFullCollection: false);
    /// <summary>The runtime's own figure dates from the last collection, and the heap may have grown since.</summary>
    public static long ManagedTotalMemory => Math.Max(GC.GetGCMemoryInfo().TotalCommittedBytes, ManagedUsedMemory);
}
