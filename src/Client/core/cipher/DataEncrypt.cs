using System.Buffers.Binary;
using Travix;

namespace Client.Core;

/// <summary>
/// The client's one cipher over whole buffers, in place, and the string hash of the same table. The buffers are the
/// caller's and nothing is shared, so any number of threads may work at once.
/// </summary>
public static partial class DataEncrypt
{
    /// <summary>Makes the table behind cipher and hash, if nothing has used it yet.</summary>
    public static void InitCryptTable() => _ = CryptTable.Words;

    public static void EncryptHashTableData(Span<byte> data, uint seed) => new BlockCipher(seed).Encrypt(data);
    public static void DecryptHashTableData(Span<byte> data, uint seed) => new BlockCipher(seed).Decrypt(data);

    /// <summary>The whole buffer is enciphered, whatever the length says.</summary>
    public static void EncryptDataAsTable(Span<byte> data, uint dataLen, uint seed) => EncryptHashTableData(data, seed);
    /// <summary>The whole buffer is deciphered, whatever the length says.</summary>
    public static void DecryptDataAsTable(Span<byte> data, uint dataLen, uint seed) => DecryptHashTableData(data, seed);

    public static uint HashString(uint type, string str_in) => CryptTable.HashString(type, str_in);

    public static uint ToUInt32(byte[]? value, int startIndex)
    {
        if (value is null) JLog.LogWarning("ToUInt32 value is null");
        else if ((uint)startIndex >= value.Length) JLog.LogWarning("ToUInt32 startIndex is bigger than value length");
        else if (startIndex > value.Length - 4) JLog.LogWarning("ToUInt32 tartIndex is bigger than 4");
        else return BinaryPrimitives.ReadUInt32LittleEndian(value.AsSpan(startIndex));
        return 0;
    }

    public static byte[] GetBytes(uint value)
    {
        byte[] bytes = new byte[4];
        BinaryPrimitives.WriteUInt32LittleEndian(bytes, value);
        return bytes;
    }

    public static byte[] GetBytes(int value) => GetBytes((uint)value);
}
