/*
 * Plays effects packed from short text sources inside a running client. Each test writes its
 * sources into a PlayedGame, packs them, and gives Play a static job that steps the run and
 * reports values. Play returns those reports as strings, which the test compares in order. The
 * scripts leave their results in Lua globals, and the jobs poll these through LuaScriptMgr until a
 * callback has filled them.
 */
using Client.Script;
using Client.Start;
using EbonEngine;
using TestServer;

namespace Host.Tests;

/// <summary>Effects in the running client, from the packer's sources to the screen.</summary>
public sealed class EffectTests
{
    [Fact]
    public void A_script_plays_an_effect_with_a_shader_of_its_own_and_clearing_the_caches_leaves_nothing()
    {
        using var game = new PlayedGame();
        game.Remove("");
        game.Write("own.shader", "shader \"Own\"\nproperty _MainTex texture white\nfragment\n    void main() { outColor = vec4(1.0); }");
        game.Write("bundles/shader/own.bundle", "shaders own.shader");
        game.Write("bundles/effect/hit.effect", """
            webp glow
              size 200 200
            material ember shader/own:Own
              texture _MainTex glow
            object hit
              ParticleSystem
                materials ember
            """);
        // The destroy callback copies `seen` into `ended`, so `ended` stays nil unless the success
        // callback ran first. One value thus proves that the effect was built with its shader and
        // texture and then ended by itself.
        game.Write("scripts/main.lua", """
            function start()
              local fx, info = CSceneFxManager.GetInstance():CreateSceneFx(), SceneFx.mSceneBuildInfo
              info:Reset()
              info.fxName, info.fxType = 'hit', 0
              info.sucCallBack = function()
                local material = fx:GetGameobject():Get('ParticleSystem').SharedMaterial
                seen = material.Shader.Name .. ' ' .. material.MainTexture.Width
              end
              info.destroyCallBack = function() ended = seen end
              fx:Create(info)
            end
            function update() end
            """);
        game.Pack();
        // The 200 is the width of the `glow` texture above. Two particle systems still exist after
        // the effect has ended, and none once the caches are cleared.
        Assert.Equal(["Own 200", "2", "0"], game.Play(Watch));
    }

    static void Watch(GameRun run)
    {
        static object? Ended() => LuaScriptMgr.Instance.DoString("return ended")?[0];
        // The flag is tested first, so Lua is not asked before the main script is loaded.
        run.StepUntil(static () => yClientProxy.mLoadMainLua && Ended() is not null, "the effect ends");
        run.Report(Ended());
        run.Report(GameObject.FindAll<ParticleSystem>(includeInactive: true).Count);
        yClientProxy.ImmediateClearCache();
        // The second count is taken one step after the clearing, not directly behind it.
        run.Stage.Step();
        run.Report(GameObject.FindAll<ParticleSystem>(includeInactive: true).Count);
    }

    [Fact]
    public void Effects_are_read_again_only_when_a_reconnect_has_brought_an_update()
    {
        using var game = new PlayedGame();
        game.Remove("");
        game.Write("package.txt", "version 1");
        game.Write("bundles/effect/old.effect", EffectWithTextureOf(10));
        game.Write("scripts/reload.lua", "require 'main'");
        // `starts or 0` keeps the count when this script runs again in the same Lua state. A
        // reconnect counts as a start too, because ReConnectSuccess is the same function. `play`
        // sets `width` to nil first, so a wait cannot end on the previous effect's width.
        game.Write("scripts/main.lua", """
            starts = starts or 0
            function start() starts = starts + 1 end
            ReConnectSuccess = start
            function update() end
            function play(name)
              if fx then fx:Destroy() end
              width, fx = nil, CSceneFxManager.GetInstance():CreateSceneFx()
              local info = SceneFx.mSceneBuildInfo
              info:Reset()
              info.fxName, info.fxType = name, 2
              info.sucCallBack = function() width = fx:GetGameobject():Get('ParticleSystem').SharedMaterial.MainTexture.Width end
              fx:Create(info)
            end
            """);
        game.Release();
        game.Write("package.txt", "version 2\nsince released.json");
        game.Write("bundles/effect/old.effect", EffectWithTextureOf(20));
        // `ember` is defined only in old.effect, so this effect must find its material through the
        // other bundle, hence "hit of 20".
        game.Write("bundles/effect/hit.effect", "object hit\n  ParticleSystem\n    materials ember");
        game.Pack();
        Assert.Equal(["1 reads", "old of 10", "2 reads", "2 reads", "old of 20", "hit of 20"], game.Play(ReconnectTwice));

        static string EffectWithTextureOf(int pixels) => $"""
            webp glow
              size {pixels} {pixels}
            material ember J/Particles/Additive
              texture _MainTex glow
            object old
              ParticleSystem
                materials ember
            """;
    }

    static void ReconnectTwice(GameRun run)
    {
        static object? Lua(string script) => LuaScriptMgr.Instance.DoString(script)?.FirstOrDefault();
        string package = Application.Folders.Package, update = Path.Combine(package, "../output/update");
        using var server = new WebServer(update);
        server.Answer("/config", WebReply.Configuration("""{"status": 0}""", $"MobileTable = {{ remote_version = 1, res_root = '{server.Url}' }}"));
        PlayedGame.AskForUpdates(server.Url, package);
        int reads = 0;
        // Counting begins before the first start is awaited, so that start's own reading is
        // included.
        Log.Received += (text, _, _) => reads += text == "FxManager ReadEffectDependencyConfig" ? 1 : 0;

        AwaitStart(1);
        Play("old");
        // The offer comes after the first start, so the first restart brings the update and the
        // second finds nothing newer: reads go 1, 2, 2.
        UpdateOffer.Make(server, update);
        for (int start = 2; start <= 3; start++)
        {
            Lua("PlatformSDK.Instance:ReStartResourceUpdate()");
            AwaitStart(start);
        }
        Play("old");
        Play("hit");

        void Play(string effect)
        {
            Lua($"play('{effect}')");
            run.StepUntil(static () => Lua("return width") is not null, "the effect plays");
            run.Report($"{effect} of {Lua("return width")}");
        }

        void AwaitStart(int number)
        {
            run.StepUntil(() => yClientProxy.mLoadMainLua && Lua($"return starts == {number}") is true, $"start {number} comes");
            run.Report($"{reads} reads");
        }
    }
}
