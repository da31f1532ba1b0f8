namespace Client.GameUI;

/// <summary>Cached index strings for naming items, created in advance so that scrolling allocates nothing.</summary>
static class CellNames
{
    static string[] names = [];

    public static void Prepare(int count)
    {
        if (count <= names.Length) return;
        int known = names.Length;
        Array.Resize(ref names, Math.Max(count, known * 2));
        for (int i = known; i < names.Length; i++) names[i] = i.ToString();
    }

    public static string Get(int index) => names[index];
}
