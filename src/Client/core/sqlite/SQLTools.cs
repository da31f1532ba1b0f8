using SQLitePCL;
using static Client.Core.SQLite3;

namespace Client.Core;

/// <summary>
/// Access to the client's local SQLite databases. The caller owns each handle and may use it on any thread until
/// <see cref="CloseDB"/>; a null handle means no database. Statements are finalized before each call returns.
/// </summary>
public static partial class SQLTools
{
    const string schema = "CREATE TABLE update_file_info(path char(256),md5 char(32),version integer,data blob,data_len integer,PRIMARY KEY (path));"
        + "CREATE TABLE client_info(info_type char(256),info_value integer,PRIMARY KEY (info_type))";

    /// <summary>Called before <see cref="RetDBTable"/> drops the tables; set by the resource service.</summary>
    internal static Action? StopWriting;

    static SQLTools() => Batteries_V2.Init();

    /// <summary>
    /// Runs the first statement of the query with positional parameters, and copies the result. Returns null if it cannot be
    /// prepared, and the rows read so far if a step fails.
    /// </summary>
    public static DataTable? ExecuteQuery(sqlite3? db, string query, params object?[] parameters)
    {
        using var statement = Prepare(db, query);
        if (statement is null) return null;
        for (int i = 0; i < parameters.Length; i++) Bind(statement, i + 1, parameters[i]);

        var table = new DataTable();
        for (int i = 0; i < raw.sqlite3_column_count(statement); i++)
            table.Columns.Add(raw.sqlite3_column_name(statement, i).utf8_to_string());
        while (raw.sqlite3_step(statement) == raw.SQLITE_ROW)
        {
            object?[] values = new object?[table.Columns.Count];
            for (int i = 0; i < values.Length; i++) values[i] = Read(statement, i);
            table.AddRow(values);
        }
        return table;
    }

    /// <summary>Runs every statement of the text.</summary>
    public static Result ExecuteQueryNoResult(sqlite3? db, string query) => db is null ? Result.Misuse : (Result)raw.sqlite3_exec(db, query);

    public static sqlite3_stmt? Prepare(sqlite3? db, string query)
    {
        if (db is null) return null;
        if (query.Length == 0) JLog.LogWarning("SqliteTool query  is nil");
        if (raw.sqlite3_prepare_v2(db, query, out var statement) == raw.SQLITE_OK) return statement.IsInvalid ? null : statement;
        JLog.LogWarning(GetErrmsg(db));
        return null;
    }

    public static string GetErrmsg(sqlite3 db) => raw.sqlite3_errmsg(db).utf8_to_string();

    public static bool UpdatefileDataInfo(sqlite3? db, string path, int version, string md5, byte[] data)
    {
        using var statement = Prepare(db, "REPLACE INTO update_file_info(path,version,md5,data,data_len) VALUES(?,?,?,?,?)");
        if (statement is null) return false;
        object[] values = [path, version, md5, data, data.Length];
        for (int i = 0; i < values.Length; i++) Bind(statement, i + 1, values[i]);
        return raw.sqlite3_step(statement) == raw.SQLITE_DONE;
    }

    /// <summary>Creates both tables in one transaction, so an interruption cannot leave only one.</summary>
    public static Result CreateBasicDbInfo(sqlite3 db)
    {
        var result = ExecuteQueryNoResult(db, $"BEGIN;{schema};COMMIT");
        if (result != Result.OK) ExecuteQueryNoResult(db, "ROLLBACK");
        return result;
    }

    public static void CreateTable(sqlite3 db) => CreateBasicDbInfo(db);
    public static void DropTable(sqlite3 db) =>
        ExecuteQueryNoResult(db, "DROP TABLE IF EXISTS update_file_info;DROP TABLE IF EXISTS client_info");

    /// <summary>Drops and recreates both tables. Nothing here uses it: it is kept for older games.</summary>
    public static void RetDBTable(sqlite3 db)
    {
        StopWriting?.Invoke();
        DropTable(db);
        CreateTable(db);
    }

    /// <summary>Nothing here uses it: it is kept for older games.</summary>
    public static byte[] GetNullTerminatedUtf8(string text) => System.Text.Encoding.UTF8.GetBytes(text + '\0');

    internal static void Bind(sqlite3_stmt statement, int place, object? value)
    {
        switch (value)
        {
            case int number: raw.sqlite3_bind_int(statement, place, number); break;
            case double number: raw.sqlite3_bind_double(statement, place, number); break;
            case string text: raw.sqlite3_bind_text(statement, place, text); break;
            case byte[] bytes: raw.sqlite3_bind_blob(statement, place, bytes); break;
            case null: raw.sqlite3_bind_null(statement, place); break;
            default: throw new ArgumentException($"a {value.GetType().Name} cannot be bound");
        }
    }

    internal static object? Read(sqlite3_stmt statement, int column) => (ColType)raw.sqlite3_column_type(statement, column) switch
    {
        ColType.Integer => raw.sqlite3_column_int(statement, column),   // an int, not a long: callers test for that type
        ColType.Float => raw.sqlite3_column_double(statement, column),
        ColType.Text => raw.sqlite3_column_text(statement, column).utf8_to_string(),
        ColType.Blob => raw.sqlite3_column_blob(statement, column).ToArray(),
        _ => null,
    };
}
