using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using Travix;

namespace Client.Core;

// The encrypted file format: the magic number 8888, the key and the plaintext length as 32-bit words, then the encrypted body. A
// file without the magic number and the key is plaintext, not an error.
public static partial class DataEncrypt
{
    public const int HeaderLength = 12;
    const int Magic = 8888;

    /// <summary>
    /// The stored length may exceed the body, which is then padded with zeros. More padding than this means a corrupt header;
    /// without the limit, a few bytes could allocate gigabytes.
    /// </summary>
    const long MaxPadding = 64 << 20;

    /// <summary>Whether the buffer starts with the magic number and the current key.</summary>
    public static bool IsBufferEncrypt(ReadOnlySpan<byte> bytes) =>
        bytes.Length >= 8 && BinaryPrimitives.ReadInt32LittleEndian(bytes) == Magic
        && BinaryPrimitives.ReadUInt32LittleEndian(bytes[4..]) == TextEncrypt.Key;

    /// <summary>Builds a complete encrypted file, header included.</summary>
    public static byte[] Encipher(ReadOnlySpan<byte> plain, uint key)
    {
        byte[] file = new byte[HeaderLength + plain.Length];
        WriteHeader(file, (uint)plain.Length, key);
        plain.CopyTo(file.AsSpan(HeaderLength));
        EncryptHashTableData(file.AsSpan(HeaderLength), key);
        return file;
    }

    internal static void WriteHeader(Span<byte> header, uint length) => WriteHeader(header, length, TextEncrypt.Key);

    static void WriteHeader(Span<byte> header, uint length, uint key)
    {
        BinaryPrimitives.WriteInt32LittleEndian(header, Magic);
        BinaryPrimitives.WriteUInt32LittleEndian(header[4..], key);
        BinaryPrimitives.WriteUInt32LittleEndian(header[8..], length);
    }

    /// <summary>
    /// Replaces the buffer with its decrypted body, without checking the magic number and the key. A buffer with an impossible length is left
    /// unchanged.
    /// </summary>
    public static void LoadEncryptBuffer(ref byte[] bytes) => TryDecrypt(ref bytes);

    /// <summary>Decrypts the buffer if file encryption is enabled and the header matches. Returns whether it did.</summary>
    public static bool LoadEncryptBufferFromMemory(ref byte[] fileBuffer)
    {
        JLog.Log("LoadEncryptBufferFromMemory ");
        if (!TextEncrypt.Enabled || fileBuffer.Length < HeaderLength || !IsBufferEncrypt(fileBuffer)) return false;
        JLog.Log("size " + StoredLength(fileBuffer) + "  fileBuffer.length=" + fileBuffer.Length);
        return TryDecrypt(ref fileBuffer);
    }

    /// <summary>
    /// Reads and decrypts an encrypted file. Returns false for a plaintext file, which the caller must read, but also for a damaged or too large
    /// one, which is logged, and for every file while file encryption is disabled.
    /// </summary>
    public static bool LoadEncryptBufferByPath(string path, [NotNullWhen(true)] out byte[]? fileBuffer)
    {
        fileBuffer = null;
        if (!TextEncrypt.Enabled) return false;

        using var file = File.OpenHandle(path, options: FileOptions.SequentialScan);
        long size = RandomAccess.GetLength(file);
        if (IsTooLarge(size, path) || size < HeaderLength) return false;

        Span<byte> header = stackalloc byte[HeaderLength];
        if (ReadFully(file, header, 0) < HeaderLength || !IsBufferEncrypt(header)) return false;
        if (!IsPlausibleLength(StoredLength(header), size - HeaderLength)) return false;

        byte[] body = new byte[StoredLength(header)];
        ReadFully(file, body, HeaderLength);
        DecryptHashTableData(body, TextEncrypt.Key);
        fileBuffer = body;
        return true;
    }

    /// <summary>
    /// Rewrites a plaintext file in the encrypted format, if file encryption is enabled. The file is replaced atomically, so a
    /// crash leaves either the old or the new one.
    /// </summary>
    public static void EncryptFile(string path)
    {
        if (!TextEncrypt.Enabled || !File.Exists(path)) return;

        long length = new FileInfo(path).Length;
        if (IsTooLarge(length, path)) return;
        string enciphered = path + ".zip_new";
        using (var from = File.OpenHandle(path, options: FileOptions.SequentialScan))
        using (var to = File.OpenHandle(enciphered, FileMode.Create, FileAccess.Write))
        {
            byte[] chunk = new byte[Math.Min(length + HeaderLength, 1 << 20)];
            WriteHeader(chunk, (uint)length);
            RandomAccess.Write(to, chunk.AsSpan(0, HeaderLength), 0);

            // The cipher's state carries over between chunks, so only the last chunk may end in the middle of a word.
            var cipher = new BlockCipher(TextEncrypt.Key);
            for (long at = 0; at < length;)
            {
                var piece = chunk.AsSpan(0, ReadFully(from, chunk, at));
                if (piece.IsEmpty) throw new EndOfStreamException($"{path} became shorter while it was read.");
                cipher.Encrypt(piece);
                RandomAccess.Write(to, piece, HeaderLength + at);
                at += piece.Length;
            }
            RandomAccess.FlushToDisk(to);
        }
        File.Move(enciphered, path, overwrite: true);
    }

    static bool TryDecrypt(ref byte[] bytes)
    {
        if (bytes.Length < HeaderLength || !IsPlausibleLength(StoredLength(bytes), bytes.Length - HeaderLength)) return false;
        byte[] body = new byte[StoredLength(bytes)];
        bytes.AsSpan(HeaderLength, Math.Min(body.Length, bytes.Length - HeaderLength)).CopyTo(body);
        DecryptHashTableData(body, TextEncrypt.Key);
        bytes = body;
        return true;
    }

    static bool IsTooLarge(long size, string path)
    {
        if (size <= int.MaxValue) return false;
        JLog.LogError("LoadFromFile: Assetbundle File is too large  {0}ll!!", path);
        return true;
    }

    static uint StoredLength(ReadOnlySpan<byte> header) => BinaryPrimitives.ReadUInt32LittleEndian(header[8..]);

    static bool IsPlausibleLength(uint stored, long present)
    {
        if (stored <= present + MaxPadding && stored <= Array.MaxLength) return true;
        JLog.LogError("enciphered file is damaged: its header promises {0} bytes, {1} are there", stored, present);
        return false;
    }

    /// <summary>Reads until the buffer is full or the file ends.</summary>
    static int ReadFully(Microsoft.Win32.SafeHandles.SafeFileHandle file, Span<byte> buffer, long offset)
    {
        int read = 0;
        while (read < buffer.Length && RandomAccess.Read(file, buffer[read..], offset + read) is > 0 and var taken) read += taken;
        return read;
    }
}
