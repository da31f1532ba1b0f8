using SQLitePCL;

namespace Client.Core;

/// <summary>
/// A reusable, thread-safe prepared statement. Dispose of it before closing its database. If preparation fails, the error is
/// logged and every call returns an empty result.
/// </summary>
sealed class PreparedQuery(sqlite3 db, string query) : IDisposable
{
    readonly Lock gate = new();
    sqlite3_stmt? statement = SQLTools.Prepare(db, query);

    /// <summary>The first column of the first row; null if there are no rows.</summary>
    public object? First(params ReadOnlySpan<object?> values)
    {
        lock (gate)
        {
            if (statement is null) return null;
            Bind(values);
            object? first = raw.sqlite3_step(statement) == raw.SQLITE_ROW ? SQLTools.Read(statement, 0) : null;
            raw.sqlite3_reset(statement);
            return first;
        }
    }

    /// <summary>The first column of every row.</summary>
    public List<object?> Column(params ReadOnlySpan<object?> values)
    {
        var column = new List<object?>();
        lock (gate)
        {
            if (statement is null) return column;
            Bind(values);
            while (raw.sqlite3_step(statement) == raw.SQLITE_ROW) column.Add(SQLTools.Read(statement, 0));
            raw.sqlite3_reset(statement);
        }
        return column;
    }

    /// <summary>For a statement without a result. A failure is logged.</summary>
    public bool Execute(params ReadOnlySpan<object?> values)
    {
        lock (gate)
        {
            if (statement is null) return false;
            Bind(values);
            bool done = raw.sqlite3_step(statement) == raw.SQLITE_DONE;
            if (!done) JLog.LogWarning(SQLTools.GetErrmsg(db));
            raw.sqlite3_reset(statement);
            return done;
        }
    }

    public void Dispose()
    {
        lock (gate)
        {
            statement?.Dispose();
            statement = null;
        }
    }

    void Bind(ReadOnlySpan<object?> values)
    {
        for (int i = 0; i < values.Length; i++) SQLTools.Bind(statement!, i + 1, values[i]);
    }
}
