using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>Settings of the C library's allocator, which the graphics driver uses.</summary>
public static unsafe class NativeHeap
{
    // Option numbers of mallopt.
    const int TrimThreshold = -1, MapThreshold = -3;

    /// <summary>
    /// A software renderer allocates and frees megabytes in every frame. By default the allocator returns them to the
    /// system each time, and the page faults of taking them back cost up to half of the frame.
    /// </summary>
    /// <returns>False where the C library has no such settings.</returns>
    public static bool KeepFreedMemory()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "mallopt", out nint address)) return false;
        var mallopt = (delegate* unmanaged<int, int, int>)address;
        return mallopt(TrimThreshold, 256 << 20) == 1 && mallopt(MapThreshold, 32 << 20) == 1;
    }
}
