namespace EbonEngine;

/// <summary>The names of the 32 object layers. The application defines them; the engine uses only the numbers.</summary>
public static class Layers
{
    /// <summary>Starts at layer 0; an empty string leaves a layer unnamed.</summary>
    public static void SetNames(params ReadOnlySpan<string> names)
    {
        string[] layers = Engine.Current.LayerNames;
        Array.Fill(layers, "");
        names.CopyTo(layers);
    }

    public static string NameOf(int layer) => Engine.Current.LayerNames[layer];
    /// <summary>-1 when no layer has that name.</summary>
    public static int Find(string name) => name.Length == 0 ? -1 : Array.IndexOf(Engine.Current.LayerNames, name);

    /// <summary>A layer mask for cameras and raycasts. Unknown names are ignored.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        int mask = 0;
        foreach (string name in names)
            if (Find(name) is >= 0 and var layer) mask |= 1 << layer;
        return mask;
    }
}
