namespace Client.Net;

/// <summary>What an attempt came to. A failed one has an <see cref="Error"/> and neither address nor content.</summary>
public sealed class HttpRequestResult
{
    public int Id;
    public string Url = "";
    /// <summary>404 when the server gave none.</summary>
    public int Status;
    public string Content = "";
    public byte[] Buffer = [];
    public string Error = "";
    public required Action<HttpRequestResult> Callback;
    public required HttpRequestData Request;
}
