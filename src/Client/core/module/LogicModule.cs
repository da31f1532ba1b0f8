using System.Security.Cryptography;
using Travix;

namespace Client.Core;

/// <summary>
/// The file format of the client logic module: an assembly, compressed and then encrypted. Because it is executable code, a
/// module staged by an update ends with the publisher's signature of the preceding bytes.
/// </summary>
public static class LogicModule
{
    /// <summary>The folder and name in the package, and the name under which an update stages a new one.</summary>
    public const string Folder = "misc/android/", Name = "kroLogic.bytes", StagedName = Name + ".new";
    /// <summary>The name under which an update downloads a new module.</summary>
    public const string DownloadedName = "kro.bytes";
    /// <summary>The publisher's public key in the package, as PEM text.</summary>
    public const string KeyName = "kroLogic.pem";

    const uint ENCRYPT_SEED = 0x6B524F31;
    /// <summary>ECDSA over P-256: r and s, concatenated.</summary>
    const int SignatureLength = 64;
    /// <summary>The maximum ratio of decompressed to stored size.</summary>
    const int MaxCompressionRatio = 10;

    /// <summary>Decrypts the bytes in place and decompresses the assembly; null if they are corrupt.</summary>
    public static byte[]? Decode(Span<byte> stored)
    {
        DataEncrypt.DecryptHashTableData(stored, ENCRYPT_SEED);
        byte[] assembly = new byte[Math.Min((long)stored.Length * MaxCompressionRatio, Array.MaxLength)];
        int length = Compressor.Inflate(stored, assembly);
        if (length >= 0) return assembly[..length];
        JLog.LogError("Inflate dll error");
        return null;
    }

    public static byte[] Encode(ReadOnlySpan<byte> assembly)
    {
        byte[] stored = new byte[assembly.Length + assembly.Length / 1000 + 64];
        stored = stored[..Compressor.Deflate(stored, assembly)];
        DataEncrypt.EncryptHashTableData(stored, ENCRYPT_SEED);
        return stored;
    }

    public static byte[] Sign(ReadOnlySpan<byte> stored, ECDsa privateKey) => [.. stored, .. privateKey.SignData(stored, HashAlgorithmName.SHA256)];

    /// <summary>Returns the module without its signature; null if the signature is not valid.</summary>
    public static byte[]? Verify(byte[] signed)
    {
        if (signed.Length <= SignatureLength || Ebon3DHelper.readBytesFromAssets(Folder + KeyName) is not { } pem) return null;
        using var key = ECDsa.Create();
        key.ImportFromPem(System.Text.Encoding.ASCII.GetString(pem));
        return key.VerifyData(signed.AsSpan(..^SignatureLength), signed.AsSpan(^SignatureLength..), HashAlgorithmName.SHA256)
            ? signed[..^SignatureLength] : null;
    }
}
