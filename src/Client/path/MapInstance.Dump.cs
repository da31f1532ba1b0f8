using System.Numerics;
using System.Text;
using Client.Core;

namespace Client.PathFinding;

// For developers: dumps the map and a path to a text file in the writable folder
public partial class MapInstance
{
    bool mPrintMap;
    string mOutPutPathName = "findWayPath/outPath_kro_original.txt";

    /// <summary>Makes the next <see cref="getPath"/> dump its path.</summary>
    public void setPrintMap(bool is_print_map) => mPrintMap = is_print_map;

    /// <summary>Names the file of all later dumps after these values. It goes into "findWayPath" in the writable folder.</summary>
    public void setOutPutPathName(Vector2 start, Vector2 end, int searchCount, int mapId) =>
        mOutPutPathName = $"findWayPath/outPath_kro_original_{mapId}_{searchCount}_({start.X},{start.Y})_({end.X},{end.Y}).txt";

    /// <summary>Dumps the map and a path as text. <see cref="setOutPutPathName"/> names the file.</summary>
    /// <param name="path">From <see cref="getPath"/>.</param>
    public void printPath(AStarPoint[] path)
    {
        int width = m_find_way.Width, height = m_find_way.Height;
        char[][] rows = new char[height][];
        for (int y = 0; y < height; y++)
        {
            rows[y] = new char[width];
            for (int x = 0; x < width; x++)
            {
                var cell = new Vector2(x, y);
                rows[y][x] = IsObstructionArea(cell) ? 'B' : IsSafeArea(cell) ? 'S' : IsBlock(x, y, false) ? 'X' : ' ';
            }
        }
        for (int i = 0; i < path.Length; i++)
        {
            var point = path[i];
            if (i > 0) MarkSteps(rows, point, path[i - 1]);
            // The path runs back from its end to its start.
            rows[point.y][point.x] = i == 0 ? 'E' : i == path.Length - 1 ? 'S' : 'R';
        }
        var text = new StringBuilder();
        foreach (char[] row in rows) text.Append(row).AppendLine();
        FileHelperEx.WriteAllText(mOutPutPathName, text.ToString());
    }

    /// <summary>The cells between two corners.</summary>
    static void MarkSteps(char[][] rows, AStarPoint from, AStarPoint to)
    {
        int dx = to.x - from.x, dy = to.y - from.y;
        for (int step = 1; step < Math.Max(Math.Abs(dx), Math.Abs(dy)); step++)
            rows[from.y + Math.Sign(dy) * step][from.x + Math.Sign(dx) * step] = 'R';
    }
}
