using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Client.Core;

/// <summary>Header records to bytes and back. Records consist of 32-bit fields only and lie in memory as in the file.</summary>
public static class StructOperateHelper
{
    public static int GetStructSize<T>() where T : unmanaged => Unsafe.SizeOf<T>();

    public static byte[] StructToBytes<T>(T record) where T : unmanaged => MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in record)).ToArray();

    /// <summary>The record in the first bytes, or none when there are too few.</summary>
    public static T? ByteToStruct<T>(ReadOnlySpan<byte> bytes) where T : unmanaged =>
        MemoryMarshal.TryRead(bytes, out T record) ? record : null;
}
