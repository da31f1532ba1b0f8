/*
 * Tests that stored fields survive cloning and a trip through an asset bundle. Filled gives an
 * Atlas values that differ from its initial ones, with references into its own tree and out of it,
 * and CheckCopy compares a copy with those values, whichever way it was made. Further tests load a
 * table into a class whose fields have changed, and load bundles with damaged bytes.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

/// <summary>Cloning and serializing stored fields, which share the generated code.</summary>
public sealed partial class StoredFieldTests : IDisposable
{
    readonly Stage stage = new();
    public void Dispose() => stage.Dispose();

    public partial class Atlas : ScriptBehaviour
    {
        [Stored] int depth = 3;
        [Stored] internal Vector3 size;
        [Stored] internal LogKind kind;
        [Stored] internal string? text = "default";
        [Stored] internal Atlas? friend;
        [Stored] internal GameObject? target;
        [Stored] internal List<Sprite>? sprites;
        /// <summary>
        /// Filled leaves this null, to show that a copy does not get an empty Sprite instead.
        /// </summary>
        [Stored] internal Sprite? single;
        [Stored] internal float[]? numbers;
        [Stored] internal List<string>? names;
        [Stored] internal Transform?[]? places;
        /// <summary>
        /// Not null from the start, so a copy has an object of its own here before the stored
        /// fields are copied into it.
        /// </summary>
        [Stored] internal Sprite? fallback = new() { name = "initial" };
        /// <summary>
        /// Not stored. It is set only by OnCreated, so it tells whether that callback has run on an
        /// instance.
        /// </summary>
        internal object? cache;

        public int Depth { get => depth; set => depth = value; }
        protected override void OnCreated() => cache = new object();
    }

    public partial class Sprite
    {
        [Stored] public string name = "";
        [Stored] internal Vector4 border;
        [Stored] internal Pair pair;
        [Stored] internal GameObject? shownBy;
    }

    public partial struct Pair { [Stored] public int Number; [Stored] public string? Text; }

    /// <summary>
    /// The child and its Atlas lie inside the copied tree, so a copy must refer to its own versions
    /// of them. The object called outside does not. CheckCopy relies on these very values, so the
    /// two methods must change together.
    /// </summary>
    static Atlas Filled(GameObject root, GameObject outside)
    {
        var child = new GameObject("child", root.Transform) { Active = false };
        var friend = child.Add<Atlas>();
        var atlas = root.Add<Atlas>();
        atlas.Depth = 7;
        atlas.size = new(1, 2, 3);
        atlas.kind = LogKind.Error;
        atlas.text = "文字";
        atlas.friend = friend;
        atlas.target = outside;
        atlas.sprites = [new() { name = "a", border = Vector4.One, pair = new() { Number = 5, Text = "five" }, shownBy = child }, new() { name = "b" }];
        atlas.numbers = [1, 2.5f];
        atlas.names = ["x", "y"];
        // An inner reference, a null and an outer reference in one array: the null has to keep its
        // place.
        atlas.places = [child.Transform, null, outside.Transform];
        return atlas;
    }

    /// <summary>
    /// The second parameter is the object that outer references should lead to: the same one for a
    /// clone, the loaded one for a bundle.
    /// </summary>
    static void CheckCopy(Atlas copy, GameObject outside)
    {
        var child = copy.Transform.Children[0].GameObject;
        Assert.Equal((7, new Vector3(1, 2, 3), LogKind.Error, "文字"), (copy.Depth, copy.size, copy.kind, copy.text));
        Assert.False(child.Active);
        // The reference must lead to the Atlas in the copy's own child, not to that of the
        // original.
        Assert.Same(child.Get<Atlas>(), copy.friend);
        Assert.Same(outside, copy.target);
        Assert.Equal(["a", "b"], copy.sprites!.Select(s => s.name));
        Assert.Equal((Vector4.One, 5, "five"), (copy.sprites![0].border, copy.sprites[0].pair.Number, copy.sprites[0].pair.Text));
        Assert.Same(child, copy.sprites[0].shownBy);
        Assert.Null(copy.single);
        Assert.Equal([1, 2.5f], copy.numbers!);
        Assert.Equal(["x", "y"], copy.names);
        Assert.Equal([child.Transform, null, outside.Transform], copy.places);
    }

    [Fact]
    public void A_clone_has_the_stored_fields_refers_to_its_own_parts_and_shares_no_list()
    {
        var outside = new GameObject("outside");
        var original = Filled(new GameObject("window") { Layer = 5, Tag = "x" }, outside);
        original.Transform.LocalPosition = new(1, 2, 3);
        original.Enabled = false;
        // If the mapping from originals to copies outlived this call, the next clone's target
        // would become the copy made here.
        outside.Clone();   // has nothing to do with the next one

        var clone = original.GameObject.Clone();
        var copy = clone.Get<Atlas>()!;
        Assert.Equal(("window(Clone)", 5, "x", new Vector3(1, 2, 3), false), (clone.Name, clone.Layer, clone.Tag, clone.Transform.Position, copy.Enabled));
        CheckCopy(copy, outside);
        Assert.NotSame(original.cache, copy.cache);
        // Changed after the copy was made: a shared list, array or Sprite would show the change in
        // the second check.
        original.sprites![0].name = original.names![0] = "changed";
        original.numbers![0] = 9;
        CheckCopy(copy, outside);
    }

    [Fact]
    public void Copying_a_record_field_changes_no_record_that_others_hold()
    {
        var original = new GameObject().Add<Atlas>();
        original.fallback!.name = "original";
        var copy = original.GameObject.Clone().Get<Atlas>()!;
        Assert.Equal("original", copy.fallback!.name);
        Assert.NotSame(original.fallback, copy.fallback);

        // Two variables now hold this Sprite. CopyFields has to put a new object into the field;
        // writing into the present one would change the name that shared sees.
        var shared = copy.fallback = new() { name = "shared" };
        copy.CopyFields(original);
        Assert.Equal(("original", "shared"), (copy.fallback.name, shared.name));

        // A null must be copied as well, or the clone would keep its "initial" Sprite.
        original.fallback = null;
        Assert.Null(original.GameObject.Clone().Get<Atlas>()!.fallback);
    }

    /// <summary>
    /// Each asset goes in under its own name, by which Load finds it again.
    /// </summary>
    static byte[] Bundle(params EngineObject[] assets)
    {
        var writer = new BundleWriter("test");
        foreach (var asset in assets) writer.Add(asset.Name, asset);
        return writer.ToArray();
    }

    [Fact]
    public void A_template_survives_a_round_trip_and_only_its_clones_run()
    {
        GameObject written = GameObject.NewTemplate("window"), outside = GameObject.NewTemplate("outside");
        Filled(written, outside);
        var bundle = AssetBundle.Open(Bundle(written, outside), "test.ebon3d");
        var template = bundle.Load<GameObject>("window")!;
        CheckCopy(template.Get<Atlas>()!, bundle.Load<GameObject>("outside")!);
        // OnCreated has not run on the loaded template.
        Assert.Null(template.Get<Atlas>()!.cache);

        // Even below an active parent, and after a whole frame, the template must stay out of the
        // running scene, though its own Active flag is true.
        template.Transform.SetParent(new GameObject("Layout Template").Transform);
        stage.Step();
        Assert.True(template.IsTemplate && !template.ActiveInHierarchy && template.Active);
        Assert.Null(GameObject.Find("window"));
        Assert.Null(GameObject.Find("Layout Template/window"));
        // Empty although inactive objects are asked for: templates are left out altogether.
        Assert.Empty(GameObject.FindAll<Atlas>(includeInactive: true));
        Assert.NotNull(template.Clone().Get<Atlas>()!.cache);
    }

    public partial class OldTable : DataAsset
    {
        [Stored] internal int kept = 1, retyped = 2, gone = 3;
        [Stored] internal List<Sprite>? lost = [new() { name = "x" }];
        [Stored] internal Guid[] noise = [.. Enumerable.Range(0, 100).Select(_ => Guid.NewGuid())];   // keeps the bytes from being deflated
        [Stored] internal string[]? names;
        [Stored] internal string last = "last";
    }

    public partial class NewTable : DataAsset
    {
        [Stored] internal string last = "", gained = "gained";
        [Stored] internal float[]? retyped = [4];
        [Stored] internal string[] names = ["own"];
        [Stored] internal int kept;
    }

    [Fact]
    public void Added_removed_reordered_and_retyped_fields_load_without_errors()
    {
        // The old class name in the bytes is then overwritten with the new one. "Old" and "New"
        // are equally long, so nothing in the file moves.
        byte[] file = Bundle(new OldTable { Name = "table" });
        "New"u8.CopyTo(file.AsSpan(file.AsSpan().IndexOf("OldTable"u8)));
        var read = AssetBundle.Open(file, "x").Load<NewTable>("table")!;
        // Fields are matched by name: last and kept come from the file. The others keep their
        // initial values: gained was not written, the int in retyped does not fit an array, and
        // names was written as null.
        Assert.Equal(("last", "gained", 1, 4f, "own"), (read.last, read.gained, read.kept, read.retyped![0], read.names[0]));
    }

    [Fact]
    public void A_damaged_template_is_an_error_and_nothing_else()
    {
        GameObject template = GameObject.NewTemplate("window"), outside = GameObject.NewTemplate("outside");
        // The fixed seed makes a failing round repeatable.
        var random = new Random(1);
        // Numbers that keep the bytes from being deflated.
        Filled(template, outside).numbers = [.. Enumerable.Range(0, 600).Select(_ => BitConverter.Int32BitsToSingle(random.Next()))];
        byte[] whole = Bundle(template, outside);
        int survived = 0;
        stage.ErrorsOf(() =>
        {
            for (int round = 0; round < 3000; round++)
            {
                byte[] damaged = [.. whole];
                // Writes one to three bytes: round % 3 counts down to 0 inclusive, so round 2
                // makes three changes.
                for (int change = round % 3; change >= 0; change--) damaged[random.Next(damaged.Length)] = (byte)random.Next(256);
                // LoadAll makes sure that the assets are read and not just the file opened.
                // InvalidDataException is the only exception allowed; another one fails the test.
                try { if (AssetBundle.Open(damaged, "x").LoadAll().Length > 0) survived++; }
                catch (InvalidDataException) { }
            }
        });
        // At least one damaged file must load and one must not. Otherwise the rounds would have
        // tried only one of the two outcomes.
        Assert.InRange(survived, 1, 2999);
    }
}
