namespace TestServer;

/// <summary>The faults to inject into one reply. They can be combined.</summary>
public sealed record Trouble
{
    /// <summary>The delay before the reply begins.</summary>
    public TimeSpan Delay { get; init; }

    /// <summary>The body is sent in chunks, with this pause before each.</summary>
    public TimeSpan Pause { get; init; }

    /// <summary>The size of each chunk in bytes.</summary>
    public int Piece { get; init; } = 4096;

    /// <summary>The reply has no Content-Length and ends when the connection closes.</summary>
    public bool HidesLength { get; init; }

    /// <summary>The reply is one of HTTP 1.0, after which the connection closes.</summary>
    public bool IsVersion10 { get; init; }

    /// <summary>An error status that replaces the reply.</summary>
    public int? Status { get; init; }

    /// <summary>The connection is reset after this many bytes of the body; with 0 right after the headers.</summary>
    public int? CutAfter { get; init; }

    /// <summary>The connection is reset before anything is sent.</summary>
    public bool Refuse { get; init; }

    /// <summary>The Range header is ignored: the whole file is sent with status 200.</summary>
    public bool NoRanges { get; init; }

    /// <summary>Pads the body by this many bytes, or truncates it when negative. Content-Length matches what is sent.</summary>
    public int ExtraBytes { get; init; }
}
