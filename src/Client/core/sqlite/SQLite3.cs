namespace Client.Core;

/// <summary>SQLite's result codes, flags and column types, named as they appear in the log.</summary>
public static class SQLite3
{
    public enum Result
    {
        OK, Error, Internal, Perm, Abort, Busy, Locked, NoMem, ReadOnly, Interrupt, IOError, Corrupt, NotFound, Full, CannotOpen,
        LockErr, Empty, SchemaChngd, TooBig, Constraint, Mismatch, Misuse, NotImplementedLFS, AccessDenied, Format, Range, NonDBFile,
        Notice, Warning, Row = 100, Done = 101,
    }

    [Flags]
    public enum SQLiteOpenFlags
    {
        ReadOnly = 1, ReadWrite = 2, Create = 4, NoMutex = 0x8000, FullMutex = 0x10000, SharedCache = 0x20000, PrivateCache = 0x40000,
        ProtectionComplete = 0x100000, ProtectionCompleteUnlessOpen = 0x200000,
        ProtectionCompleteUntilFirstUserAuthentication = 0x300000, ProtectionNone = 0x400000,
    }

    public enum ColType { Integer = 1, Float, Text, Blob, Null }
}

/// <summary>An SQLite error with its result code. <see cref="SQLTools"/> uses return values and never throws it.</summary>
public class SQLiteException(SQLite3.Result result, string message) : Exception(message)
{
    public SQLite3.Result Result => result;

    public static SQLiteException New(SQLite3.Result result, string message) => new(result, message);
}
