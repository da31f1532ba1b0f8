namespace EbonEngine;

/// <summary>A hierarchy of scene objects. It is always loaded as a template, even if it was written from live objects.</summary>
sealed class TemplateKind() : AssetKind<GameObject>("template")
{
    protected override GameObject ReadAsset(string name, BoundedReader file, AssetBundle bundle) =>
        Template.Read(file, bundle.Linked) is [var root] ? root : throw file.Damaged("a template has one root");

    protected override void WriteAsset(GameObject asset, BoundedWriter file, BundleWriter bundle) =>
        Template.Write(file, [asset], bundle.LinkTo);
}
