namespace Client.Core;

/// <summary>The complete result of a query. Each value is an int, double, string, byte array or null.</summary>
public class DataTable
{
    public List<string> Columns { get; } = [];
    public List<DataRow> Rows { get; } = [];

    public DataRow this[int row] => Rows[row];

    /// <summary>Takes one value per column. If two columns share a name, the later value wins.</summary>
    public void AddRow(object?[] values)
    {
        if (values.Length != Columns.Count)
            throw new IndexOutOfRangeException("The number of values in the row must match the number of column");
        var row = new DataRow();
        for (int i = 0; i < values.Length; i++) row[Columns[i]] = values[i];
        Rows.Add(row);
    }
}

/// <summary>Values by column name. A column that the row lacks reads as null.</summary>
public class DataRow
{
    readonly Dictionary<string, object?> values = [];

    public object? this[string column]
    {
        get => values.GetValueOrDefault(column);
        set => values[column] = value;
    }
}
