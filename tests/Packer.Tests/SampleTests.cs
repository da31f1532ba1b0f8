using Client.Core;
using EbonEngine;

namespace Packer.Tests;

/// <summary>Packs the sample game and compiles its shaders on the GPU.</summary>
public sealed class SampleTests : IDisposable
{
    static readonly string sources = Path.Combine(Root(), "sample");
    readonly string output = Directory.CreateTempSubdirectory("sample").FullName;

    static string Root()
    {
        string folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "EbonClient.slnx"))) folder = Path.GetDirectoryName(folder)!;
        return folder;
    }

    public void Dispose() => Directory.Delete(output, recursive: true);

    [Fact]
    public void It_is_packed_without_a_mistake_and_its_shaders_run()
    {
        new Package(new Workshop(sources, output, "test")).Make(_ => { });

        var window = new SdlWindow("Shaders", 64, 64);
        using var engine = new Engine(window, new OpenGlDevice(window.GetGraphicsFunction), () => 0);
        ClientShaders.Offer();
        var refused = new List<string>();
        Log.Received += (text, _, kind) => { if (kind == LogKind.Error) refused.Add(text); };
        var bundle = AssetBundle.Open(Path.Combine(output, "package/assetbundle/android/shader/shaderEX.ebon3d"));
        var table = bundle.Load<Client.Res.ShaderEXConfig>("ShaderEXConfig")!;
        Assert.Equal(table.shaderNames.Length, table.shaderPaths.Length);
        foreach (var (name, path) in table.shaderNames.Zip(table.shaderPaths))
        {
            var shader = bundle.Load<Shader>(path)!;
            Assert.Equal(name, shader.Name);
            Assert.True(shader.Supported, name);
        }
        var place = AssetBundle.Open(Path.Combine(output, "package/assetbundle/android/map/scene/ferry_prefab.ebon3d"));
        Assert.All(place.LoadAll().OfType<Shader>(), static shader => Assert.True(shader.Supported, shader.Name));
        engine.Step();
        Assert.Empty(refused);
    }
}
