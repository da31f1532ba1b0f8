using System.Diagnostics;

namespace EbonEngine;

/// <summary>Memory in use, in bytes.</summary>
public static class Profiler
{
    /// <summary>The working set of the process.</summary>
    public static long TotalAllocatedMemory => Environment.WorkingSet;
    /// <summary>The private memory of the process, resident or not.</summary>
    public static long TotalReservedMemory
    {
        get { using var process = Process.GetCurrentProcess(); return process.PrivateMemorySize64; }
    }
    public static long ManagedUsedMemory => GC.GetTotalMemory(forceFullCollection: false);
    /// <summary>The runtime's figure dates from the last garbage collection, and the heap may have grown since.</summary>
    public static long ManagedTotalMemory => Math.Max(GC.GetGCMemoryInfo().TotalCommittedBytes, ManagedUsedMemory);
}
