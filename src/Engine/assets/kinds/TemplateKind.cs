namespace EbonEngine;

/// <summary>Scene objects: what was written from a live one or a template is read as a template.</summary>
sealed class TemplateKind() : AssetKind<GameObject>("template")
{
    protected override GameObject ReadAsset(string name, BoundedReader file, AssetBundle bundle) =>
        Template.Read(file, bundle.Linked) is [var root] ? root : throw file.Damaged("a template has one root");

    protected override void WriteAsset(GameObject asset, BoundedWriter file, BundleWriter bundle) =>
        Template.Write(file, [asset], bundle.LinkTo);
}
