namespace Client.Net;

/// <summary>One entry of a file list.</summary>
public class DataInfo
{
    public int priority;
    /// <summary>In hexadecimal digits.</summary>
    public string md5 = "";
    public int version;
    /// <summary>In bytes.</summary>
    public int size;
}
