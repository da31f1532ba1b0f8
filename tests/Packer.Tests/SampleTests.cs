/*
 * Runs the whole path from packing to drawing: the sample's sources are packed into a temporary
 * folder, then the finished bundles are opened with a real OpenGL device. Each shader is checked
 * as it loads, and errors logged along the way are gathered in a list that must still be empty
 * after one drawn frame.
 */
using Client.Core;
using EbonEngine;
using Fixtures;

namespace Packer.Tests;

/// <summary>Packs the sample game and compiles its shaders on the GPU.</summary>
public sealed class SampleTests : IDisposable
{
    static readonly string sources = TestFolders.InRepository("sample");
    /// <summary>
    /// xUnit creates an instance for each test, so each run packs into a fresh folder, and Dispose
    /// removes it with its contents.
    /// </summary>
    readonly string output = Directory.CreateTempSubdirectory("sample").FullName;

    public void Dispose() => Directory.Delete(output, recursive: true);

    [Fact]
    public void The_sample_packs_without_errors_and_its_shaders_compile()
    {
        Package.Build(sources, output);

        var window = new SdlWindow("Shaders", 64, 64);
        using var engine = new Engine(window, new OpenGlDevice(window.GetGraphicsFunction), () => 0);
        ClientShaders.Offer();
        var refused = new List<string>();
        // Subscribed before the first bundle is opened, so that errors from loading count as well
        // as errors from drawing.
        Log.Received += (text, _, kind) => { if (kind == LogKind.Error) refused.Add(text); };
        var bundle = AssetBundle.Open(Path.Combine(output, "package/assetbundle/android/shader/shaderEX.ebon3d"));
        var table = bundle.Load<Client.Res.ShaderEXConfig>("ShaderEXConfig")!;
        // The two arrays are parallel, and Zip below would silently drop the surplus of the longer
        // one.
        Assert.Equal(table.shaderNames.Length, table.shaderPaths.Length);
        Assert.Contains("J/ScreenEffect/ScreenCircleEffect", table.shaderNames);
        foreach (var (name, path) in table.shaderNames.Zip(table.shaderPaths))
        {
            var shader = bundle.Load<Shader>(path)!;
            Assert.Equal(name, shader.Name);
            Assert.True(shader.Supported, name);
        }
        foreach (string file in Directory.GetFiles(Path.Combine(output, "package/assetbundle/android/map/scene")))
            foreach (var shader in AssetBundle.Open(file).LoadAll().OfType<Shader>())
            {
                Assert.True(shader.Supported, shader.Name);
                // Each map shader gets its own quad, so the single Step below can draw with all of
                // them.
                var quad = new GameObject().Add<MeshRenderer>();
                quad.GameObject.Add<MeshFilter>().Mesh = Mesh.CreateQuad();
                quad.SharedMaterial = new(shader);
                quad.LightMapIndex = 0;
            }
        // The variants for light maps are compiled when they are first drawn.
        RenderSettings.LightMaps = [Texture.White];
        new GameObject().Add<Camera>().Transform.Position = new(0, 0, -2);
        engine.Step();
        Assert.Empty(refused);
    }
}
