/*
 * Checks that a scene switch, a terrain change and an asset unload each drop the factory of a
 * removed model and an idle effect template that were cached until then, while a model in use
 * keeps its factory.
 */
using Client.Actor;
using Client.Fx;

namespace Actor.Tests;

public class SceneCacheTests
{
    [Theory]
    [InlineData("SceneLoadHelper.Instance:SwitchScene('next', { 1 }, nil)", 0)]
    [InlineData("TerrainHelper.Instance:ChangeScene('next', 'next', true, nil)", 1)]
    [InlineData("Util.DoUnloadUnusedAssets()", 1)]
    public void Leaving_a_scene_releases_idle_models_and_effects_early(string leave, int soundClears) => ModelGame.Play(game =>
    {
        game.ErrorsFail = false;   // there is no scene "next"
        game.Arrive("stays", "hero");
        game.Step(20, delta: 1);   // it is older than an idle one may get
        game.Run("gone = create('slime', says 'slime', 2)");
        game.StepUntilHeard();
        game.Run("attach(stays, 2, says 'spark')");
        game.StepUntilHeard();
        game.Run("models:RemoveModelData(gone:GetId())");
        // The slime's factory stays cached at about 52 seconds; the 10 added by the change make
        // 62, past the limit.
        game.Step(52, delta: 1);   // a factory lasts 60 seconds, and a change ages it by 10
        // Read again after the change, so this must be the live collection and not a snapshot.
        var factories = TemplateFactoryManager.GetInstance().GetAllTemplateFactory();
        Assert.Equal(2, factories.Count);
        Assert.NotNull(FxManager.Instance.Templates.Find("spark"));

        game.Run(leave);
        Assert.DoesNotContain("slime", Assert.Single(factories).Key);
        Assert.Null(FxManager.Instance.Templates.Find("spark"));
        Assert.Equal(soundClears, game.Logged("SoundManager to ClearSoundCache"));
    });
}
