/*
 * Runs two graphics probes, one for the stencil test and one for texture reads in a vertex shader,
 * against altered or missing shaders and a device that cannot read back. The probes keep their
 * results in static fields, so the constructor resets these before a test starts. RegisterChanged
 * then puts the altered shader in place, and it has to run before the probe does. The outcome is
 * read from the getters, from HardWareQuality and from the log.
 */
using Client.Core;
using Client.Render;
using Client.Res;
using EbonEngine;

namespace Render.Tests;

public sealed class ProbeTests
{
    const string Stencil = "J/Util/CheckSupportStencil", VertexTexture = "J/Util/CheckSupportVertTex2DLod";

    public ProbeTests()
    {
        CheckSupportStencil.initedSupportStencilTest = CheckSupportStencil.checkStencilTestComplete = false;
        CheckSupportVertTex2DLod.initedSupportVertTex2DLodTest = CheckSupportVertTex2DLod.checkVertTex2DLodTestComplete = false;
        HardWareQuality.canOpen = null;
        HardWareQuality.supportTextureRGBAHalf = CommonConst.OpenAnimationInstance = true;
    }

    /// <summary>Registers the probe's shader with one change, as a faulty driver would run it.</summary>
    static void RegisterChanged(string name, string text, string replacement)
    {
        string source = Shader.Find(name)!.Source;
        // Replace changes nothing when the text is absent, so without this check a reworded shader
        // would go in unaltered and the test would prove nothing.
        Assert.Contains(text, source);
        ShaderManager.Instance.AddShader(Shader.Parse(source.Replace(text, replacement), "changed.shader"));
    }

    [Theory]
    [InlineData("test equal", true)]
    [InlineData("test always", false)]
    public void The_stencil_probe_renders_once_and_leaves_nothing(string test, bool supported)
    {
        using var stage = new EffectStage(without: Stencil);
        // In the supported case the replacement equals the text, so the shader goes in as it was.
        RegisterChanged(Stencil, "test equal", test);
        int objects = GameObject.FindAll<Transform>().Count;
        var before = LiveObjects.All();   // earlier tests may have left some
        Assert.Equal(supported,
            stage.Lua("CheckSupportStencil.BeginCheckStencil() CheckSupportStencil.BeginCheckStencil() return CheckSupportStencil.GetSupportStencilTest()"));
        // The probe is begun twice above, and the single log line shows that it rendered once.
        Assert.Single(stage.Logged, static line => line.StartsWith("CalStencilValue"));
        Assert.Equal(objects, GameObject.FindAll<Transform>().Count);
        Assert.DoesNotContain(LiveObjects.All().Except(before), static left => left is Material { Shader.Name: Stencil } or RenderTexture { Width: 8 });
    }

    [Theory]
    [InlineData("textureLod(", true)]
    [InlineData("1.0 / 257.0 * textureLod(", true)]
    [InlineData("0.0 * textureLod(", false)]
    public void Instanced_animation_depends_on_what_the_vertex_shader_can_sample(string sample, bool supported)
    {
        using var stage = new EffectStage(without: VertexTexture);
        // A sample scaled down to 1/257 must still count as readable, while one scaled by 0 must
        // not.
        RegisterChanged(VertexTexture, "textureLod(", sample);
        Assert.Equal(supported, HardWareQuality.SupportAnimationInstance());
        Assert.Equal(!supported, stage.Logged.Exists(static line => line.Contains("This machine not support Vertex tex2DLod")));
    }

    [Theory]
    [InlineData("J/Util/", "Can't find shader J/Util/")]
    [InlineData(null, "to true for default. error = System.NotSupportedException")]
    public void Without_their_shaders_or_after_an_error_the_probes_return_their_defaults(string? missing, string message)
    {
        using var stage = new EffectStage(without: missing);
        // With the shaders missing, the probes end at the lookup. With null they get as far as
        // reading the result back, which throws. Both ways lead to the same defaults: true for the
        // stencil test, false for the vertex texture.
        stage.Device.CannotReadBack = true;
        CheckSupportStencil.BeginCheckStencil();
        CheckSupportVertTex2DLod.BeginCheckTex2DLod();
        Assert.Equal((true, false), (CheckSupportStencil.GetSupportStencilTest(), CheckSupportVertTex2DLod.GetSupportVertTex2DLodTest()));
        Assert.Equal(2, stage.Logged.Count(line => line.Contains(message)));
        Assert.Equal(2, stage.Logged.Count(static line => line.Contains("not finished yet")));
        Assert.Empty(GameObject.FindAll<DeviceProbe>(includeInactive: true));
    }
}
