/*
 * Sends each kind of asset through a bundle and back, and checks that its contents, references and
 * settings survive. Reopened packs named assets in memory and opens the result, so a test can
 * compare what it built with what was read. References are written while the bundle holding their
 * target is open, and the tests vary whether it is still open on reading. A bundle packed earlier
 * guards the stored format, and the damage test uses Inflated to expose the asset bytes to the
 * readers.
 */
using System.IO.Compression;
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public sealed class AssetKindTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    static AssetBundle Reopened(string name, params (string Name, EngineObject Asset)[] assets)
    {
        // Packing happens at once, so closing another bundle after this call no longer affects
        // what was written, only how it is resolved.
        var writer = new BundleWriter(name);
        foreach (var (assetName, asset) in assets) writer.Add(assetName, asset);
        return AssetBundle.Open(writer.ToArray(), name);
    }

    static Texture Checkers()
    {
        // With mipmaps, 4 x 2 shrinks to 2 x 1 and 1 x 1, which is why three levels are expected.
        // The sampler settings are set here so the tests can see them survive.
        var texture = new Texture(4, 2, TextureFormat.Rgb565, mipmaps: true) { Filter = FilterMode.Point, Wrap = WrapMode.Clamp, Anisotropy = 4 };
        // Rgb565 takes two bytes a pixel, so level 0 needs 4 x 2 x 2 = 16 bytes and level 1 needs
        // 2 x 1 x 2 = 4.
        texture.SetPixels([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16]);
        texture.SetPixels([1, 2, 3, 4], level: 1);
        return texture;
    }

    /// <summary>
    /// One source with two shader names. Parse returns the variant when it is given that name as
    /// its third argument.
    /// </summary>
    const string Tinted = """
        shader "Game/Tinted"
        variant "Game/Tinted Clipped" CLIPPED
        property _Tint color 1 0 0
        fragment
            void main() { outColor = _Tint; }
        """;

    [Fact]
    public void A_texture_keeps_its_pixels_mip_levels_and_sampler_settings()
    {
        var read = Reopened("a", ("t", Checkers())).Load<Texture>("t")!;
        Assert.Equal(("t", 4, 2, TextureFormat.Rgb565, 3), (read.Name, read.Width, read.Height, read.Format, read.LevelCount));
        Assert.Equal((FilterMode.Point, WrapMode.Clamp, 4), (read.Filter, read.Wrap, read.Anisotropy));
        Assert.Equal(16, read.GetPixels()[15]);
        Assert.Equal([1, 2, 3, 4], read.GetPixels(1).ToArray());
    }

    [Fact]
    public void A_texture_drops_its_CPU_pixels_after_the_upload_unless_they_were_read()
    {
        var bundle = Reopened("a", ("drawn", Checkers()), ("read", Checkers()));
        Texture drawn = bundle.Load<Texture>("drawn")!, read = bundle.Load<Texture>("read")!;
        // This read must come before the upload, since it is what makes the texture keep its
        // pixels on the CPU.
        read.GetPixels();
        foreach (var texture in new[] { drawn, read }) stage.Engine.Device.Upload(texture);
        Assert.Equal((false, true), (drawn.Readable, read.Readable));
        Assert.Throws<InvalidOperationException>(() => drawn.GetPixels().Length);
    }

    [Fact]
    public void A_mesh_keeps_every_stream_as_it_was_set()
    {
        var mesh = new Mesh();
        mesh.SetStream(VertexStream.Position, [new Vector3(1, 2, 3), new(4, 5, 6), new(7, 8, 9)]);
        // A normal of length 9 would come back changed if writing or reading normalized it.
        mesh.SetStream(VertexStream.Normal, [new Vector3(0, 9, 0), default, default]);
        mesh.SetStream(VertexStream.Tangent, [new Vector4(5, 6, 7, 8), default, default]);
        mesh.SetStream(VertexStream.Color, [new Color32(1, 2, 3, 4), default, default]);
        mesh.SetStream(VertexStream.Uv0, [new Vector2(1, 2), default, default]);
        // The UV streams have two, one and four components, so the component count of each stream
        // has to be stored too.
        mesh.SetStream(VertexStream.Uv1, [3f, 0, 0]);
        mesh.SetStream(VertexStream.Uv2, [new Vector4(1, 2, 3, 4), default, default]);
        mesh.SetStream(VertexStream.BoneWeights, [new Vector2(0.25f, 0.75f), default, default]);
        mesh.SetStream(VertexStream.BoneIndices, [new Vector2(0, 1), default, default]);
        mesh.SetTriangles([0, 1, 2]);
        // The reversed order tells the second submesh apart from the first.
        mesh.SetTriangles([2, 1, 0], subMesh: 1);
        // These bounds do not fit the vertices, whose box has the centre (4, 5, 6) and the size 6,
        // so bounds recalculated on loading would be noticed.
        mesh.Bounds = new Bounds(Vector3.One, Vector3.One * 50);
        mesh.BindPoses = [Matrix4x4.CreateScale(2)];

        var read = Reopened("a", ("m", mesh)).Load<Mesh>("m")!;
        Assert.Equal(mesh.Vertices, read.Vertices);
        Assert.Equal(new Vector3(0, 9, 0), read.GetStream<Vector3>(VertexStream.Normal)[0]);
        Assert.Equal(new Vector4(5, 6, 7, 8), read.GetStream<Vector4>(VertexStream.Tangent)[0]);
        Assert.Equal(new Color32(1, 2, 3, 4), read.GetStream<Color32>(VertexStream.Color)[0]);
        Assert.Equal((new Vector2(1, 2), 3f), (read.GetStream<Vector2>(VertexStream.Uv0)[0], read.GetStream<float>(VertexStream.Uv1)[0]));
        Assert.Equal(new Vector4(1, 2, 3, 4), read.GetStream<Vector4>(VertexStream.Uv2)[0]);
        // A stream that was not set reads as empty, not as an error.
        Assert.Equal(0, read.GetStream<Vector2>(VertexStream.Uv3).Length);
        Assert.Equal(new Vector2(0.25f, 0.75f), read.GetStream<Vector2>(VertexStream.BoneWeights)[0]);
        Assert.Equal(new Vector2(0, 1), read.GetStream<Vector2>(VertexStream.BoneIndices)[0]);
        Assert.Equal([2, 1, 0], read.GetTriangles(1).ToArray());
        Assert.Equal(mesh.Bounds, read.Bounds);
        Assert.Equal(mesh.BindPoses, read.BindPoses);
    }

    [Fact]
    public void A_material_finds_its_shader_and_textures_in_other_open_bundles()
    {
        var shaders = Reopened("shaders", ("Tinted.shader", Shader.Parse(Tinted, "Tinted.shader", "Game/Tinted Clipped")));
        var material = new Material(shaders.Load<Shader>("Tinted.shader")) { RenderQueue = 2500 };
        // The shader does not declare this keyword, nor _Turn, _Wall and _Own below, yet the
        // material must keep them all.
        material.Keywords.Add("LATE");
        material.Set("_Tint", new Color(0, 1, 0));
        material.Set("_Turn", Matrix4x4.CreateRotationX(1));
        var textures = Reopened("textures", ("bricks", Checkers()));
        material.Set("_Wall", textures.Load<Texture>("bricks"));
        var own = Checkers();
        material.Set("_Own", own);
        // Two assets share the name "green", so the type asked for has to pick between them. The
        // material comes first and is therefore also Main.
        var bundle = Reopened("paints", ("green", material), ("green", own));

        var read = bundle.Load<Material>("green")!;
        // The same instance is expected, so the reference leads to the asset already loaded from
        // the other bundle and makes no copy.
        Assert.Same(shaders.Load<Shader>("Tinted.shader"), read.Shader);
        Assert.Equal("Game/Tinted Clipped", read.Shader.Name);
        Assert.Same(textures.Load<Texture>("bricks"), read.GetTexture("_Wall"));
        Assert.Same(bundle.Load<Texture>("green"), read.GetTexture("_Own"));
        Assert.Equal((2500, new Color(0, 1, 0)), (read.RenderQueue, read.GetColor("_Tint")));
        Assert.Equal(Matrix4x4.CreateRotationX(1), read.GetMatrix("_Turn"));
        Assert.Contains("LATE", read.Keywords);
        Assert.Same(read, bundle.Main);
    }

    [Fact]
    public void A_reference_into_a_closed_bundle_is_logged_and_left_null()
    {
        var textures = Reopened("textures", ("t", Checkers()));
        var material = new Material(Shader.Find("Unlit")) { MainTexture = textures.Load<Texture>("t") };
        // The material must be packed before the next line closes the bundle, because a texture
        // can be referred to only through a bundle.
        var paints = Reopened("paints", ("m", material));
        // The texture object itself lives on, but a texture reference is looked up through open
        // bundles only, so it will read as null.
        textures.Close(keepLoaded: true);

        var told = new List<string>();
        Log.Received += (text, _, _) => told.Add(text);
        var read = paints.Load<Material>("m")!;
        stage.Step();
        Assert.Equal(("Unlit", null), (read.Shader.Name, read.MainTexture));
        Assert.Contains(told, text => text.Contains("textures") && text.Contains("not open"));
    }

    [Fact]
    public void A_material_finds_the_loaded_shader_of_a_closed_bundle_without_a_warning()
    {
        var shaders = Reopened("shaders", ("Own", Shader.Parse("shader Own\nvertex\n    void main() {}\nfragment\n    void main() {}", "own.shader", "Own")));
        var shader = shaders.Load<Shader>("Own")!;
        var paints = Reopened("paints", ("m", new Material(shader)));
        // Unlike the texture above, a shader that is still loaded is found again after its bundle
        // has closed.
        shaders.Close(keepLoaded: true);

        var told = new List<string>();
        Log.Received += (text, _, _) => told.Add(text);
        Assert.Same(shader, paints.Load<Material>("m")!.Shader);
        // A frame runs before the check, so a message delivered late would still be counted.
        stage.Step();
        Assert.Empty(told);
    }

    [Fact]
    public void An_asset_outside_every_bundle_cannot_be_referred_to()
    {
        var material = new Material(Shader.Find("Unlit")) { MainTexture = Checkers() };
        // Packing itself throws, because the texture is neither in an open bundle nor among the
        // assets being packed. The built-in shader needs no bundle.
        Assert.Throws<InvalidOperationException>(() => Reopened("paints", ("m", material)));
    }

    [Fact]
    public void A_bundle_that_was_packed_earlier_still_has_all_its_contents()
    {
        // These bytes are a stored file, not the output of the current writer, so a format change
        // that can no longer read older bundles fails here even if writer and reader still agree
        // with each other.
        var bundle = AssetBundle.Open(Path.Combine(AppContext.BaseDirectory, "assets", "earlier.ebon3d"));
        Assert.Equal(("earlier", 11), (bundle.Name, bundle.Entries.Count));
        var tiles = bundle.Load<Texture>("tiles")!;
        Assert.Equal((2, 1, TextureFormat.Rgb565, FilterMode.Point, WrapMode.Clamp), (tiles.Width, tiles.Height, tiles.Format, tiles.Filter, tiles.Wrap));
        Assert.Equal([1, 2, 3, 4], tiles.GetPixels().ToArray());
        var paint = bundle.Load<Material>("paint")!;
        Assert.Equal(("Game/Tinted", new Color(0, 1, 0), 2500), (paint.Shader.Name, paint.GetColor("_Tint"), paint.RenderQueue));
        Assert.Same(tiles, paint.MainTexture);
        Assert.Equal("文字", bundle.Load<TextAsset>("sign")!.Text);
        Assert.Equal(["b"], bundle.Load<BundleManifest>("list")!.GetDependencies("a"));
        var tone = bundle.Load<AudioClip>("tone")!;
        tone.Load();
        // The clip loads in the background, and its length is checked only once the state has left
        // Loading.
        Assert.True(SpinWait.SpinUntil(() => tone.LoadState != AudioLoadState.Loading, 60_000));
        Assert.Equal(0.5f, tone.Length);

        var lamp = bundle.Load<GameObject>("lamp")!.Clone();
        Assert.Equal((5, "street", new Vector3(1, 2, 3)), (lamp.Layer, lamp.Tag, lamp.Transform.Position));
        // The clone is a new object but shares the bundle's material and mesh, as the two identity
        // checks show.
        Assert.Same(paint, lamp.Get<MeshRenderer>()!.SharedMaterial);
        var mesh = lamp.Get<MeshFilter>()!.Mesh!;
        Assert.Same(bundle.Load<Mesh>("triangle"), mesh);
        Assert.Equal([new(1, 2, 3), new(4, 5, 6), new(7, 8, 9)], mesh.Vertices);
        Assert.Equal([0, 2, 1], mesh.Triangles);
        Assert.Equal(new Color32(1, 2, 3, 4), mesh.GetStream<Color32>(VertexStream.Color)[2]);
        var sparks = lamp.Transform.Find("bulb")!.Get<ParticleSystem>()!;
        Assert.Equal((EmitterShape.Sphere, new Spread(1, 2), 0.5f), (sparks.Shape, sparks.Speeds, sparks.SizeOverLife!.Evaluate(0.5f)));
        Assert.Equal([new Burst(0.5f, 3)], sparks.Bursts);

        lamp.Add<Animator>().Controller = bundle.Load<AnimatorController>("moves");
        // The controller moves the child "bulb", so the bundle's animation clip must still find
        // its target by name.
        stage.Step(8);
        Assert.Equal(2, lamp.Transform.Find("bulb")!.LocalPosition.X);
        Assert.True(Scenes.Load("room"));
        Assert.Equal("street", GameObject.Find("lamp")!.Tag);
    }

    [Fact]
    public void Damage_in_any_asset_kind_is_reported_as_invalid_data()
    {
        stage.ErrorsFail = false;   // an unknown component is logged, and the rest is read
        var texture = Checkers();
        var mesh = Mesh.CreateQuad();
        var material = new Material(Shader.Find("Unlit")) { MainTexture = texture };
        var template = GameObject.NewTemplate("Lamp");
        template.Add<MeshFilter>().Mesh = mesh;
        template.Add<MeshRenderer>().SharedMaterial = material;
        new GameObject("Bulb", template.Transform).Add<TextMesh>().Text = "light";
        var letters = new SdfFont(new(32, 1, 4, 64, 64), [new('a', 1, 2, 3, 4, 5, 6, 7, 1, 1)], [new('a', 'b', -1)], material);
        // The clip refers to its targets by text, a bone path and a component and field name,
        // which the damage below can turn into unknown names.
        var walk = new AnimationClip("walk", 1, PlayMode.Loop,
            [BoneTrack.Of("Bulb", BoneParts.Position, 2, static at => new(new(at, 0, 0), Quaternion.Identity))],
            [new() { Component = "GameObject", Field = "Active", Curve = new(new CurveKey(0, 1)) }]);
        var moves = new AnimatorController("moves", walk);
        var manifest = new BundleManifest(new Dictionary<string, string[]> { ["a"] = ["b"], ["b"] = [] });
        var writer = new BundleWriter("all");
        // FontTests has the damaged font: its file is too long for this.
        foreach (var asset in (EngineObject[])[template, texture, mesh, material, Shader.Parse(Tinted, "t.shader"), letters, walk, moves,
            new Scene("Room", template), new TextAsset("sign", "a"u8.ToArray()), new AudioClip("tone", WaveFile.Encode([1, 2], 8000))])
            writer.Add("x", asset);
        writer.Add("y", manifest);
        // Damage to compressed data would mostly stop at the checksum, so the asset readers would
        // hardly be tested.
        byte[] whole = Inflated(writer.ToArray());
        // Eleven assets named "x" and the manifest make 12. This also proves that the rewritten
        // bundle is readable; otherwise each damaged copy could fail for that reason alone and the
        // loop would show nothing.
        Assert.Equal(12, AssetBundle.Open(whole, "x").LoadAll().Length);

        // Each value flips a single bit, so the byte is certain to change: 0x41 becomes 0x40, 0x51
        // or 0xC1.
        foreach (byte change in (byte[])[1, 0x10, 0x80])
            for (int at = 0; at < whole.Length; at++)
            {
                byte[] damaged = [.. whole];
                damaged[at] ^= change;
                AssetBundle? bundle = null;
                try
                {
                    bundle = AssetBundle.Open(damaged, "x");
                    // Cloning the objects also runs the code that builds instances, where damaged
                    // contents may first matter. Any exception other than InvalidDataException
                    // fails the test.
                    foreach (var asset in bundle.LoadAll()) (asset as GameObject)?.Clone();
                }
                catch (InvalidDataException) { }
                finally { bundle?.Close(keepLoaded: false); }
            }
        // One more frame runs after all the rounds, so trouble left behind by the clones can still
        // come to light.
        stage.Step();
    }

    /// <summary>The same bundle without compression, whose checksum would reveal the damage before the asset is read.</summary>
    static byte[] Inflated(byte[] bundle)
    {
        // The table's length stands at byte 8 and the table begins at byte 12, so a table of 100
        // bytes puts the first asset at 112.
        int start = 12 + BitConverter.ToInt32(bundle, 8);
        var contents = new BoundedReader(bundle.AsMemory(12..start), "x");
        var (copy, assets) = (new BoundedWriter(), new MemoryStream());
        // Each value read is written back by the matching call, so the table keeps its order and
        // only the stored sizes change.
        copy.Text(contents.Text());
        int links = contents.Count();
        copy.Count(links);
        // Each link consists of three texts, any of which may be null.
        for (int i = 0; i < links * 3; i++) copy.Text(contents.OptionalText());
        copy.Count(contents.Count());
        while (contents.Left > 0)
        {
            copy.Text(contents.Text());
            copy.Text(contents.Text());
            // Stored is the size in the file and length the size after unpacking; an asset is
            // compressed only if stored is the smaller one.
            int stored = contents.Int(), length = contents.Int();
            // Length is written for both sizes, which marks the asset as uncompressed.
            copy.Int(length);
            copy.Int(length);
            var asset = new MemoryStream(bundle, start, stored);
            (stored < length ? new ZLibStream(asset, CompressionMode.Decompress) : (Stream)asset).CopyTo(assets);
            // The assets lie one after another in table order: from 112, a stored size of 40 leads
            // to 152.
            start += stored;
        }
        byte[] table = copy.ToArray();
        // The first eight bytes stay as they were, but the table's length is written anew because
        // changed sizes can change it.
        return [.. bundle[..8], .. BitConverter.GetBytes(table.Length), .. table, .. assets.ToArray()];
    }
}
