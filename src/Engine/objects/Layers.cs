namespace EbonEngine;

/// <summary>The 32 layers of scene objects. The application names them; the engine only counts.</summary>
public static class Layers
{
    /// <summary>From layer 0 on; an empty name leaves a layer without one.</summary>
    public static void SetNames(params ReadOnlySpan<string> names)
    {
        string[] layers = Engine.Current.LayerNames;
        Array.Fill(layers, "");
        names.CopyTo(layers);
    }

    public static string NameOf(int layer) => Engine.Current.LayerNames[layer];
    /// <summary>-1 when no layer has that name.</summary>
    public static int Find(string name) => name.Length == 0 ? -1 : Array.IndexOf(Engine.Current.LayerNames, name);

    /// <summary>For cameras and rays; names of no layer are left out.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        int mask = 0;
        foreach (string name in names)
            if (Find(name) is >= 0 and var layer) mask |= 1 << layer;
        return mask;
    }
}
