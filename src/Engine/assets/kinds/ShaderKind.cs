namespace EbonEngine;

/// <summary>Shaders are stored as source text and compiled on load.</summary>
sealed class ShaderKind() : AssetKind<Shader>("shader")
{
    protected override Shader ReadAsset(string name, BoundedReader file, AssetBundle bundle) =>
        Shader.Parse(text: file.Text(), file: file.Text(), name: file.Text());

    protected override void WriteAsset(Shader asset, BoundedWriter file, BundleWriter bundle)
    {
        file.Text(asset.Source);
        file.Text(asset.Files[0]);
        file.Text(asset.Name);
    }
}
