using System.Text;
using EbonEngine;

namespace Client.Core;

/// <summary>
/// Whole files by relative names: the writable folder's copy first, then the one in the package. Nothing here throws:
/// a failure is logged and gives false, none or an empty text. A file is replaced whole or not at all.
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

    /// <summary>The package's own copy; none when it holds no such file.</summary>
    public static byte[]? ReadAllBytesInStreamingAsset(string path) => Ebon3DHelper.readBytesFromAssets(Locations.WithoutSlash(path));

    static string Decode(byte[]? bytes) => bytes is null ? "" : Encoding.UTF8.GetString(bytes);
}
