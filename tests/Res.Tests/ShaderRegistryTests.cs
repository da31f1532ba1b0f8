/*
 * Exercises the shader registry against a packed game with real bundles: loading, retrying,
 * restarting, reloading and the rule for duplicate names. PackShaders writes the bundles and
 * dependency lists and has to run before Load, which starts an asynchronous load whose callbacks
 * append to heard. That load advances only as the game is stepped, so the loading tests wait with
 * StepUntil on heard, on the log or on the loader queue. The managers are singletons, so Dispose
 * destroys them to keep one test's shaders out of the next.
 */
using Client.Core;
using Client.Fx;
using Client.Res;
using EbonEngine;

namespace Res.Tests;

public sealed class ShaderRegistryTests : IDisposable
{
    const string Table = "shader/shaderEX", Plain = "J/Scene/SpriteOrder2", Late = "J/Late", Last = "J/Last", Text = "Unlit/Transparent Colored";

    readonly PackedGame game = new();
    readonly List<string> heard = [];
    ShaderManager Shaders => ShaderManager.Instance;

    public void Dispose()
    {
        ShaderManager.DestroyInstance();
        AllShaderLoadManagerEx.DestroyInstance();
        game.Dispose();
    }

    /// <summary>
    /// The doubled braces come out as single ones in the shader text, because the string is
    /// interpolated.
    /// </summary>
    static Shader Make(string name) => Shader.Parse($"shader \"{name}\"\nfragment\n    void main() {{ outColor = vec4(1.0); }}", name);

    /// <summary>A game with the shader bundle, and an effect "lamp" whose shader lies in a bundle of its own.</summary>
    void PackShaders()
    {
        string[] names = [Plain, Text, "J/Scene/SpriteAlphaOrder5", "J/Scene/SpriteAlphaOrder6", "J/Model/Scene/ToonTransparent", Late, Last];
        // The same array serves as names and as paths, so entry i of both refers to the same
        // shader.
        var table = new ShaderEXConfig { Name = "ShaderEXConfig", shaderNames = names, shaderPaths = names };
        game.PackAssets(Table, [table, .. names.Select(Make)]);
        game.PackAssets("shader/glow", Make("J/Glow"));
        // The lamp's material has to refer to the shader inside the opened glow bundle. That
        // bundle is then closed without keeping its objects, so the tests start with the shader
        // not loaded.
        var glow = Open("shader/glow");
        game.PackAssets("effect/lamp", new Material((Shader)glow.Main!) { Name = "lamp" });
        glow.Close(keepLoaded: false);
        // Each entry is a file name, a space and JSON. Cutting at the first space gives, for
        // example, "/misc/android/effect.json" and the object after it.
        foreach (string list in (string[])["""effect.json {"m_ResourcesInfo": {"Shader": ["glow"]}}""", """model_shader.json {"shader": ["glow"]}"""])
            game.Online.Pack("/misc/android/" + list[..list.IndexOf(' ')], list[list.IndexOf(' ')..]);
        game.Open();
        FxManager.Instance.ReadEffectDependencyConfig();
        AllShaderLoadManagerEx.getEffectShaders = static () => FxManager.Instance.GetShaderDependencyConfig();
    }

    AssetBundle Open(string name) => AssetBundle.Open(game.Client.Package + PackedGame.PathOf(name));

    /// <summary>
    /// Opens only the effect bundle, so the name "J/Glow" shows that the manager itself has loaded
    /// the shader bundle it depends on.
    /// </summary>
    string LampShader => ((Material)Open("effect/lamp").Main!).Shader.Name;

    void Load(bool isClear = true) => Shaders.LoadShaderBundle(() => heard.Add("load"), () => heard.Add("update"), isClear);

    [Fact]
    public void Every_shader_is_available_once_the_bundle_loads_and_stays_after_it_closes()
    {
        PackShaders();
        Load();
        // Load returns before the bundle has arrived, so even a shader it contains is not found
        // yet.
        Assert.Null(Shaders.FindShader(Plain));
        game.StepUntil(() => heard.Count > 0);
        Assert.Equal(["update"], heard);
        Assert.True(Shaders.CheckAllShaderLoadComplete());
        Assert.Equal(3, CommonConst.MaxConcurrentWWWCnt);
        // The order matters: FindShaderWithoutDefault does not see Late yet, while FindShader
        // still obtains it at this point.
        Assert.Null(Shaders.FindShaderWithoutDefault(Late));
        Assert.Equal(Late, Shaders.FindShader(Late)!.Name);
        Assert.Same(Shaders.FindShader("J/Model/Scene/ToonTransparent"), Shaders.GetTransparentVersion(Shaders.FindShader(Late)));
        Assert.Null(Shaders.GetTransparentVersion(null));

        // Once this line is logged the bundle object is gone, so the lookups below can only be
        // answered from shaders the manager holds.
        game.StepUntil(() => game.Client.LogLines.Any(static line => line.StartsWith("Load All ShaderEx complete")));
        Assert.DoesNotContain(LiveObjects.All(), static one => one is AssetBundle { Name: Table });
        Assert.All((string[])[Plain, Late, Last], name => Assert.True(Shaders.FindShaderWithoutDefault(name) != null, name));
        Assert.Null(Shaders.FindShader("J/Nothing"));
        game.StepUntil(() => game.Client.LogLines.Any(static line => line.Contains("HandleDependencyShaderComplete")));
        Assert.Equal("J/Glow", LampShader);
    }

    [Fact]
    public void A_failed_shader_bundle_is_retried_until_it_loads()
    {
        PackShaders();
        string file = game.Client.Package + PackedGame.PathOf(Table);
        File.Move(file, file + ".away");
        Load();
        // Two log lines, not one, show that a retry which fails is itself followed by another.
        // Only then is the file put back.
        game.StepUntil(() => game.Client.LogLines.Count(static line => line.Contains("asked for again")) == 2);
        File.Move(file + ".away", file);
        game.StepUntil(() => heard.Count > 0);
        Assert.NotNull(Shaders.FindShader(Late));
    }

    [Fact]
    public void A_missing_effect_shader_bundle_does_not_block_the_others()
    {
        PackShaders();
        // Replaces the list that named glow with one naming a bundle that does not exist;
        // effect.json still names glow. The game is opened again to pick up the change.
        game.Online.Pack("/misc/android/model_shader.json", """{"shader": ["missing"]}""");
        game.Open();
        Load();
        // An empty loader queue shows that the missing bundle does not stay pending.
        game.StepUntil(() => heard.Count > 0 && game.Batches.Loaders.Count == 0);
        Assert.Equal("J/Glow", LampShader);
    }

    [Fact]
    public void A_restarted_load_completes_once_and_keeps_the_current_shaders_until_then()
    {
        PackShaders();
        Load();
        game.StepUntil(() => heard.Count > 0);
        var present = Shaders.FindShader(Plain);
        for (int i = 0; i < 4; i++)
        {
            Load(isClear: false);
            // Steps 0, 1, 0 and 1 frames, so a restart comes both directly after the previous one
            // and after a frame of progress.
            game.Step(i % 2);
        }
        Assert.Same(present, Shaders.FindShader(Plain));
        game.StepUntil(() => heard.Count > 1);
        // The extra frames give superseded loads time to report. The count must stay at 2, one for
        // the first load and one for the four restarts together.
        game.Step(50);
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void Shaders_reload_while_the_previous_bundle_is_still_referenced()
    {
        PackShaders();
        // Holds the bundle open through the game's own loader while the manager loads it twice.
        game.Load(null, false, Table);
        for (int i = 1; i <= 2; i++)
        {
            Load();
            game.StepUntil(() => heard.Count == i);
            Assert.NotNull(Shaders.FindShader(Late));
        }
    }

    [Fact]
    public void The_first_shader_of_a_name_wins_except_for_UI_text_and_sprite_shaders()
    {
        string[] replaceable = ["Unlit/Text", "Unlit/BMFont", Text];
        Shader[] plain = [Make(Plain), Make(Plain)], first = [.. replaceable.Select(Make)], second = [.. replaceable.Select(Make)];
        foreach (var shader in (Shader[])[.. plain, .. first, .. second]) Shaders.AddShader(shader);
        Assert.Same(plain[0], Shaders.FindShaderWithoutDefault(Plain));
        Assert.All(second, shader => Assert.Same(shader, Shaders.FindShaderWithoutDefault(shader.Name)));
        Assert.Null(Shaders.FindShaderWithoutDefault(Plain.ToLowerInvariant()));
        // Eight shaders are added and four repeat a name, but only the second Plain is refused and
        // logged; the other three replace their predecessors silently.
        Assert.Single(game.Client.LogLines, static line => line.StartsWith("Shader have been contained"));
        Shaders.SetSingleShaderLOD(Plain, 100);
        Assert.Equal(100, plain[0].MaxDetail);
    }
}
