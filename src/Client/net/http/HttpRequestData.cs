using EbonEngine;

namespace Client.Net;

/// <summary>One request of the HTTP service, from its queueing through all its attempts.</summary>
public sealed class HttpRequestData
{
    /// <summary>A new one for every attempt.</summary>
    public int Id;
    /// <summary>The worker of the present attempt.</summary>
    public int ThreadId;
    public string Url = "";
    /// <summary>In milliseconds; 0 stands for the service's usual one.</summary>
    public int Timeout;
    public WebForm? PostForm;
    /// <summary>Attempts that are still allowed. One is made in any case.</summary>
    public int RetryTime;
    public required Action<HttpRequestResult> Callback;
    /// <summary>Goes before <see cref="PostForm"/>.</summary>
    public EncryptedForm? EncryptedForm;
    /// <summary>In bytes, after decompression. A longer reply is a failure.</summary>
    public int MaxReplyLength = HttpReply.LongestBody;
    /// <summary>Aborts the current attempt and prevents further ones. The callback gets the failure.</summary>
    public CancellationToken Cancellation;
}

/// <summary>A body that is posted as it stands. Without its bytes the request fails: nothing goes out in the clear instead.</summary>
public sealed class EncryptedForm
{
    public required byte[]? needSendOutData;
}
