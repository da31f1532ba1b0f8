using Client.Script;
using Client.Start;
using EbonEngine;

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
        Assert.Equal(["Own 200", "2", "0"], game.Play(Watch));
    }

    static void Watch(GameRun run)
    {
        static object? Ended() => LuaScriptMgr.Instance.DoString("return ended")?[0];
        run.StepUntil(static () => yClientProxy.mLoadMainLua && Ended() is not null, "the effect ends");
        run.Report(Ended());
        run.Report(GameObject.FindAll<ParticleSystem>(includeInactive: true).Count);
        yClientProxy.ImmediateClearCache();
        run.Stage.Step();
        run.Report(GameObject.FindAll<ParticleSystem>(includeInactive: true).Count);
    }
}
