namespace TestServer;

/// <summary>What goes wrong with one reply. Several of these may go wrong at once.</summary>
public sealed record Trouble
{
    /// <summary>The reply begins this much later.</summary>
    public TimeSpan Delay { get; init; }

    /// <summary>The body comes in pieces with this pause before each.</summary>
    public TimeSpan Pause { get; init; }

    /// <summary>The bytes of each piece.</summary>
    public int Piece { get; init; } = 4096;

    /// <summary>The reply does not tell its length: it ends where the connection does.</summary>
    public bool HidesLength { get; init; }

    /// <summary>An error status in place of the answer.</summary>
    public int? Status { get; init; }

    /// <summary>The connection is reset after this many bytes of the body; with 0 right after the headers.</summary>
    public int? CutAfter { get; init; }

    /// <summary>The connection is reset before anything is answered.</summary>
    public bool Refuse { get; init; }

    /// <summary>A wish for a range is ignored: the whole file comes, with status 200.</summary>
    public bool NoRanges { get; init; }

    /// <summary>The body has this many bytes more, or fewer when negative; its stated length agrees with what is sent.</summary>
    public int ExtraBytes { get; init; }
}
