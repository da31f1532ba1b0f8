using Client.Core;

namespace Client.Toolbox;

public partial class Util
{
    /// <summary>In lower case. Throws for a missing file.</summary>
    /// <param name="file">A full path.</param>
    public static string Md5file(string file) => Digests.Md5file(file);
    public static string MD5Buffer(byte[] buffer) => Digests.MD5Buffer(buffer);
    public static string MD5Stream(Stream stream) => Digests.MD5Stream(stream);
}
