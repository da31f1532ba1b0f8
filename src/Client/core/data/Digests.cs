using System.Security.Cryptography;

namespace Client.Core;

/// <summary>MD5 digests as 32 lower-case hex digits. Safe on any thread.</summary>
static class Digests
{
    public static string Md5file(string file)
    {
        try
        {
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0);
            return Convert.ToHexStringLower(MD5.HashData(stream));
        }
        catch (Exception e)
        {
            throw new IOException("md5file() fail, error:" + CauseOf(e, "file name"), e);
        }
    }

    public static string MD5Buffer(byte[] buffer)
    {
        try
        {
            return Convert.ToHexStringLower(MD5.HashData(buffer));
        }
        catch (Exception e)
        {
            throw new ArgumentException("MD5Buffer() fail, error:" + CauseOf(e, "buffer"), e);
        }
    }

    public static string MD5Stream(Stream stream)
    {
        try
        {
            return Convert.ToHexStringLower(MD5.HashData(stream));
        }
        catch (Exception e)
        {
            throw new IOException("MD5Stream() fail, error:" + CauseOf(e, "stream"), e);
        }
    }

    /// <summary>The runtime's own message about a bad argument says nothing to a script's author.</summary>
    static string CauseOf(Exception e, string expected) => e is ArgumentException ? $"this is no {expected}" : e.Message;
}
