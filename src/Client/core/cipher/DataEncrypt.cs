using System.Buffers.Binary;
using Travix;

namespace Client.Core;

/// <summary>
/// In-place encryption of whole buffers, and the string hash that uses the same table. Thread-safe: there is no shared mutable
/// state.
/// </summary>
public static partial class DataEncrypt
{
    /// <summary>Forces the table of the cipher and the hash to be built now.</summary>
    public static void InitCryptTable() => _ = CryptTable.Words;

    public static void EncryptHashTableData(Span<byte> data, uint seed) => new BlockCipher(seed).Encrypt(data);
    public static void DecryptHashTableData(Span<byte> data, uint seed) => new BlockCipher(seed).Decrypt(data);

    /// <summary>Encrypts the whole buffer; <paramref name="dataLen"/> is ignored.</summary>
    public static void EncryptDataAsTable(Span<byte> data, uint dataLen, uint seed) => EncryptHashTableData(data, seed);
    /// <summary>Decrypts the whole buffer; <paramref name="dataLen"/> is ignored.</summary>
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
