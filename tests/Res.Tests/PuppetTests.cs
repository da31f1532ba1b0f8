/*
 * Loads puppets through the script interface of `PuppetLoader`, from bundles whose dependencies
 * are listed in a manifest. The constructor binds the script state, packs a shader, a material,
 * two skeletons and the manifest, and opens the game. The script function `take` appends each
 * delivered puppet to the table `heard`, and the tests step the game until `Heard`, the length of
 * that table, reaches the expected number. `PuppetLoader` and `CommonConst` keep static state,
 * which `Dispose` puts back for the next test.
 */
using System.Reflection;
using Client.Core;
using Client.Res;
using Client.Script;
using Client.Toolbox;
using EbonEngine;

namespace Res.Tests;

public sealed class PuppetTests : IDisposable
{
    readonly PackedGame game = new();
    readonly LuaScriptMgr scripts = LuaScriptMgr.Instance;

    public PuppetTests()
    {
        // As in a new process: earlier tests have loaded a manifest.
        typeof(PuppetLoader).GetField("releasing", BindingFlags.Static | BindingFlags.NonPublic)!.SetValue(null, null);
        LuaBinder.register_over = false;
        LuaBinder.BindFirst(scripts.GetL());
        LuaBinder.Bind(scripts.GetL());
        LuaBinder.RegisterAll();
        scripts.DoString("heard = {} function take(puppet) heard[#heard + 1] = puppet end");

        var shader = Shader.Parse("shader \"Test/Puppet\"\nfragment\n    void main() { outColor = vec4(1.0); }", "test");
        game.PackAssets("puppet/shaders", shader);
        game.PackAssets("puppet/look", new Material(shader) { Name = "look" });
        var look = AssetBundle.Open(PackedGame.Bundle("puppet/look", new Material(shader) { Name = "look" }), "look");
        foreach (string name in (string[])["fox", "owl"])
        {
            var puppet = GameObject.NewTemplate(name);
            puppet.Add<MeshRenderer>().SharedMaterial = look.Load<Material>("look");
            game.PackAssets("puppet/" + name, puppet);
        }
        look.Close(keepLoaded: true);
        // The fox needs the look, which needs the shaders. The owl also names gone.ebon3d, which
        // is never packed; the test of missing bundles depends on that.
        var manifest = new BundleManifest(new Dictionary<string, string[]>
        {
            ["fox.ebon3d"] = ["look.ebon3d"], ["owl.ebon3d"] = ["look.ebon3d", "gone.ebon3d"],
            ["look.ebon3d"] = ["shaders.ebon3d"], ["shaders.ebon3d"] = [],
        });
        manifest.Name = "BundleManifest";
        game.Online.Pack(Util.GetAssetPath("puppet/puppet.xxx"), PackedGame.Bundle("puppet", manifest));
        game.Open();
    }

    public void Dispose()
    {
        CommonConst.PuppetResCacheTime = 60;
        PuppetLoader.Reset();
        game.Dispose();
    }

    int Heard => Convert.ToInt32(scripts.DoString("return #heard")![0]);

    [Fact]
    public void A_skeleton_loads_with_its_dependencies_and_stays_cached_while_in_use()
    {
        // Both requests precede the manifest, so they have to be kept until it has arrived.
        scripts.DoString("PuppetLoader.LoadPuppet('fox', take) PuppetLoader.LoadPuppet('fox', take)");
        scripts.DoString("PuppetLoader.LoadManifest()");
        game.StepUntil(() => Heard == 2);
        // Two requests give two separate objects, and the shader's name proves that the whole
        // chain from skeleton to material to shader was loaded.
        Assert.Equal([true, "Test/Puppet"], scripts.DoString(
            "return heard[1] ~= heard[2], heard[1]:Get('MeshRenderer').SharedMaterial.Shader.Name"));

        // The skeleton is cached by now, yet the answer comes with the next frame and not within
        // the call; until then no third clone may exist.
        scripts.DoString("PuppetLoader.LoadPuppet('fox', take)");
        Assert.Equal(2, Heard);
        Assert.Equal(2, LiveObjects.GameObjects().Count(static one => one.Name == "fox(Clone)"));   // or the third would be drawn unplaced
        game.Step();
        Assert.Equal(3, Heard);

        CommonConst.PuppetResCacheTime = 0.5f;
        game.Step(10);
        // This request restarts the cache time: the twenty frames around it release nothing, while
        // twenty frames without a request do.
        scripts.DoString("PuppetLoader.LoadPuppet('fox', take)");
        game.Step(10);
        Assert.DoesNotContain("Puppet Cache Time out, release fox", game.Client.LogLines);
        game.Step(10);
        Assert.Contains("Puppet Cache Time out, release fox", game.Client.LogLines);
        // Releasing the cached skeleton leaves the puppets made from it alive.
        Assert.Equal(true, scripts.DoString("return EbonEngine.Component.Exists(heard[1])")![0]);

        Assert.Equal(4, Heard);
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void After_an_update_scripts_get_the_new_skeleton(bool hasManifest)
    {
        if (!hasManifest)
        {
            // Without a manifest no dependencies are known, so this fox is packed without a
            // renderer and needs no other bundle.
            game.PackAssets("puppet/fox", GameObject.NewTemplate("fox"));
            game.Online.Remove(Util.GetAssetPath("puppet/puppet.xxx"));
            game.Open();
        }
        scripts.DoString("PuppetLoader.LoadManifest() PuppetLoader.LoadPuppet('fox', take)");
        game.StepUntil(() => Heard == 1);
        game.Step(20); // the update takes longer than the old bundle stays open
        game.PackAssets("puppet/fox", GameObject.NewTemplate("white fox"));
        // Without this call the next request could still be served from the fox that is already
        // loaded.
        PuppetLoader.OutdateFiles();
        scripts.DoString("PuppetLoader.LoadPuppet('fox', take)");
        game.StepUntil(() => Heard == 2);
        Assert.Equal(["fox(Clone)", "white fox(Clone)"], scripts.DoString("return heard[1].Name, heard[2].Name"));
    }

    [Fact]
    public void A_skeleton_with_missing_bundles_is_never_delivered()
    {
        PuppetLoader.LoadManifest();
        var callback = scripts.GetLuaFunction("take");
        PuppetLoader.LoadPuppet("owl", callback);
        // The variable is not reassigned, so the wait ends through the function object's own
        // comparison with null.
        game.Client.Stage.ErrorsOf(() => game.StepUntil(() => callback == null));
        Assert.Contains("[CSKeyPath] Puppet Bundle Error owl", game.Client.LogLines);
        Assert.Equal(0, Heard);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Requests_do_not_wait_for_a_manifest_that_is_missing_or_damaged(bool isMissing)
    {
        const string name = "hare";
        game.PackAssets("puppet/" + name, GameObject.NewTemplate(name));
        if (isMissing) game.Online.Remove(Util.GetAssetPath("puppet/puppet.xxx"));
        else game.Online.Pack(Util.GetAssetPath("puppet/puppet.xxx"), "no bundle");
        game.Open();
        game.Client.Stage.ErrorsOf(() =>
        {
            // The puppet is requested before the manifest, so the request must be answered even
            // though the manifest then fails to load.
            scripts.DoString($"PuppetLoader.LoadPuppet('{name}', take) PuppetLoader.LoadManifest()");
            game.StepUntil(() => Heard == 1);
        });
    }

    /// <summary>
    /// Only one pair is resolved per call: in a/b/../../c the segment b and the first parent
    /// segment cancel out, which leaves a/../c. In /../c nothing precedes the parent segment, so
    /// the path stays as it is.
    /// </summary>
    [Theory]
    [InlineData("/assetbundle/android/puppet/x/../y.ebon3d", "/assetbundle/android/puppet/y.ebon3d")]
    [InlineData("a/b/../../c", "a/../c")]
    [InlineData("/../c", "/../c")]
    [InlineData("a/b", "a/b")]
    public void The_first_parent_segment_of_a_path_is_resolved(string path, string shorter) => Assert.Equal(shorter, PuppetLoader.NormalizePath(path));
}
