using System.Text;

namespace Client.Net;

/// <summary>The result of an attempt. A failed one has an <see cref="Error"/> and neither URL nor content.</summary>
public sealed class HttpRequestResult
{
    public int Id;
    public string Url = "";
    /// <summary>404 when the server gave none.</summary>
    public int Status;
    public byte[] Buffer = [];
    /// <summary>The reply as a text.</summary>
    public string Content => field ??= Encoding.UTF8.GetString(Buffer);
    public string Error = "";
    public required Action<HttpRequestResult> Callback;
    public required HttpRequestData Request;
}
