namespace EbonEngine;

/// <summary>A scene asset: root templates whose clones replace the current scene.</summary>
public sealed class Scene(string name, params GameObject[] roots) : EngineObject
{
    public override string Name { get; set; } = name;
    public IReadOnlyList<GameObject> Roots => roots;

    internal void Build()
    {
        foreach (var root in Cloner.Copy(roots)) root.Activate();
    }

    internal override void End()
    {
        foreach (var root in roots) DestroyNow(root);
    }
}
