using EbonEngine;

namespace Packer;

/// <summary>One of the bundles that a model source stands for.</summary>
/// <param name="Origin">The line that it comes from.</param>
/// <param name="Lines">Ordinary bundle lines, from which its assets are built.</param>
/// <param name="Assets">What goes into the bundle, the main asset first.</param>
sealed record ModelBundle(string Name, SourceLine Origin, SourceLine[] Lines, Func<BundleRecipe, IEnumerable<EngineObject>> Assets)
{
    /// <summary>All that it is made from, apart from the files that it reads. An edit elsewhere in the source leaves it alone.</summary>
    public string Fingerprint => Workshop.Md5(System.Text.Encoding.UTF8.GetBytes(string.Concat(Lines.Prepend(Origin).Select(Flatten))));

    public byte[] Make(Workshop workshop, BundleLibrary library)
    {
        try
        {
            var writer = new BundleWriter(Name);
            foreach (var asset in Assets(new BundleRecipe(Name, Lines, workshop, new Palette(workshop), library))) writer.Add(asset.Name, asset);
            return writer.ToArray();
        }
        catch (Exception e) when (e is InvalidDataException or ArgumentException or InvalidOperationException) { throw Origin.Error(e.Message); }
    }

    static string Flatten(SourceLine line) => $"{line.Key}\t{string.Join('\t', line.Values!)}({string.Concat(line.Children.Select(Flatten))})";
}
