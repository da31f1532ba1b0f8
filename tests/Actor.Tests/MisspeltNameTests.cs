/*
 * Runs one faulty Lua script per data row in a client process of its own and searches the log for
 * the text that identifies the mistake. A row passes only if that text is absent after the setup
 * and counted once after the script.
 */
namespace Actor.Tests;

/// <summary>A name that does not exist leaves a line in the log which names it, and where it helps, the script line or the right names.</summary>
public class MisspeltNameTests
{
    [Theory]
    [InlineData("hero:SetAnimation('wlk', LOOP, 0, 0) hero:SetAnimation('wlk', ONCE, 0, 0)", "in function 'SetAnimation'\n\t[string \"LuaState.DoString\"]:1: in main chunk")]
    [InlineData("hero:PlayAnimation('wlk')", "cannot play the animation wlk. It has: ")]
    [InlineData("director:SetCinemaActor('Cutscene/Hero', 'Actors/Heroo')", "The story crossing(Clone) has no object Actors/Heroo")]
    [InlineData("director:SetCinemaActor('Cutscene/Heroo', 'Actors/Hero')", "The story crossing(Clone) has no object Cutscene/Heroo")]
    [InlineData("soundManager.GetInstance():PlaySound('bel', false, -1, -1, 1)", "in function 'PlaySound'\n\t[string \"LuaState.DoString\"]:1: in main chunk")]
    [InlineData("SyncResLoader.LoadGameObjectFromBundle('lump.ebon3d')", "in function 'LoadGameObjectFromBundle'\n\t[string \"LuaState.DoString\"]:1: in main chunk")]
    public void It_is_reported_once(string script, string expected) => ModelGame.Play(game =>
    {
        game.Arrive("hero", "hero");
        game.Run("require 'stories' hero:GetAnimateLength('run') hero:GetAnimateLength('attack') loadCrossing()");
        game.StepUntil("story");
        Assert.Equal(0, game.Logged(expected));
        // The script may log an error, and Run would then fail the job before the count is
        // checked.
        game.ErrorsFail = false;
        game.Run(script);
        // The first row makes the same mistake twice, so a count of 1 also proves that the repeat
        // adds nothing.
        Assert.Equal(1, game.Logged(expected));
    });
}
