using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Client.Core;

/// <summary>
/// Converts header structs to and from bytes. The structs have only 32-bit fields, so their memory layout matches the file.
/// </summary>
public static class StructOperateHelper
{
    public static int GetStructSize<T>() where T : unmanaged => Unsafe.SizeOf<T>();

    public static byte[] StructToBytes<T>(T record) where T : unmanaged => MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in record)).ToArray();

    /// <summary>Reads the struct from the first bytes; null if there are too few.</summary>
    public static T? ByteToStruct<T>(ReadOnlySpan<byte> bytes) where T : unmanaged =>
        MemoryMarshal.TryRead(bytes, out T record) ? record : null;
}
