using EbonEngine;

namespace Packer;

/// <summary>One of the bundles generated from a model or effect source.</summary>
/// <param name="Origin">The source line, for error messages.</param>
/// <param name="Lines">The lines of a bundle source from which its assets are built.</param>
/// <param name="Assets">What goes into the bundle, the main asset first.</param>
sealed record ModelBundle(string Name, SourceLine Origin, SourceLine[] Lines, Func<BundleRecipe, IEnumerable<EngineObject>> Assets)
{
    /// <summary>The cache key. It covers only this bundle's lines, so an edit elsewhere in the source does not rebuild it.</summary>
    public string Fingerprint => BuildGraph.Md5(System.Text.Encoding.UTF8.GetBytes(string.Concat(Lines.Prepend(Origin).Select(Flatten))));

    public byte[] Make(BuildGraph graph, BundleLibrary library)
    {
        try
        {
            var writer = new BundleWriter(Name);
            var recipe = new BundleRecipe(Name, Lines, graph, new Palette(graph), library);
            foreach (var asset in Assets(recipe)) writer.Add(asset.Name, asset);
            recipe.CheckLines();
            return writer.ToArray();
        }
        catch (Exception e) when (e is InvalidDataException or ArgumentException or InvalidOperationException) { throw Origin.Error(e.Message); }
    }

    static string Flatten(SourceLine line) => $"{line.Key}\t{string.Join('\t', line.Values!)}({string.Concat(line.SearchedChildren.Select(Flatten))})";
}
