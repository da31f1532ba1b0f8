using EbonEngine;

namespace Client.World;

/// <summary>Gives every active renderer at and below its object one sorting order when the object is created.</summary>
public sealed partial class SceneSortingOrder : ScriptBehaviour
{
    [Stored] public int order;

    protected override void OnCreated() => Apply(GameObject);

    // Children become active after their parent has been created, so check their own active flags.
    void Apply(GameObject target)
    {
        foreach (var renderer in target.GetAll<Renderer>()) renderer.SortingOrder = order;
        foreach (var child in target.Transform.Children)
            if (child.GameObject.Active) Apply(child.GameObject);
    }
}
