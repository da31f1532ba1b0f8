/*
 * Checks skinning, mesh combining and per-renderer shader properties. Cubes, Bone and Skin build
 * small figures whose vertices follow one bone each, and AddBaked builds two cubes that are moved
 * by a shader alone. A Viewer runs the given setup and returns pixels by their relative position,
 * while a Stage is used where bounds or draw calls are counted. Combined meshes are compared with
 * their separate parts or with streams worked out by hand.
 */
using System.Numerics;
using EbonEngine;
using Pictures;

namespace Engine.Tests;

/// <summary>Skinned meshes, mostly checked by their rendered pixels.</summary>
public class SkinTests
{
    /// <summary>A cube at each x position, bound to the bone with the same index.</summary>
    static Mesh Cubes(Color32 color, params float[] places)
    {
        var (cube, positions, bones, triangles) = (Mesh.CreateCube(), new List<Vector3>(), new List<Vector2>(), new List<int>());
        for (int i = 0; i < places.Length; i++)
        {
            // Has to run before the vertices of this cube are added, since the count so far is the
            // offset of its first vertex.
            foreach (int corner in cube.Triangles) triangles.Add(corner + positions.Count);
            foreach (var corner in cube.Vertices)
            {
                positions.Add(corner + new Vector3(places[i], 0, 0));
                bones.Add(new(i, 0));
            }
        }
        // The bind pose takes a cube from its place in the mesh to the origin of its bone. A cube
        // is therefore drawn where its bone stands, whatever its place was.
        var mesh = new Mesh { Name = "Cubes", BindPoses = Array.ConvertAll(places, static place => Matrix4x4.CreateTranslation(-place, 0, 0)) };
        mesh.SetStream(VertexStream.Position, positions.ToArray());
        mesh.SetStream(VertexStream.Color, Enumerable.Repeat(color, positions.Count).ToArray());
        mesh.SetStream(VertexStream.BoneIndices, bones.ToArray());
        mesh.SetStream(VertexStream.BoneWeights, Enumerable.Repeat(Vector2.UnitX, positions.Count).ToArray());
        mesh.SetTriangles(triangles.ToArray());
        return mesh;
    }

    /// <summary>
    /// Makes a separate object without a parent, so bones outlive the figure that uses them. The
    /// turn is in degrees about z.
    /// </summary>
    static Transform Bone(Vector3 place, float turn = 0)
    {
        var bone = new GameObject("Bone").Transform;
        bone.Position = place;
        bone.EulerAngles = new(0, 0, turn);
        return bone;
    }

    /// <summary>
    /// Bones must be in the order of the bind poses of the mesh, as vertices refer to them by
    /// index.
    /// </summary>
    static SkinnedMeshRenderer Skin(Mesh mesh, params Transform[] bones)
    {
        var skin = new GameObject("Figure").Add<SkinnedMeshRenderer>();
        skin.SharedMesh = mesh;
        skin.Bones = bones;
        skin.SharedMaterial = new Material(Shader.Find("Sprite"));
        return skin;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_combined_skinned_mesh_renders_the_same_as_its_parts(bool merge)
    {
        // Filled by the setup below. The bones are kept to be used again by the combined figure.
        Transform[] left = [], right = [];
        var (red, blue) = (Cubes(new(255, 60, 40), 0, 2), Cubes(new(40, 80, 255), 5));
        SkinnedMeshRenderer[] parts = [];
        using var view = new Viewer(() =>
        {
            var camera = new GameObject("Camera").Add<Camera>();
            camera.Orthographic = true;
            camera.OrthographicSize = 4;
            camera.Transform.Position = new(0, 0, -10);
            left = [Bone(new(-4, 1, 0), 30), Bone(new(0, 2, 0))];
            right = [Bone(new(3, -1.5f, 0), 45)];
            parts = [Skin(red, left), Skin(blue, right)];
        });
        var before = Spots(view);
        // Makes sure that both colours are in the picture; two empty pictures would be equal as
        // well.
        Assert.Contains(before, static spot => spot is { R: > 200, B: < 80 });
        Assert.Contains(before, static spot => spot is { R: < 80, B: > 200 });

        foreach (var part in parts) EngineObject.DestroyNow(part.GameObject);
        var whole = new Mesh { Name = "Whole" };
        whole.Combine([new(red), new(blue)], merge);
        // The order of the bones follows that of the meshes: the only bone of blue moves from
        // index 0 to 2, behind the two of red.
        var one = Skin(whole, [.. left, .. right]);
        // Without merging there are two sub-meshes, and each needs a material.
        if (!merge) one.SharedMaterials = [one.SharedMaterial, one.SharedMaterial];
        view.Step(2);
        Assert.Equal(before, Spots(view));
    }

    /// <summary>
    /// Samples the centre of each cell in a grid of 64 by 36, row by row.
    /// </summary>
    static Color32[] Spots(Viewer view) =>
        [.. from y in Enumerable.Range(0, 36) from x in Enumerable.Range(0, 64) select view[(x + 0.5) / 64, (y + 0.5) / 36]];

    [Fact]
    public void Sub_meshes_of_one_mesh_share_its_bones_when_combined()
    {
        var two = Cubes(default, 0, 2);
        int[] corners = two.Triangles;
        // A cube has 36 corners, so each sub-mesh is one cube with a bone of its own.
        two.SetTriangles(corners.AsSpan(0, 36));
        two.SetTriangles(corners.AsSpan(36), 1);
        var whole = new Mesh();
        // The first two entries are different sub-meshes and can share one copy of the vertices
        // and bones. The third repeats sub-mesh 0 and starts a second copy.
        whole.Combine([new(two), new(two, 1), new(two)], merge: false);
        // Two copies with 2 bones each make 4 bind poses and twice the vertices, although there
        // are 3 sub-meshes.
        Assert.Equal((4, 3, two.VertexCount * 2), (whole.BindPoses.Length, whole.SubMeshCount, whole.VertexCount));
        // The first vertex of the second copy, whose bone 0 has become 2. Y is cleared because the
        // second index has no weight and does not matter.
        Assert.Equal(new Vector2(2, 0), whole.GetStream<Vector2>(VertexStream.BoneIndices)[two.VertexCount] with { Y = 0 });
    }

    [Fact]
    public void Skinned_bounds_follow_the_bones_when_asked_to()
    {
        using var stage = new Stage();
        // The cube lies at 2 in the mesh but is drawn at 30, where its bone is. Bounds that ignore
        // the bones miss it.
        var skin = Skin(Cubes(default, 2), Bone(new(30, 0, 0)));
        Assert.False(skin.Bounds.Contains(new(30, 0, 0)));
        skin.UpdateWhenOffscreen = true;
        // The box must also be tight: the cube ends at 30.5, so 31.5 is outside.
        Assert.True(skin.Bounds is var box && box.Contains(new(30.4f, 0.4f, 0)) && !box.Contains(new(31.5f, 0, 0)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Default_skinned_bounds_with_a_root_bone_surround_the_mesh(bool rootMovesVertices)
    {
        using var stage = new Stage();
        var bone = Bone(new(30, 0, 0));
        var skin = Skin(Cubes(default, 30), bone);
        // The other root is turned and placed elsewhere and moves no vertex. Bounds kept relative
        // to the root must still end up around the cube at 30.
        skin.RootBone = rootMovesVertices ? bone : Bone(new(0, 9, 0), 90);
        var box = skin.Bounds;
        Assert.True(Vector3.Distance(new(30, 0, 0), box.Center) < 0.01f, $"{box}");
        Assert.True(box.Contains(new(29.5f, -0.5f, -0.5f)) && box.Contains(new(30.5f, 0.5f, 0.5f)), $"{box}");
    }

    [Fact]
    public void Combined_meshes_are_transformed_and_get_defaults_for_missing_streams()
    {
        var painted = Mesh.CreateQuad();
        painted.SetStream(VertexStream.Color, [.. Enumerable.Repeat(new Color32(9, 8, 7), 4)]);
        painted.SetStream(VertexStream.Uv1, [.. Enumerable.Repeat(new Vector4(1, 1, 5, 6), 4)]);
        // Mirrors and stretches z, then shifts by 3. The quad is flat, so its vertices all come to
        // lie at z = 3.
        var mirror = Matrix4x4.CreateScale(1, 1, -2) * Matrix4x4.CreateTranslation(0, 0, 3);
        var (sloped, whole) = (Mesh.CreateQuad(), new Mesh());
        sloped.SetStream(VertexStream.Normal, [.. Enumerable.Repeat(new Vector3(0, 1, -2), 4)]);
        whole.Combine([new(painted) { LightMapPlace = new(0.5f, 0.5f, 0.25f, 0) }, new(sloped) { Place = mirror }], merge: true);

        // Each quad has 4 vertices, so 3..5 is the last of the first and the first of the second.
        // Missing colours become white.
        Assert.Equal([new(9, 8, 7), new(255, 255, 255)], whole.GetStream<Color32>(VertexStream.Color)[3..5].ToArray());
        // The light map place scales by its first two numbers and shifts by the others: 1 * 0.5 +
        // 0.25 = 0.75 and 1 * 0.5 + 0 = 0.5. Z and W stay 5 and 6, and a missing stream becomes
        // (0, 0, 0, 1).
        Assert.Equal([new(0.75f, 0.5f, 5, 6), Vector4.UnitW], whole.GetStream<Vector4>(VertexStream.Uv1)[3..5].ToArray());
        Assert.Equal(3, whole.Vertices[4].Z);
        // Normals are divided by the scale, not multiplied: -2 / -2 = 1. Treating them like
        // positions would give (0, 1, 4) before normalizing.
        Assert.Equal(Vector3.Normalize(new(0, 1, 1)), whole.GetStream<Vector3>(VertexStream.Normal)[4]);
        whole.RecalculateNormals();   // from the winding
        // The mirrored quad must have its triangles turned round too, so that the winding agrees
        // with the normal, which now points towards +z.
        Assert.Equal(Vector3.UnitZ, whole.GetStream<Vector3>(VertexStream.Normal)[4]);
    }

    /// <summary>
    /// The own properties differ per renderer and come from its overrides, while the texture
    /// belongs to the shared material. _Frame.x selects the texel whose offset moves the cube, and
    /// _Tint gives its colour.
    /// </summary>
    const string Baked = """
        shader "Baked"
        own _Frame 0 0 0 0
        own _Tint matrix
        property _Poses texture

        both
            varying vec4 tint;

        vertex
            void main()
            {
                // The animation is baked into a texture, one offset per frame.
                gl_Position = toClip(inPosition + texelFetch(_Poses, ivec2(int(_Frame.x), 0), 0).xyz);
                tint = _Tint * vec4(1.0);
            }

        fragment
            void main() { outColor = tint; }
        """;

    [Fact]
    public void Characters_with_baked_animation_are_one_draw_call_although_each_is_at_its_own_frame()
    {
        var poses = new Texture(2, 1, TextureFormat.RgbaHalf) { Filter = FilterMode.Point };
        using var view = new Viewer(() => AddBaked(poses));
        // Cube 0 is red on the left and cube 1 green on the right, so both the frame and the tint
        // of each instance arrived.
        Assert.Equal(new Color32(255, 0, 0), view[0.25, 0.5]);
        Assert.Equal(new Color32(0, 255, 0), view[0.75, 0.5]);

        // The pixels came from the viewer; the same scene is built again in a stage to count its
        // draw calls.
        using var stage = new Stage();
        AddBaked(poses);
        stage.Step();
        Assert.Equal(2, Assert.Single(stage.Draws).Call.Count);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Statically_combined_parts_and_skinned_meshes_keep_their_per_instance_properties(bool combined)
    {
        using var view = new Viewer(() =>
        {
            AddBaked(new Texture(2, 1, TextureFormat.RgbaHalf) { Filter = FilterMode.Point });
            var root = new GameObject("Root");
            var mesh = Cubes(default, 0);
            foreach (var renderer in GameObject.FindAll<MeshRenderer>())
            {
                // StaticParts.Combine works on what is below the root, so the parts are moved
                // there first.
                renderer.Transform.SetParent(root.Transform);
                if (combined) continue;
                // The bone stays at the origin, so the position still comes only from the shader
                // and its _Frame.
                var skin = Skin(mesh, Bone(Vector3.Zero));
                skin.SharedMaterial = renderer.SharedMaterial;
                skin.Overrides = renderer.Overrides;
                // Otherwise the plain cube would be drawn in the same place and hide a failure of
                // the skinned one.
                renderer.Enabled = false;
            }
            // Called after the loop, when both parts are below the root.
            if (combined) StaticParts.Combine(root);
        });
        Assert.Equal(new Color32(255, 0, 0), view[0.25, 0.5]);
        Assert.Equal(new Color32(0, 255, 0), view[0.75, 0.5]);
    }

    static void AddBaked(Texture poses)
    {
        // One texel per frame: frame 0 moves a cube to x = -2, frame 1 to x = 2. Apply follows the
        // writes so that the texture is drawn with them.
        TextureFormat.RgbaHalf.Write(new(-2, 0, 0), poses.GetPixels(), 0);
        TextureFormat.RgbaHalf.Write(new(2, 0, 0), poses.GetPixels(), 1);
        poses.Apply();
        var camera = new GameObject("Camera").Add<Camera>();
        camera.Orthographic = true;
        // In a 16:9 picture a half height of 2.25 gives a half width of 4, so x = -2 and x = 2
        // appear at 0.25 and 0.75 of the width.
        camera.OrthographicSize = 2.25f;
        camera.Transform.Position = new(0, 0, -10);
        var (mesh, material) = (Mesh.CreateCube(), new Material(Shader.Parse(Baked, "baked")));
        material.Set("_Poses", poses);
        for (int i = 0; i < 2; i++)
        {
            var figure = new GameObject("Figure");
            figure.Add<MeshFilter>().Mesh = mesh;
            var renderer = figure.Add<MeshRenderer>();
            renderer.SharedMaterial = material;
            renderer.Overrides = new PropertySet();
            renderer.Overrides.Set("_Frame", i);
            // The diagonal is (1 - i, i, 0, 1). Multiplied by a vector of ones it gives red for i
            // = 0 and green for i = 1.
            renderer.Overrides.Set("_Tint", new Matrix4x4(1 - i, 0, 0, 0, 0, i, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1));
        }
    }
}
