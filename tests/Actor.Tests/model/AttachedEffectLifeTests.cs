using Client.Fx;
using Client.Start;
using EbonEngine;

namespace Actor.Tests;

/// <summary>Effects on real models while the model is destroyed or the scene changes, at every stage from the request on.</summary>
public sealed class AttachedEffectLifeTests
{
    [Theory]
    [InlineData("m:Destroy()")]
    [InlineData("EbonEngine.GameObject.DestroyNow(m:GetInstanceObj())")]
    [InlineData("SceneLoadHelper.Instance:SwitchScene('nowhere', { 1 }, nil)")]
    public void Nothing_leaks_when_the_model_or_the_scene_is_destroyed_in_any_frame(string cut) => ModelGame.Play(game =>
    {
        var effects = FxManager.Instance;
        game.Run("watched = setmetatable({}, { __mode = 'k' }) function watch(f) watched[f] = true return f end");
        bool cutAfterLoad = false;
        for (int frame = 0; frame < 12 || !cutAfterLoad; frame++)
        {
            game.Arrive("m", "hero");
            game.Run("for type = 0, 2 do attach(m, type, watch(says(type))) end");
            game.Step(frame);
            cutAfterLoad = game.Eval<int>("#heard") == 3;
            game.Run(cut);
            game.Step(30);
            game.StepUntil(() => !effects.Loads.IsAwaited("spark"));
            game.Run("pcall(function() m:Destroy() end)");
            yClientProxy.ImmediateClearCache();
            game.Step();
            game.StepUntil(static () => !LiveObjects.All().Exists(static bundle => bundle is AssetBundle && bundle.Name.Contains("effect/")));

            Assert.Distinct(game.Heard);
            Assert.Equal((0, 0), (effects.GetTotalEffectCount(), effects.GetTotalActiveParticleSystemCount()));
            Assert.Empty(GameObject.FindAll<EffectBody>(includeInactive: true));
            game.Run("jit.flush()"); // compiled code may hold a function that it has called
            Assert.False(game.Eval<bool>("collectgarbage() and next(watched) ~= nil"));
        }
        GC.Collect();
        Assert.DoesNotContain(LiveObjects.All(), static asset => asset is Texture { Name: "glow" });
    });
}
