/*
 * Checks that a camera which clears nothing is still hidden by the depth and stencil of the one
 * before it, whether that one renders directly, multisampled, through effects or into buffers of
 * its own. BuildScene sets up three stripes that come out red, green and blue only if both were
 * carried over. The test looks at the window first and then renders the same cameras by hand into
 * a texture.
 */
using System.Numerics;
using EbonEngine;
using Pictures;

namespace Engine.Tests;

/// <summary>A camera that clears nothing sees the depth and stencil of the previous camera, wherever that one rendered.</summary>
public partial class LayeredCameraTests
{
    const int LaterLayer = 1;
    static readonly Color32 red = new(255, 0, 0), green = new(0, 255, 0), blue = new(0, 0, 255);

    public partial class PassThrough : ScriptBehaviour
    {
        protected override void OnImageEffect(RenderTexture source, RenderTexture? destination) => Drawing.Copy(source, destination);
    }

    [Theory]
    [InlineData("direct")]
    [InlineData("samples")]
    [InlineData("effects")]
    [InlineData("own buffers")]
    [InlineData("smaller own buffers")]
    public void Depth_and_stencil_reach_the_window_and_a_texture(string way)
    {
        Camera first = null!, later = null!;
        using var view = new Viewer(() =>
        {
            BuildScene();
            first = FirstCamera(way);
            later = LaterCamera(first);
        }, 96, 32);
        Assert.Equal([red, green, blue], [view[0.17, 0.5], view[0.5, 0.5], view[0.83, 0.5]]);

        // Rendered manually while disabled, into a texture with stale depth.
        var texture = new RenderTexture(96, 32, depthBits: 16);
        // Disabled, the cameras draw only on the explicit calls below, where first must precede
        // later, which builds on its depth and stencil.
        first.Enabled = later.Enabled = false;
        first.Target = later.Target = texture;
        Drawing.Target = texture;
        Drawing.Clear(ClearMode.Color, Color.Black);
        first.Render();
        later.Render();
        Assert.Equal([red, green, blue], [PixelOf(texture, 16), PixelOf(texture, 48), PixelOf(texture, 80)]);
        // Textures borrowed on the way must all have been returned.
        Assert.Equal(0, RenderTexture.BorrowedCount);
    }

    /// <summary>A green wall of the later camera, hidden on the left by depth and on the right by stencil.</summary>
    static void BuildScene()
    {
        // The view is 6 wide and 2 high. On the left, red at 1 hides green at 5. On the right,
        // blue at 9 is farther away than green but has put 1 in the stencil, where green demands
        // 0. In the middle nothing hides green.
        AddQuad(new(-2, 0, 1), 2, Paint(Color.Red, "reference 0 test always"));
        AddQuad(new(2, 0, 9), 2, Paint(Color.Blue, "reference 1 test always pass replace"));
        AddQuad(new(0, 0, 5), 6, Paint(new(0, 1, 0), "reference 0 test equal")).Layer = LaterLayer;
    }

    static Camera FirstCamera(string way)
    {
        var camera = new GameObject("First").Add<Camera>();
        camera.Orthographic = true;
        camera.OrthographicSize = 1;
        camera.LayerMask = 1;
        if (way == "samples") camera.Samples = 4;
        if (way is "direct" or "samples") return camera;
        camera.GameObject.Add<PassThrough>();
        camera.GameObject.Add<PassThrough>();
        if (way == "effects") return camera;
        // The smaller buffers are 48 by 16, so the result must also be scaled up.
        int divider = way == "own buffers" ? 1 : 2;
        camera.ColorBuffer = new(96 / divider, 32 / divider, TextureFormat.R11G11B10Float);
        camera.DepthBuffer = new(96 / divider, 32 / divider, TextureFormat.Depth, 24);
        return camera;
    }

    static Camera LaterCamera(Camera first)
    {
        var camera = new GameObject("Later").Add<Camera>();
        // Copied before the settings that have to differ: a higher depth to render after first, no
        // clearing, and layer 1 instead of layer 0.
        camera.CopyFrom(first);
        camera.Depth = 1;
        camera.Clear = ClearMode.Nothing;
        camera.LayerMask = 1 << LaterLayer;
        return camera;
    }

    static GameObject AddQuad(Vector3 position, float width, Material material)
    {
        var quad = new GameObject("Quad");
        quad.Transform.Position = position;
        quad.Transform.LocalScale = new(width, 2, 1);
        quad.Add<MeshFilter>().Mesh = Mesh.CreateQuad();
        quad.Add<MeshRenderer>().SharedMaterial = material;
        return quad;
    }

    /// <summary>
    /// Doubled braces insert the stencil line; single ones belong to the GLSL.
    /// </summary>
    static Material Paint(Color color, string stencil) => new(Shader.Parse($$"""
        shader "Stencilled"
        property _Color color 1 1 1 1
        stencil {{stencil}}
        vertex
            void main() { gl_Position = toClip(inPosition); }
        fragment
            void main() { outColor = _Color; }
        """, "stencilled.shader")) { Color = color };

    static Color32 PixelOf(RenderTexture texture, int x)
    {
        var pixel = new Texture(1, 1);
        pixel.ReadFrom(texture, x, texture.Height / 2);
        return TextureFormat.Rgba32.Read(pixel.GetPixels(), 0);
    }
}
