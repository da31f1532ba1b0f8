/*
 * Packs skeletons, parts, materials, textures and animations from model sources and loads the
 * results as the client would. The skeleton is written once into bones.model, and a test puts its
 * own lines into test.model beside it, so references across sources are exercised too. Pack must
 * run before Open, which creates the Stage on first use and offers the client's shaders. The
 * remaining tests check which bundles an edit rebuilds and which line an error names.
 */
using System.Numerics;
using Client.Actor;
using Client.Core;
using EbonEngine;

namespace Packer.Tests;

public sealed class ModelSourceTests : IDisposable
{
    /// <summary>
    /// Both texts end with a line break so that more lines can be appended.
    /// </summary>
    const string Bones = "skeleton bones\n  hips 0 1 0\n    arm 1 1 0\n    leg 0 0 0\n";
    const string Basics = "part body on bones\n  ball 1 follows leg arm\nmaterial skin\nanimations moves on bones\n  clip stat 1 loop\n";

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so no two cases share this
    /// folder or the stage.
    /// </summary>
    readonly PackingFolder folder = new(("bundles/model/npc/bones.model", Bones));
    Stage? stage;

    public void Dispose()
    {
        stage?.Dispose();
        folder.Dispose();
    }

    /// <summary>
    /// Replaces test.model, so a second call in the same test acts as an edit of the first.
    /// </summary>
    List<string> Pack(string lines)
    {
        folder.Write("bundles/model/npc/test.model", lines);
        return folder.Pack();
    }

    /// <summary>
    /// The name is relative to model/npc and may contain a folder, as in 'more/run' for a clip of a
    /// split set.
    /// </summary>
    AssetBundle Open(string name)
    {
        stage ??= new Stage();
        ClientShaders.Offer();
        return AssetBundle.Open(folder.Packed($"assetbundle/android/model/npc/{name}.ebon3d"), name);
    }

    [Fact]
    public void A_part_lists_the_bones_that_it_follows_in_the_order_of_its_bind_poses()
    {
        Pack("part body on bones\n  box 1 1 1 follows leg\n  submesh\n    box 1 1 1 follows arm\n    box 1 1 1 follows leg\n  box 1 1 1 follows arm");
        var holder = Open("body").Load<MeshHolder>("meshHolder")!;
        var mesh = holder.MeshContent!.Get<SkinnedMeshRenderer>()!.SharedMesh!;
        // Bones are listed in the order in which the shapes first name them, not in skeleton
        // order, where arm comes before leg.
        Assert.Equal("leg arm", string.Join(' ', holder.BoneContent!));
        // A bind pose undoes the position of its bone. The arm at 1 1 0 gives -1 -1 0, although it
        // hangs under hips at 0 1 0: positions in a skeleton are not relative to the parent.
        Assert.Equal([Vector3.Zero, new(-1, -1, 0)], mesh.BindPoses.Select(static pose => pose.Translation));
        // The four boxes have equal numbers of vertices, so each quarter of the stream is one box.
        // Its first index points into the list 'leg arm'.
        Assert.Equal([0f, 1, 0, 1], mesh.GetStream<Vector4>(VertexStream.BoneIndices).ToArray().Chunk(mesh.VertexCount / 4).Select(static box => box[0].X));
        // A box is 12 triangles, or 36 indices. The submesh holds two boxes, and the box after it
        // starts a third submesh instead of joining the first.
        Assert.Equal([36, 72, 36], Enumerable.Range(0, mesh.SubMeshCount).Select(i => mesh.GetTriangles(i).Length));

        var skeleton = Open("bones").Load<GameObject>("characterbase")!;
        Assert.NotNull(skeleton.Transform.Find("hips/arm"));
        Assert.Null(skeleton.Get<SkinnedMeshRenderer>()!.SharedMesh);
    }

    [Theory]
    [InlineData("", "cloth_png")]
    [InlineData("absolute", "model/npc/cloth_png.ebon3d")]
    public void A_material_lists_its_textures_which_lie_in_bundles_of_their_own(string option, string path)
    {
        Pack($"material coat_mat {option}\n  texture _MainTex cloth_png\n  number _Cutoff 0.25\n"
            + "texture cloth_png\n  size 4 4\ntexture fur_rawformat\n  size 4 4");
        var bundle = Open("coat_mat");
        var material = bundle.Load<Material>("coat")!;
        // The texture is deliberately not a property of the material; only its name goes into
        // coat_info. A material that names no shader gets J/Character/Lit.
        Assert.Equal(("J/Character/Lit", 0.25f, false), (material.Shader.Name, material.GetFloat("_Cutoff"), material.Properties.Has("_MainTex")));
        Assert.Equal($$"""{"_MainTex":"{{path}}"}""", bundle.Load<TextAsset>("coat_info")!.Text);
        // RIFF is how a WebP file begins. The suffix of the name decides the form: a _png texture
        // is a text asset without the suffix in its name, a _rawformat texture is a Texture under
        // its full name.
        Assert.StartsWith("RIFF", Open("cloth_png").Load<TextAsset>("cloth")!.Text);
        Assert.NotNull(Open("fur_rawformat").Load<Texture>("fur_rawformat"));
    }

    [Fact]
    public void A_split_set_has_placeholders_in_its_states_and_says_where_its_clips_are()
    {
        Pack(Basics + "animations more on bones split\n  clips moves\n  clip run 0.5");
        var bundle = Open("more");
        var animator = new GameObject().Add<Animator>();
        animator.Controller = bundle.Load<AnimatorController>("more");
        // States have the plain names while the clips in them end in _tmp. 'stat' comes from the
        // set 'moves' through the 'clips' line.
        Assert.True(animator.HasState("stat") && animator.HasState("run"));
        Assert.Equal(["stat_tmp", "run_tmp"], animator.Controller!.Clips.Select(static clip => clip.Name));
        Assert.Equal("""{"stat":"model/npc/more/stat.ebon3d","run":"model/npc/more/run.ebon3d"}""", bundle.Load<TextAsset>("animinfo")!.Text);
        // The real clip, with its length of 0.5, is in the bundle that animinfo names for it.
        Assert.Equal(0.5f, Open("more/run").Load<AnimationClip>("run")!.Length);
    }

    [Fact]
    public void A_controller_that_is_written_by_hand_has_a_placeholder_in_the_state_of_its_clip()
    {
        // Here no 'animations' line is involved: the ending _tmp alone makes the state 'run'.
        folder.Write("bundles/model/npc/own.bundle", "clip run_tmp 1\ncontroller own run_tmp");
        folder.Pack();
        var controller = Open("own").Load<AnimatorController>("own");
        var animator = new GameObject().Add<Animator>();
        animator.Controller = controller;
        Assert.True(animator.HasState("run"));
    }

    [Fact]
    public void An_edit_rebuilds_only_the_affected_bundles()
    {
        const string Whole = "whole all body skin moves baked\n";
        Pack(Basics + Whole);
        // The five bundles are bones, body, skin, moves and all. The larger ball changes body and
        // also all, which is built from it. The added first line shifts every line number, which
        // must not count as a change.
        Assert.Contains("bundles  2 of 5 written", Pack("-- moved down\n" + Basics.Replace("ball 1", "ball 2") + Whole));
    }

    [Theory]
    [InlineData("animations more on bones\n  clip run 1\n    armm\n      turn 0 1 2 3", ":8: the skeleton has no bone 'armm'")]
    [InlineData("animations more on bones\n  clip run 1\n    self\n      value Lamp Power 0 1", ":9: no component is called 'Lamp'")]
    [InlineData("animations more on bones split\n  clip run 1\n    hips/armm\n      turn 0 1 2 3", ":8: the skeleton has no bone 'hips/armm'")]
    [InlineData("animations more on bones\n  clip run 1\n    armm\n      value GameObject Active 0 1", ":8: the skeleton has no bone 'armm'")]
    [InlineData("whole all body skin moves baked\n  event run 0.5 1", ":7: there is no clip 'run'")]
    [InlineData("whole all body skin moves baked\n  lod 9 body\n  lod 5 body", ":8: each distance is greater than the one before")]
    [InlineData("animations more on bones\n  clips moves\n  clip stat 1", ":8: there is a clip 'stat' already")]
    [InlineData("part hat on bone\n  ball 1", ":6: there is no skeleton called 'bone'")]
    [InlineData("material bones", ":6: 'bones' is taken by bundles/model/npc/bones.model:1")]
    [InlineData("material ../up", ":6: '../up' names a file")]
    [InlineData("material coat\n  texture _MainTex wool", ":7: there is no texture called 'wool'")]
    [InlineData("texture wool\n  size 1 1\nmaterial coat\n  texture _Main wool", ":9: the shader 'J/Character/Lit' has no property '_Main'")]
    [InlineData("whole all body skin moves baked joints hand", ":6: the skeleton has no bone 'hand'")]
    [InlineData("material plain Lit\nwhole all body plain moves baked", ":7: the shader 'Lit' does not read baked bones")]
    [InlineData("part rock\n  ball 1\nwhole all rock skin moves", ":8: its part and its animations are not on the same skeleton")]
    public void An_error_is_reported_with_its_line(string lines, string message) =>
        Assert.StartsWith("bundles/model/npc/test.model" + message, Assert.Throws<SourceError>(() => Pack(Basics + lines)).Message);

    /// <summary>
    /// Ordinary and placeholder clips may be mixed in one controller. Only the name of the state
    /// loses its _tmp; the clip keeps it.
    /// </summary>
    [Fact]
    public void A_placeholder_clip_in_a_plain_controller_makes_the_state_of_the_real_one()
    {
        folder.Write("bundles/model/npc/plain.bundle", "clip stat 1\nclip run_tmp 1\ncontroller states stat run_tmp");
        folder.Pack();
        var controller = Open("plain").Load<AnimatorController>("states")!;
        var animator = new GameObject().Add<Animator>();
        animator.Controller = controller;
        Assert.Equal((true, true, false), (animator.HasState("stat"), animator.HasState("run"), animator.HasState("run_tmp")));
        Assert.Equal(["stat", "run_tmp"], controller.Clips.Select(static clip => clip.Name));
    }

    [Fact]
    public void A_mesh_with_more_bones_than_its_object_is_refused()
    {
        folder.Write("bundles/test.bundle",
            Bones + "skeleton small\n  hips 0 0 0\nmesh body on bones\n  ball 1\nobject o\n  skeleton small\n  SkinnedMeshRenderer\n    mesh body");
        Assert.Equal("bundles/test.bundle:11: the mesh 'body' has 3 bones, its object's skeleton only 1",
            Assert.Throws<SourceError>(() => folder.Pack()).Message);
    }
}
