/*
 * Dumps the loaded grids by passing a lambda for each cell to one shared writer.
 */
using Client.Core;

namespace Client.Maps;

// For developers: the loaded grids as text files in the writable folder, one character for each cell.
public partial class TerrainLoader
{
    public void printOutPath(int width, int height) => Print("out.txt", width, height, (x, y) => IsBlockArea(x, y) ? "L" : " ");
    /// <summary>
    /// Reversed from printOutPath: a set bit gives a space, a clear one "L".
    /// </summary>
    public void printShaderPath(int width, int height) => Print("shader.txt", width, height, (x, y) => IsShadowArea(x, y) ? " " : "L");
    public void printSafePath(int width, int height) => Print("safe.txt", width, height, (x, y) => IsSafeArea(x, y) ? " " : "L");
    public void printObstructionPath(int width, int height) =>
        Print("obstruction.txt", width, height, (x, y) => (m_v[x][y] & SceneConfig.ZONE_TYPE_OBSTRUCTION) != 0 ? " " : "L");
    /// <summary>
    /// An area number such as 12 takes two characters and shifts the rest of its row.
    /// </summary>
    public void printAreaNo(int width, int height) =>
        Print("AreaNo.txt", width, height, (x, y) => m_area_no is { } areas && areas[x][y] != 0 ? areas[x][y].ToString() : " ");

    /// <summary>
    /// In the zone dumps, a size beyond mask_width or mask_height throws an index error midway.
    /// </summary>
    static void Print(string name, int width, int height, Func<int, int, string> cell)
    {
        using var file = new StreamWriter(Locations.Writable(name));
        // The outer loop is y, so each text line is one map row, though grids are indexed [x][y].
        for (int y = 0; y < height; y++)
        {
            for (int x = 0; x < width; x++) file.Write(cell(x, y));
            file.WriteLine();
        }
    }
}
