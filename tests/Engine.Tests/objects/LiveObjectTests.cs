/*
 * Tests which objects LiveObjects lists: those in the scene, templates and assets, until they are
 * destroyed or collected. The test makes some of each with names that begin with "listed", forces
 * a collection and compares the sorted names.
 */
using System.Runtime.CompilerServices;
using EbonEngine;

namespace Engine.Tests;

public class LiveObjectTests
{
    [Fact]
    public void Scene_objects_templates_and_assets_are_listed_once_until_they_are_destroyed_or_collected()
    {
        using var stage = new Stage();
        var hidden = new GameObject("listed hidden") { Active = false };
        var template = GameObject.NewTemplate("listed template");
        _ = new GameObject("listed part", template.Transform);
        template.Clone();
        GameObject.NewTemplate("listed parked").Transform.SetParent(hidden.Transform);
        var mesh = new Mesh { Name = "listed mesh" };
        var destroyed = new Mesh { Name = "listed destroyed" };
        EngineObject.DestroyNow(destroyed);
        MakeGarbage();
        GC.Collect();

        // The part appears twice, once in the template and once in its clone. A transform bears
        // its object's name, so the same list serves for both checks.
        string[] objects = ["listed hidden", "listed parked", "listed part", "listed part", "listed template", "listed template(Clone)"];
        Assert.Equal(objects, Listed(LiveObjects.GameObjects()));
        Assert.Equal(objects, Listed(LiveObjects.All().OfType<Transform>()));
        Assert.Equal([mesh.Name], Listed(LiveObjects.All().OfType<Mesh>()));
        GC.KeepAlive(template);
        // Keeps the reference, so the mesh is missing because it was destroyed and not because it
        // was collected.
        GC.KeepAlive(destroyed);
    }

    /// <summary>
    /// Inlined, the method could leave references in the caller's frame that keep the garbage
    /// alive.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static void MakeGarbage()
    {
        for (int i = 0; i < 3000; i++) _ = new Mesh { Name = "listed garbage" };
        GameObject.NewTemplate("listed garbage");
    }

    /// <summary>
    /// The prefix leaves out objects that do not belong to this test.
    /// </summary>
    static IEnumerable<string> Listed(IEnumerable<EngineObject> all) =>
        all.Select(target => target.Name).Where(name => name.StartsWith("listed")).Order(StringComparer.Ordinal);
}
