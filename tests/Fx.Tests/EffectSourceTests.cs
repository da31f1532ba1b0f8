/*
 * Packs small sources written in the tests and checks the result as text. The first test compares
 * the lists that the packer derives from references between bundles, the second the errors for
 * sources it must refuse. Sources are pairs of a path and its text, and an effect source turns
 * into several bundles with names built from its entries.
 */
using System.Text;
using Packer;

namespace Fx.Tests;

/// <summary>What the packer makes of effect sources.</summary>
public sealed class EffectSourceTests
{
    const string Dot = "webp dot\n  size 2 2\n";

    /// <summary>
    /// Gives two files, the bundle and the shader source it names. The _Flow property lets a
    /// material use a texture besides its main one.
    /// </summary>
    static (string, string)[] ShaderBundle(string name) =>
        [($"bundles/shader/{name}.bundle", $"shaders {name}.shader"),
            ($"{name}.shader", $"shader \"Own\"\nproperty _MainTex texture white\nproperty _Flow texture white\nfragment\n    void main() {{ }}")];

    [Fact]
    public void The_lists_name_what_the_bundles_refer_to()
    {
        // Heat is used by an effect material and skin by a model, so each belongs in a different
        // list, and unused in neither. The material haze gets the name of its webp appended, and
        // the object in the other source must still find it. Textures are listed as jpg and webps
        // as png, and an object without references keeps an empty entry.
        var package = FxGame.Pack([
            .. ShaderBundle("heat"), .. ShaderBundle("skin"), .. ShaderBundle("unused"),
            ("bundles/hero.bundle", "material body shader/skin:Own"),
            ("bundles/effect/shared.effect", Dot + "texture flow\n  size 2 2\nmaterial haze shader/heat:Own\n  texture _MainTex dot\n  texture _Flow flow"),
            ("bundles/effect/ui/hit.effect", "mesh ball\n  ball 1\nobject hit\n  MeshFilter\n    mesh ball\n  MeshRenderer\n    materials haze\nobject empty"),
        ]);
        Assert.Equal(
            """{"m_ResourcesInfo":{"Shader":["heat"],"haze__dot_mat":["Texture/flow_jpg","Texture/dot_png"],"""
            + "\"ui/empty_prefab\":[],\"ui/hit_prefab\":[\"haze__dot_mat\"]}}",
            Encoding.UTF8.GetString(package["/misc/android/effect.json"]));
        Assert.Equal("""{"shader":["skin"]}""", Encoding.UTF8.GetString(package["/misc/android/model_shader.json"]));
    }

    [Theory]
    [InlineData("a.effect", "sound beep", "a.effect:1: an effect source has no 'sound'")]
    [InlineData("a.effect", "webp a__b", "a.effect:1: the name of a webp")]
    [InlineData("a.effect", "object ../a", "a.effect:1: '../a' names a file")]
    [InlineData("a.effect", Dot + "texture dot", "a.effect:3: 'dot' is taken by")]
    [InlineData("a.effect", Dot + "material m Additive\n  texture _Other dot", "a.effect:4: a webp can only be _MainTex or _MaskTex")]
    [InlineData("a.effect", Dot + "material m Additive\n  texture _MaskTex dot", "a.effect:3: a webp can only be the mask")]
    [InlineData("a.effect", "object a\n  LineRenderer\n    materials m", "a.effect:3: there is no material called 'm'")]
    [InlineData("EtcEffect/a.effect", Dot + "material m Additive\n  texture _MainTex dot\nobject a\n  LineRenderer\n    materials m",
        "a.effect:7: nothing is decoded")]
    [InlineData("a.effect", "object a\n  LineRenderer\n    materials hero:body", "it refers to the bundle 'hero'")]
    [InlineData("m__dot_mat.bundle", "material m__dot Additive", "'effect/Texture/dot_png', which does not exist")]
    public void What_the_client_could_not_load_is_refused(string file, string source, string error) => Assert.Contains(error,
        Assert.Throws<SourceError>(() => FxGame.Pack(("bundles/effect/" + file, source), ("bundles/hero.bundle", "material body Lit"))).Message);
}
