/*
 * Tests finding objects by name, path and tag, finding and adding components by type or type name,
 * and looking up layers. The constructor builds one small tree that most of the tests search, with
 * an inactive branch and two objects called "leaf". The expected names and counts follow from that
 * tree, so a change to it affects several tests at once.
 */
using EbonEngine;

namespace Engine.Tests;

public sealed partial class SearchTests : IDisposable
{
    readonly Stage stage = new();
    readonly GameObject root = new("root"), hidden, leaf;
    public void Dispose() => stage.Dispose();

    partial class Base : ScriptBehaviour;
    partial class Derived : Base;

    /// <summary>
    /// The tree is root, with the children branch and hidden, and a leaf under each. Root carries a
    /// Derived and a Base, the other carriers one Derived: five components, four of them in active
    /// objects.
    /// </summary>
    public SearchTests()
    {
        var branch = new GameObject("branch", root.Transform);
        leaf = new GameObject("leaf", branch.Transform) { Tag = "MainCamera" };
        hidden = new GameObject("hidden", root.Transform) { Active = false };
        // This leaf is active itself and only its parent is not, so a search has to look at the
        // ancestors too. The parent has no component.
        new GameObject("leaf", hidden.Transform).Add<Derived>();
        foreach (var target in (GameObject[])[root, branch, leaf]) target.Add<Derived>();
        root.Add<Base>();
    }

    /// <summary>
    /// A path may begin at any level, but it must not skip one, as "root/leaf" does, and names must
    /// match in full.
    /// </summary>
    [Theory]
    [InlineData("leaf", true)]
    [InlineData("branch/leaf", true)]
    [InlineData("root/branch/leaf", true)]
    [InlineData("hidden", false)]
    [InlineData("root/hidden/leaf", false)]
    [InlineData("root/leaf", false)]
    [InlineData("lea", false)]
    public void Only_active_objects_are_found_by_name_or_path(string path, bool found) =>
        Assert.Equal(found ? leaf : null, GameObject.Find(path));

    [Fact]
    public void Objects_are_found_by_tag_and_children_by_path_active_or_not()
    {
        Assert.Same(leaf, GameObject.FindByTag("MainCamera"));
        leaf.Active = false;
        Assert.Null(GameObject.FindByTag("MainCamera"));
        Assert.Same(leaf.Transform, root.Transform.Find("branch/leaf"));
        // The path starts at the children, and leaf is a grandchild.
        Assert.Null(root.Transform.Find("leaf"));
    }

    [Fact]
    public void Components_are_found_by_base_type_depth_first_and_upwards()
    {
        // Root comes twice because both of its components fit.
        Assert.Equal(["root", "root", "branch", "leaf"], root.GetAllInChildren<Base>().Select(c => c.Name));
        Assert.Equal(["root", "root", "branch", "leaf", "leaf"], root.GetAllInChildren<Base>(includeInactive: true).Select(c => c.Name));
        Assert.Equal(4, GameObject.FindAll<Base>().Count);
        Assert.Equal(5, GameObject.FindAll<Base>(includeInactive: true).Count);
        Assert.Equal("root", root.GetInChildren<Base>()!.Name);
        // Hidden is inactive, so without the flag not even the leaf below it counts.
        Assert.Null(hidden.GetInChildren<Base>());
        Assert.Equal("leaf", hidden.GetInChildren<Base>(includeInactive: true)!.Name);
        // The search upwards starts at an inactive object without a component and still reaches
        // root.
        Assert.Equal("root", hidden.GetInParents<Base>()!.Name);
        Assert.Equal("leaf", new GameObject("bare", leaf.Transform).GetInParents<Base>()!.Name);
        // A derived type answers to the name of its base. Both components of root fit, and the
        // Derived was added first.
        Assert.IsType<Derived>(root.Get("Base"));
        Assert.Null(root.Get("Camera"));
    }

    [Fact]
    public void Components_are_added_by_the_name_of_their_type()
    {
        Assert.IsType<Camera>(root.Add("Camera"));
        Assert.Null(root.Add("Transform"));
        Assert.Null(root.Add("NoSuchThing"));
        Assert.IsType<Derived>(root.Add(typeof(Derived)));
        // Adding by name answers null for what it cannot add, while each of these two types has to
        // report one error.
        Assert.Equal(2, stage.ErrorsOf(() => { root.Add(typeof(Transform)); root.Add(typeof(Renderer)); }).Length);
    }

    [Fact]
    public void Layers_are_found_by_the_names_that_the_application_gave_them()
    {
        Layers.SetNames("Default", "UI", "", "Water");
        // A layer's number is its place in the list. The empty name at 2 keeps the place free, so
        // Water is 3, and a search for an empty name still finds nothing.
        Assert.Equal((0, 1, 3, -1, -1), (Layers.Find("Default"), Layers.Find("UI"), Layers.Find("Water"), Layers.Find("Nowhere"), Layers.Find("")));
        Assert.Equal("Water", Layers.NameOf(3));
        // UI sets bit 1 and Water bit 3, which is 2 + 8 = 10. The unknown name adds no bit.
        Assert.Equal(0b1010, Layers.Mask("UI", "Water", "Nowhere"));
    }
}
