namespace Client.Net;

/// <summary>What a list of files says about one of them.</summary>
public class DataInfo
{
    public int priority;
    /// <summary>In hexadecimal digits.</summary>
    public string md5 = "";
    public int version;
    /// <summary>In bytes.</summary>
    public int size;
}
