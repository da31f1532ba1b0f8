using System.Text;
using EbonEngine;

namespace Client.Core;

/// <summary>
/// Reads and writes whole files by relative path. Reads prefer the writable folder's copy to the package's, and writes are
/// atomic. Nothing throws: a failure is logged and returns false, null or an empty string.
/// </summary>
public static partial class FileHelperEx
{
    public static byte[]? ReadAllBytes(string path)
    {
        try
        {
            if (Paths.Below(Locations.WritableFolder, path) is { } file && File.Exists(file))
            {
                byte[] bytes = File.ReadAllBytes(file);
                DataEncrypt.LoadEncryptBufferFromMemory(ref bytes);
                return bytes;
            }
        }
        catch (Exception e)
        {
            JLog.LogError("ReadFileByPath {0} error, trying to read origin file: {1}", path, e.Message);
        }
        return ReadAllBytesInStreamingAsset(path);
    }

    public static string ReadAllText(string path) => Decode(ReadAllBytes(path));
    public static string ReadAllTextInStreamingAsset(string path) => Decode(ReadAllBytesInStreamingAsset(path));

    /// <summary>Reads the package's copy; null if there is none.</summary>
    public static byte[]? ReadAllBytesInStreamingAsset(string path) => Ebon3DHelper.readBytesFromAssets(Locations.WithoutSlash(path));

    static string Decode(byte[]? bytes) => bytes is null ? "" : Encoding.UTF8.GetString(bytes);
}
