/*
 * Walks a figure through the town against a magenta camera background, so that ground without a
 * tile shows as pure magenta in a screenshot. Pixels in the walker's red, counted at four places,
 * tell how much of it is visible.
 */
using Actor.Tests;
using EbonEngine;

namespace World.Tests;

/// <summary>The town that "./play --picture town" opens.</summary>
public class TownTests
{
    [Fact]
    public void A_walk_shows_no_missing_tile_and_a_stall_occludes_the_walker_only_behind_it() => ModelGame.Play(static game =>
    {
        game.Camera.Background = new(1, 0, 1);
        game.StepUntil(static () => GameObject.Find("minimapground") != null);
        EngineObject.DestroyNow(GameObject.Find("minimapground"));   // it would fill the holes
        game.Step();
        game.Settle();

        // The first count is the yardstick for the others: if it is 200, (37, 30) must show 190 to
        // 210 and (37, 27) at most 100.
        int whole = WalkerPixelsAt(44, 35);
        Assert.InRange(whole, 150, 500);
        Assert.InRange(WalkerPixelsAt(37, 30), whole * 0.95, whole * 1.05);
        Assert.InRange(WalkerPixelsAt(37, 27), 0, whole * 0.5);
        Assert.InRange(WalkerPixelsAt(86, 30), whole * 0.2, whole * 1.05);

        int WalkerPixelsAt(int x, int y)
        {
            game.Run($"town.walk_to({x}, {y})");
            // The walk ends in the middle of a cell, so x = 44 is reached at 44.5. A place that is
            // not two numbers ends the loop too.
            for (int frames = 0; game.Run("return town.place()") is [double atX, double atY]
                && Math.Abs(atX - x - 0.5) + Math.Abs(atY - y - 0.5) > 0.001; frames++)
            {
                Assert.True(frames < 600, $"the walker stays at {atX}, {atY}");
                if (!SceneGame.Maps.Tiles.IsIdle) Thread.Sleep(60);   // gives the loader and decoder threads time, even on a busy machine
                Assert.DoesNotContain(game.Screenshot(), static pixel => pixel is { R: 255, G: 0, B: 255 });
            }
            return game.Screenshot().Count(static pixel => pixel is { R: 0xe0, G: 0x38, B: 0x28 });
        }
    }, openGl: true, "tests/Pictures/town");
}
