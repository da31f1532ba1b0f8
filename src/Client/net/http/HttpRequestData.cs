using EbonEngine;

namespace Client.Net;

/// <summary>One request of the HTTP service, from its queueing through all its attempts.</summary>
public sealed class HttpRequestData
{
    /// <summary>A new one for every attempt.</summary>
    public int Id;
    /// <summary>The worker of the current attempt.</summary>
    public int ThreadId;
    public string Url = "";
    /// <summary>In milliseconds; 0 means the default of 15 seconds.</summary>
    public int Timeout;
    public WebForm? PostForm;
    /// <summary>Attempts that are still allowed. One is made in any case.</summary>
    public int RetryTime;
    public required Action<HttpRequestResult> Callback;
    /// <summary>Takes precedence over <see cref="PostForm"/>.</summary>
    public EncryptedForm? EncryptedForm;
    /// <summary>The game does not wait for the reply. Reports have a worker of their own, so that a silent server holds up no other request.</summary>
    public bool IsReport;
    /// <summary>Takes a long reply, on the worker. The result then has no content.</summary>
    public Action<Stream>? Store;
    /// <summary>In bytes, after decompression. A longer reply is a failure.</summary>
    public int MaxReplyLength = HttpReply.MaxBodyLength;
    /// <summary>Aborts the current attempt and prevents further ones. The callback gets the failure.</summary>
    public CancellationToken Cancellation;
}

/// <summary>An encrypted request body. When it is null the request fails; it is never sent unencrypted.</summary>
public sealed class EncryptedForm
{
    public required byte[]? needSendOutData;
}
