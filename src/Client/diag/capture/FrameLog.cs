using EbonEngine;

namespace Client.Diag;

/// <summary>
/// The profiler's binary log. Each frame is 24 little-endian bytes: its number (int32), its duration in seconds (float32),
/// and the bytes in use by the process and by the managed heap (int64 each).
/// </summary>
sealed class FrameLog(string file) : IDisposable
{
    readonly BinaryWriter writer = new(File.Create(file));

    public void Write(int frame, float seconds)
    {
        writer.Write(frame);
        writer.Write(seconds);
        writer.Write(Profiler.TotalAllocatedMemory);
        writer.Write(Profiler.ManagedUsedMemory);
    }

    public void Dispose() => writer.Dispose();
}
