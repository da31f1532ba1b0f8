/*
 * Parses CSV text in one pass over its characters; the local functions move the shared cell buffer
 * into the shared row, and the row into the result.
 */
using System.Text;

namespace Client.Toolkit;

/// <summary>A CSV parser. Cells may be quoted, and a quote inside them is written twice. In other cells it is an ordinary character.</summary>
static class CsvReader
{
    public static List<string[]> Read(string text)
    {
        var rows = new List<string[]>();
        var row = new List<string>();
        var cell = new StringBuilder();
        bool quoted = false;
        for (int i = 0; i < text.Length; i++)
        {
            char c = text[i];
            // Only a blank cell can open quotes, so 5" stays literal; spaces before the opening
            // quote remain in the cell.
            if (c == '"' && (quoted || string.IsNullOrWhiteSpace(cell.ToString())))
            {
                if (quoted && i + 1 < text.Length && text[i + 1] == '"') { cell.Append('"'); i++; }
                else quoted = !quoted;
            }
            else if (quoted) cell.Append(c);
            else if (c == ',') EndCell();
            else if (c == '\n') EndRow();
            else if (c != '\r') cell.Append(c);
        }
        // Text that doesn't end in a line break still has its last row pending.
        if (cell.Length > 0 || row.Count > 0) EndRow();
        return rows;

        void EndCell()
        {
            row.Add(cell.ToString().Replace("\\n", "\n"));
            cell.Clear();
        }

        void EndRow()
        {
            EndCell();
            // Drops blank lines, and copies the row because its list is reused.
            if (row.Count > 1 || row[0].Length > 0) rows.Add([.. row]);
            row.Clear();
        }
    }
}
