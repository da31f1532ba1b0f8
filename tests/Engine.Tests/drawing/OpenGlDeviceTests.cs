/*
 * Renders with the OpenGL device and compares the pixels read back with exact or rounded values.
 * One window and engine serve all tests of the class, so scene objects are destroyed by the test
 * that made them. Most tests go through Seen, which builds a shader around a GLSL expression,
 * draws a mesh into a target of one pixel and returns that pixel. Draw and PixelOf do the last two
 * steps and are also used directly where a test brings its own material or target.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using EbonEngine;

namespace Engine.Tests;

/// <summary>Rendering on the real device, checked by reading pixels back.</summary>
public class OpenGlDeviceTests : IClassFixture<OpenGlDeviceTests.SmallWindow>
{
    /// <summary>
    /// xUnit creates this once for the class and disposes of it after the last test. No test asks
    /// for it; they reach the engine made here through Engine.Current.
    /// </summary>
    public sealed class SmallWindow : IDisposable
    {
        /// <summary>
        /// The full name is needed because Engine alone means the namespace here.
        /// </summary>
        readonly EbonEngine.Engine engine;

        public SmallWindow()
        {
            var window = new SdlWindow("Device test", 64, 64);
            // The clock always returns 0, so no time passes between steps.
            engine = new(window, new OpenGlDevice(window.GetGraphicsFunction), () => 0);
        }

        public void Dispose() => engine.Dispose();
    }

    [Fact]
    public void A_GLSL_error_is_logged_with_file_and_line()
    {
        var errors = new List<string>();
        Log.Received += Listen;
        // The faulty line is the thirteenth of this text. The include above it must not shift the
        // number that is reported.
        var shader = Shader.Parse("""
            shader "Broken"
            property _Size float 1

            both
                #include "light.glsl"
                varying vec2 uv;
            vertex
                void main() { gl_Position = toClip(inPosition); uv = inUv0.xy; }

            fragment
                void main()
                {
                    outColor = vec4(_Size, wrong, 1.0, 1.0);
                }
            """, "broken.shader");
        EbonEngine.Engine.Current.Step();
        // Log.Received outlives the test, so the listener is removed before a check can fail.
        Log.Received -= Listen;

        Assert.False(shader.Supported);
        Assert.Contains(errors, text => text.Contains("broken.shader(13)") && text.Contains("wrong"));

        void Listen(string text, string trace, LogKind kind) => errors.Add(text);
    }

    [Fact]
    public void Vertex_streams_reach_the_shader_unchanged()
    {
        var mesh = Triangle();
        mesh.SetStream(VertexStream.Normal, Three(new Vector3(10, -3, 0.25f)));
        mesh.SetStream(VertexStream.Tangent, Three(new Vector4(1, 2, 3, 4)));
        mesh.SetStream(VertexStream.Color, Three(new Color32(255, 0, 51, 102)));
        mesh.SetStream(VertexStream.Uv1, Three(new Vector4(5, 6, 7, 8)));
        mesh.SetStream(VertexStream.Uv2, Three(new Vector2(9, 10)));
        mesh.SetStream(VertexStream.Uv3, Three(new Vector3(13, 14, 15)));

        // Colours arrive as fractions: times 5, the bytes 255, 0, 51 and 102 give 5, 0, 1 and 2.
        // Streams with fewer than four components are filled up with 0 and, in the last place, 1.
        // A mesh without colours reads as white.
        Assert.Equal(new(10, -3, 0.25f, 1), Seen(mesh, "vec4(inNormal, 1.0)"));
        Assert.Equal(new(1, 2, 3, 4), Seen(mesh, "inTangent"));
        Assert.Equal(new(5, 0, 1, 2), Seen(mesh, "inColor * 5.0"));
        Assert.Equal(new(5, 6, 7, 8), Seen(mesh, "inUv1"));
        Assert.Equal(new(9, 10, 0, 1), Seen(mesh, "inUv2"));
        Assert.Equal(new(13, 14, 15, 1), Seen(mesh, "inUv3"));
        Assert.Equal(new(1, 1, 1, 1), Seen(Triangle(), "inColor"));

        // A replaced stream must reach the device although the mesh was drawn before. Once the
        // streams are dropped the mesh still draws, but reading Vertices throws.
        mesh.SetStream(VertexStream.Uv2, Three(new Vector2(11, 12)));
        Assert.Equal(new(11, 12, 0, 1), Seen(mesh, "inUv2"));
        mesh.Apply(dropStreams: true);
        Assert.Equal(new(11, 12, 0, 1), Seen(mesh, "inUv2"));
        Assert.Throws<InvalidOperationException>(() => mesh.Vertices);
    }

    [Fact]
    public void Streams_update_separately_and_partially_and_may_be_longer_than_the_drawn_range()
    {
        var mesh = new Mesh { Name = "Quads" };
        // The second quad covers the target.
        var corners = new Vector3[] { default, default, default, default, new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0) };
        mesh.SetStream(VertexStream.Position, corners);
        mesh.SetStream(VertexStream.Uv0, new Vector2[20]);
        // One quad uses only the four corners at the origin, which cover nothing, so the target
        // stays zero. The second quad adds vertices 4 to 7.
        mesh.SetQuads(1);
        Assert.Equal(Vector4.Zero, Seen(mesh, "vec4(1.0)"));
        mesh.SetQuads(2);
        Assert.Equal([0, 1, 2, 2, 3, 0, 4, 5, 6, 6, 7, 4], mesh.Triangles);
        Assert.Equal(Vector4.One, Seen(mesh, "vec4(1.0)"));

        // The new values go to vertices 4 to 7, those of the visible quad; moving these four
        // positions to the origin makes it vanish.
        mesh.ChangeStream(VertexStream.Uv0, 4, [.. Enumerable.Repeat(new Vector2(7, 8), 4)]);
        Assert.Equal(new(7, 8, 0, 1), Seen(mesh, "inUv0"));
        mesh.FillStream<Vector2>(VertexStream.Uv0, 8)[4..].Fill(new(5, 6));
        Assert.Equal(new(5, 6, 0, 1), Seen(mesh, "inUv0"));
        mesh.ChangeStream(VertexStream.Position, 4, new Vector3[4]);
        Assert.Equal(Vector4.Zero, Seen(mesh, "vec4(1.0)"));

        mesh.SetStream(VertexStream.Position, corners);
        mesh.SetTriangles([4, 5, 6, 6, 7, 4]);
        Assert.Equal(Vector4.One, Seen(mesh, "vec4(1.0)"));
        mesh.Clear();
        Assert.Equal(Vector4.Zero, Seen(mesh, "vec4(1.0)"));
        Assert.Throws<ArgumentException>(() => mesh.ChangeStream(VertexStream.Position, 0, new Vector3[1]));
    }

    /// <summary>
    /// A byte of 102 is read as 102 / 255 = 0.4. Colours that a format lacks read as 0 and a
    /// missing alpha as 1, whereas Alpha8 gives 1 for its colours.
    /// </summary>
    [Theory]
    [InlineData(TextureFormat.Rgba32, new byte[] { 255, 102, 0, 51 }, 1, 0.4, 0, 0.2)]
    [InlineData(TextureFormat.Argb32, new byte[] { 51, 255, 102, 0 }, 1, 0.4, 0, 0.2)]
    [InlineData(TextureFormat.Rgb24, new byte[] { 255, 102, 0 }, 1, 0.4, 0, 1)]
    [InlineData(TextureFormat.Rgb565, new byte[] { 0, 0xF8 }, 1, 0, 0, 1)]
    [InlineData(TextureFormat.Alpha8, new byte[] { 102 }, 1, 1, 1, 0.4)]
    [InlineData(TextureFormat.RgbaHalf, new byte[] { 0, 0x48, 0, 0xC0, 0, 0, 0, 0x3C }, 8, -2, 0, 1)]
    [InlineData(TextureFormat.DefaultHdr, new byte[] { 0, 0x48, 0, 0xC0, 0, 0, 0, 0x3C }, 8, -2, 0, 1)]
    [InlineData(TextureFormat.RgbaFloat, new byte[] { 0, 0, 0, 0x41, 0, 0, 0, 0xC0, 0, 0, 0, 0, 0, 0, 0x80, 0x3F }, 8, -2, 0, 1)]
    [InlineData(TextureFormat.R11G11B10Float, new byte[] { 0xC0, 3, 0x1C, 0x80 }, 1, 0.5, 2, 1)]
    [InlineData(TextureFormat.RHalf, new byte[] { 0, 0x48 }, 8, 0, 0, 1)]
    public void Every_colour_format_is_read_as_the_colours_it_holds(TextureFormat format, byte[] pixel, double r, double g, double b, double a)
    {
        var texture = new Texture(1, 1, format);
        texture.SetPixels(pixel);
        var seen = Seen(texture);
        Assert.Equal((r, g, b, a), (Math.Round(seen.X, 2), Math.Round(seen.Y, 2), Math.Round(seen.Z, 2), Math.Round(seen.W, 2)));
    }

    [Fact]
    public void The_first_row_is_the_bottom_one_and_a_rectangle_can_be_updated()
    {
        var texture = new Texture(2, 2) { Filter = FilterMode.Point };
        // Two red pixels, then two green ones: red is seen at y 0.2 and green at 0.8, so rows run
        // upwards.
        texture.SetPixels([255, 0, 0, 255, 255, 0, 0, 255, 0, 255, 0, 255, 0, 255, 0, 255]);
        Assert.Equal((new Vector4(1, 0, 0, 1), new Vector4(0, 1, 0, 1)), (Seen(texture, 0.2f, 0.2f), Seen(texture, 0.2f, 0.8f)));
        // Column 1 over both rows, blue below and white above; the left column must stay as it
        // was.
        texture.SetPixels(1, 0, 1, 2, [0, 0, 255, 255, 255, 255, 255, 255]);
        Assert.Equal((new Vector4(1, 0, 0, 1), new Vector4(0, 1, 0, 1)), (Seen(texture, 0.2f, 0.2f), Seen(texture, 0.2f, 0.8f)));
        Assert.Equal((new Vector4(0, 0, 1, 1), Vector4.One), (Seen(texture, 0.8f, 0.2f), Seen(texture, 0.8f, 0.8f)));
    }

    [Fact]
    public void Supplied_mip_levels_are_kept_after_the_pixels_are_dropped()
    {
        var texture = new Texture(4, 4, TextureFormat.Rgb24, mipmaps: true) { Filter = FilterMode.Point };
        // The levels are 4, 2 and 1 pixels wide, with 3 bytes a pixel, and are filled with 0, 51
        // and 102. Level 0 is black, so levels computed from it would read 0 instead of 0.2 and
        // 0.4.
        for (int level = 0; level < texture.LevelCount; level++)
        {
            byte[] pixels = new byte[texture.WidthOf(level) * texture.HeightOf(level) * 3];
            pixels.AsSpan().Fill((byte)(level * 51));
            texture.SetPixels(pixels, level);
        }
        texture.Apply(dropPixels: true);
        Assert.False(texture.Readable);
        for (int level = 0; level < 3; level++)
            Assert.Equal(level * 0.2f, Seen(Triangle(), $"vec4(0.0)", $"textureLod(_MainTex, vec2(0.5), {level}.0)", texture).X, 0.01f);
    }

    [Fact]
    public void Keywords_select_the_shader_variant_and_properties_its_blend_state()
    {
        var shader = Shader.Parse("""
            shader "Forms"
            property _Source float 1
            property _Target float 0
            keyword GRAY
            blend [_Source] [_Target]
            depth always
            vertex
                void main() { gl_Position = vec4(inPosition, 1.0); }
            fragment
                void main()
                {
                    outColor = vec4(0.5, 0.0, 0.0, 1.0);
                #ifdef GRAY
                    outColor = vec4(0.25);
                #endif
                }
            """, "forms.shader");
        var (material, target) = (new Material(shader), new RenderTexture(1, 1, TextureFormat.RgbaHalf));
        Assert.Equal(new(0.5f, 0, 0, 1), Draw(Triangle(), material, target));
        material.Keywords.Add("GRAY");
        Assert.Equal(new(0.25f), Draw(Triangle(), material, target));
        // The target isn't cleared between draws. Until now the output replaced what was there;
        // with both factors at 1 it is added, 0.25 + 0.25 = 0.5.
        material.Set("_Target", (float)BlendFactor.One);
        Assert.Equal(new(0.5f), Draw(Triangle(), material, target));
    }

    [Fact]
    public void Each_instance_is_skinned_by_its_own_bones()
    {
        var bones = new Texture(1024, 1, TextureFormat.RgbaFloat) { Filter = FilterMode.Point };
        Matrix4x4[] matrices = [Matrix4x4.CreateTranslation(8, 0, 0), Matrix4x4.CreateTranslation(0, 4, 0), Matrix4x4.CreateTranslation(0, 0, 2)];
        // Each matrix fills four pixels of four floats, so three of them take the first 12 pixels.
        System.Runtime.InteropServices.MemoryMarshal.AsBytes(matrices.AsSpan()).CopyTo(bones.GetPixels());
        Shader.Globals.Set("_Bones", bones);
        var mesh = Triangle();
        mesh.SetStream(VertexStream.BoneIndices, Three(new Vector2(0, 1)));
        mesh.SetStream(VertexStream.BoneWeights, Three(new Vector2(0.25f, 0.75f)));

        // Bones 0 and 1 move the origin by a quarter of (8, 0, 0) plus three quarters of (0, 4,
        // 0), which is (2, 3, 0). From bone 1 on, a quarter of (0, 4, 0) and three quarters of (0,
        // 0, 2) make (0, 1, 1.5).
        Assert.Equal(new(2, 3, 0, 1), Placed(firstBone: 0));
        Assert.Equal(new(0, 1, 1.5f, 1), Placed(firstBone: 1));

        // The second of two instances at one place, of which the first has other bones.
        Vector4 Placed(int firstBone)
        {
            var (material, target) = (SeenMaterial("vec4(toWorld(vec3(0.0)), 1.0)"), new RenderTexture(1, 1, TextureFormat.RgbaHalf));
            var device = EbonEngine.Engine.Current.Device;
            device.SetTarget(DrawTarget.Whole(target));
            var call = new DrawCall(mesh, 0, material, material.Shader, 0, null, 0, 2, false) { BonesPerVertex = 2 };
            // Both instances cover the pixel and the second is drawn last, so using the bones of
            // the first for both would give a wrong position.
            device.Draw([call], [Matrix4x4.Identity, Matrix4x4.Identity], [new(default, 1 - firstBone), new(default, firstBone)]);
            return PixelOf(target);
        }
    }

    [Fact]
    public void Many_instances_of_a_small_mesh_have_the_right_positions_and_current_colours()
    {
        const int Count = 20;
        var target = new RenderTexture(Count * 2, 1);
        var camera = new GameObject("Camera").Add<Camera>();
        camera.Enabled = false;
        camera.Target = target;
        // The view is 1 unit high and 40 wide, so a unit is a pixel. Near is -1 because the quads
        // lie in the plane of the camera.
        camera.Orthographic = true;
        camera.OrthographicSize = 0.5f;
        camera.Near = -1;
        var (root, mesh, paint) = (new GameObject("Quads"), Mesh.CreateQuad(), new Material(Shader.Find("Sprite")));
        mesh.SetStream(VertexStream.Color, [.. Enumerable.Repeat(Color.Red, 4)]);
        // Every second pixel has a quad.
        for (int i = 0; i < Count; i++)
        {
            var quad = new GameObject("Quad", root.Transform);
            // Quad 0 is centred at -19.5 and fills pixel 0; quad 1 at -17.5 fills pixel 2.
            quad.Transform.Position = new(i * 2 - Count + 0.5f, 0, 0);
            quad.Add<MeshFilter>().Mesh = mesh;
            quad.Add<MeshRenderer>().SharedMaterial = paint;
        }
        Assert.Equal(Enumerable.Repeat("R.", Count), Seen());
        mesh.SetStream(VertexStream.Color, [.. Enumerable.Repeat(Color.Blue, 4)]);
        root.Transform.Position = new(1, 0, 0);
        Assert.Equal(Enumerable.Repeat(".B", Count), Seen());
        // The engine is shared with the other tests, so objects left here would take part in their
        // steps.
        EngineObject.DestroyNow(root);
        EngineObject.DestroyNow(camera.GameObject);

        IEnumerable<string> Seen()
        {
            camera.Render();
            var picture = new Texture(Count * 2, 1);
            picture.ReadFrom(target);
            byte[] pixels = picture.GetPixels().ToArray();
            return Enumerable.Range(0, Count * 2).Select(i => pixels[i * 4] > 0 ? 'R' : pixels[i * 4 + 2] > 0 ? 'B' : '.')
                .Chunk(2).Select(pair => new string(pair));
        }
    }

    [Fact]
    public void A_camera_may_render_colour_and_depth_into_separate_textures()
    {
        var (colors, depths) = (new RenderTexture(8, 8, TextureFormat.R11G11B10Float), new RenderTexture(8, 8, TextureFormat.Depth));
        var camera = new GameObject("Camera").Add<Camera>();
        camera.Enabled = false;
        camera.ColorBuffer = colors;
        camera.DepthBuffer = depths;
        camera.Near = 0;
        camera.Far = 10;
        camera.Orthographic = true;
        // The nearer one is drawn first and must hide the other.
        foreach (var (distance, color) in new[] { (2.5f, Color.Red), (5f, Color.Blue) })
        {
            var wall = new GameObject("Wall");
            wall.Transform.Position = new(0, 0, distance);
            wall.Transform.LocalScale = new(50, 50, 1);
            wall.Add<MeshFilter>().Mesh = Mesh.CreateQuad();
            wall.Add<MeshRenderer>().SharedMaterial = new(Shader.Find("Unlit")) { Color = color };
        }
        camera.Render();
        Assert.Equal(new(1, 0, 0, 1), PixelOf(colors));
        var copy = new RenderTexture(8, 8, TextureFormat.RHalf);
        Drawing.Copy(depths, copy);
        // Orthographic depth is linear: 2.5 in the range from 0 to 10 gives 0.25, the depth of the
        // nearer wall.
        Assert.Equal(0.25f, PixelOf(copy).X, 0.001f);
        foreach (var wall in GameObject.FindAll<MeshRenderer>()) EngineObject.DestroyNow(wall.GameObject);
        EngineObject.DestroyNow(camera.GameObject);
    }

    [Fact]
    public void A_shader_with_more_textures_than_a_device_may_have_is_refused()
    {
        // The shader samples all 17, so the compiler can't drop any. The refusal shows in
        // Supported; Parse doesn't throw.
        var names = Enumerable.Range(0, 17).Select(i => $"_T{i}").ToList();
        var shader = Shader.Parse($"""
            shader "Many"
            {string.Join("\n", names.Select(name => $"property {name} texture"))}
            vertex
                void main() {'{'} gl_Position = vec4(inPosition, 1.0); {'}'}
            fragment
                void main() {'{'} outColor = {string.Join(" + ", names.Select(name => $"texture({name}, vec2(0.0))"))}; {'}'}
            """, "many.shader");
        Assert.False(shader.Supported);
    }

    [Fact]
    public void Loading_a_shader_between_two_draws_does_not_affect_the_second()
    {
        var (material, target) = (new Material(Shader.Find("Unlit")) { Color = Color.Red }, new RenderTexture(1, 1, TextureFormat.RgbaHalf));
        // The triangle is given in clip space, so view and projection have to leave it unchanged.
        Shader.Globals.Set("_ViewProjection", Matrix4x4.Identity);
        Assert.Equal(new(1, 0, 0, 1), Draw(Triangle(), material, target));
        // Loading may change the state of the device; the second draw must still use Unlit, with
        // the new colour.
        Shader.Parse("""
            shader "Other"
            vertex
                void main() { gl_Position = vec4(inPosition, 1.0); }
            fragment
                void main() { outColor = vec4(0.5); }
            """, "other.shader");
        material.Color = Color.Blue;
        Assert.Equal(new(0, 0, 1, 1), Draw(Triangle(), material, target));
    }

    [Fact]
    public void A_blit_through_a_material_fills_the_target_upright()
    {
        var source = new Texture(1, 2) { Filter = FilterMode.Point, Wrap = WrapMode.Clamp };
        // Bottom red, top blue. Times the material's (0.4, 0, 1), the bottom becomes 255 * 0.4 =
        // 102 red and the top stays blue, so a flipped blit would swap the first and last pixels.
        source.SetPixels([255, 0, 0, 255, 0, 0, 255, 255]);
        var (target, copy) = (new RenderTexture(8, 8, samples: 4), new Texture(8, 8, TextureFormat.Rgb24));
        Drawing.Copy(source, target, new Material(Shader.Find("Unlit")) { Color = new(0.4f, 0, 1) });
        copy.ReadFrom(target);
        Assert.Equal([102, 0, 0], copy.GetPixels()[..3].ToArray());
        Assert.Equal([0, 0, 255], copy.GetPixels()[^3..].ToArray());
    }

    [Fact]
    public void A_mesh_with_out_of_range_indices_is_not_drawn()
    {
        var mesh = Triangle();
        // Index 3 has no vertex yet, and the whole mesh is skipped, even its valid first triangle.
        // Five positions make the same indices valid, and the triangle 0, 1, 3 covers the target.
        mesh.SetTriangles([0, 1, 2, 0, 1, 3]);
        Assert.Equal(Vector4.Zero, Seen(mesh, "vec4(1.0)"));
        mesh.SetStream(VertexStream.Position, [new(-1, -1, 0), new(-1, 3, 0), Vector3.Zero, new(3, -1, 0), new Vector3(99)]);
        Assert.Equal(Vector4.One, Seen(mesh, "vec4(1.0)"));
    }

    [Fact]
    public void Drawn_assets_can_be_garbage_collected_once_unused()
    {
        var camera = new GameObject("Camera").Add<Camera>();
        camera.Transform.Position = new(0, 0, -3);
        var drawn = DrawScene();
        // A further frame runs after the scene is gone, so nothing kept from the previous frame
        // should still hold the assets.
        EbonEngine.Engine.Current.Step();
        EngineObject.DestroyNow(camera.GameObject);
        GC.Collect();
        Assert.DoesNotContain(drawn, static asset => asset.IsAlive);

        // Kept out of the caller, whose stack could otherwise hold references to the meshes and
        // textures and keep them alive.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static List<WeakReference> DrawScene()
        {
            var (scene, assets) = (new GameObject("Scene"), new List<WeakReference>());
            for (int i = 0; i < 10; i++)
            {
                var body = new GameObject("Body", scene.Transform);
                var (mesh, texture) = (Mesh.CreateQuad(), new Texture(4, 4));
                body.Add<MeshFilter>().Mesh = mesh;
                body.Add<MeshRenderer>().SharedMaterial = new(Shader.Find("Unlit")) { MainTexture = texture };
                assets.AddRange([new(mesh), new(texture)]);
            }
            EbonEngine.Engine.Current.Step();
            // Without this check the test could pass although nothing had been drawn.
            Assert.All(scene.GetAllInChildren<MeshRenderer>(), static renderer => Assert.True(renderer.Visible));
            EngineObject.DestroyNow(scene);
            return assets;
        }
    }

    [Theory]
    [InlineData(TextureFormat.Rgba32)]
    [InlineData(TextureFormat.RgbaHalf)]
    [InlineData(TextureFormat.DefaultHdr)]
    [InlineData(TextureFormat.R11G11B10Float)]
    public void The_device_supports_the_render_target_format(TextureFormat format) =>
        Assert.True(EbonEngine.Engine.Current.Device.Supports(format, asTarget: true));

    /// <summary>Covers the whole target.</summary>
    static Mesh Triangle()
    {
        // The corners reach beyond the clip square from -1 to 1, so this one triangle contains all
        // of it.
        var mesh = new Mesh { Name = "Triangle" };
        mesh.SetStream(VertexStream.Position, [new(-1, -1, 0), new(-1, 3, 0), new Vector3(3, -1, 0)]);
        mesh.SetTriangles([0, 1, 2]);
        return mesh;
    }

    /// <summary>
    /// With the same value at all corners, interpolation can't change what the fragment stage gets.
    /// </summary>
    static T[] Three<T>(T value) => [value, value, value];

    /// <summary>
    /// Invariant formatting gives GLSL a decimal point in any culture. Coordinates are rounded to
    /// one decimal.
    /// </summary>
    static Vector4 Seen(Texture texture, float x = 0.5f, float y = 0.5f) =>
        Seen(Triangle(), "vec4(0.0)", FormattableString.Invariant($"texture(_MainTex, vec2({x:0.0}, {y:0.0}))"), texture);

    /// <summary>The value of a vertex-stage expression, as output by the fragment stage.</summary>
    static Vector4 Seen(Mesh mesh, string vertex, string fragment = "value", Texture? texture = null) =>
        Draw(mesh, SeenMaterial(vertex, fragment, texture), new RenderTexture(1, 1, TextureFormat.RgbaHalf));

    /// <summary>
    /// The vertex expression is passed on in value, which the fragment stage outputs unless it is
    /// given an expression of its own.
    /// </summary>
    static Material SeenMaterial(string vertex, string fragment = "value", Texture? texture = null) =>
        new(Shader.Parse($$"""
            shader "Seen"
            property _MainTex texture
            both
                varying vec4 value;
            vertex
                void main() { gl_Position = vec4(inPosition, 1.0); value = {{vertex}}; }
            fragment
                void main() { outColor = {{fragment}}; }
            """, "seen.shader")) { MainTexture = texture ?? Texture.White };

    /// <summary>
    /// Nothing is cleared, so a target used again keeps its earlier contents for blending.
    /// </summary>
    static Vector4 Draw(Mesh mesh, Material material, RenderTexture target)
    {
        EbonEngine.Engine.Current.Device.SetTarget(DrawTarget.Whole(target));
        Drawing.DrawMesh(mesh, Matrix4x4.Identity, material);
        return PixelOf(target);
    }

    /// <summary>
    /// Reads a single pixel, whatever the size of the target. Half floats keep values above 1 and
    /// below 0, which bytes would not.
    /// </summary>
    static Vector4 PixelOf(RenderTexture target)
    {
        var pixel = new Texture(1, 1, TextureFormat.RgbaHalf);
        pixel.ReadFrom(target);
        var halves = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, Half>(pixel.GetPixels());
        return new((float)halves[0], (float)halves[1], (float)halves[2], (float)halves[3]);
    }
}
