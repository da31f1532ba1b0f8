/*
 * Stores a scene as the hierarchies of its roots, with other assets linked through the bundle.
 */
namespace EbonEngine;

sealed class SceneKind() : AssetKind<Scene>("scene")
{
    protected override Scene ReadAsset(string name, BoundedReader file, AssetBundle bundle) => new(name, Template.Read(file, bundle.Linked));
    protected override void WriteAsset(Scene asset, BoundedWriter file, BundleWriter bundle) => Template.Write(file, asset.Roots, bundle.LinkTo);
}
