/*
 * Stores a number at a given offset of an existing array, where the compile-time type of the value
 * picks the overload and so the width. No position is kept, so the caller must advance its own by
 * the size written.
 */
using static System.Buffers.Binary.BinaryPrimitives;

namespace Client.Net;

/// <summary>Writes numbers into byte arrays, little-endian. One that does not fit throws.</summary>
public static class BytesHelper
{
    public static void MoveToBytes(byte[] bytes, int position, long value) => WriteInt64LittleEndian(bytes.AsSpan(position), value);
    public static void MoveToBytes(byte[] bytes, int position, ulong value) => WriteUInt64LittleEndian(bytes.AsSpan(position), value);
    /// <summary>
    /// 258 at position 4 sets bytes 4 to 7 to 2, 1, 0, 0.
    /// </summary>
    public static void MoveToBytes(byte[] bytes, int position, int value) => WriteInt32LittleEndian(bytes.AsSpan(position), value);
    public static void MoveToBytes(byte[] bytes, int position, uint value) => WriteUInt32LittleEndian(bytes.AsSpan(position), value);
    public static void MoveToBytes(byte[] bytes, int position, float value) => WriteSingleLittleEndian(bytes.AsSpan(position), value);
    public static void MoveToBytes(byte[] bytes, int position, double value) => WriteDoubleLittleEndian(bytes.AsSpan(position), value);
    /// <summary>
    /// A byte argument binds here too, by implicit widening, and takes two bytes.
    /// </summary>
    public static void MoveToBytes(byte[] bytes, int position, short value) => WriteInt16LittleEndian(bytes.AsSpan(position), value);
    public static void MoveToBytes(byte[] bytes, int position, ushort value) => WriteUInt16LittleEndian(bytes.AsSpan(position), value);
    /// <summary>
    /// The cast keeps the bit pattern: -1 is stored as 255.
    /// </summary>
    public static void MoveToBytes(byte[] bytes, int position, sbyte value) => bytes[position] = (byte)value;
}
