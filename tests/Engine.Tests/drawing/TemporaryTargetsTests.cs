/*
 * Tests how borrowed render textures go back to the pool that scopes and RenderTexture.Borrow
 * share. A test opens a Stage, borrows through a scope from Begin, and then looks at the pool by
 * count or by asking which texture the next loan yields. The last test checks the camera's
 * textures through the list of live objects.
 */
using EbonEngine;

namespace Engine.Tests;

public class TemporaryTargetsTests
{
    [Fact]
    public void A_scope_returns_its_own_textures_also_when_an_effect_throws()
    {
        using var stage = new Stage();
        using var outer = TemporaryTargets.Begin();
        RenderTexture? kept = null, lost = null;
        Assert.Throws<InvalidOperationException>(Effect);
        // Only kept is still out: it came from outer, although it was borrowed while inner was
        // open. Disposing inner during the throw gave lost back, so the next 8 by 8 loan yields it
        // again.
        Assert.Equal(1, RenderTexture.BorrowedCount);
        Assert.True(outer.Holds(kept));
        Assert.Same(lost, outer.Borrow(8, 8));

        void Effect()
        {
            using var inner = TemporaryTargets.Begin();
            lost = inner.Borrow(8, 8);
            kept = outer.Borrow(8, 8);
            EngineObject.DestroyNow(inner.Borrow(0, 0));
            throw new InvalidOperationException();
        }
    }

    [Fact]
    public void A_texture_returned_early_belongs_to_its_next_borrower()
    {
        using var stage = new Stage();
        RenderTexture longLived;
        using (var targets = TemporaryTargets.Begin())
        {
            var first = targets.Borrow(8, 8);
            targets.Return(first);
            longLived = RenderTexture.Borrow(8, 8);
            Assert.Same(first, longLived);
            // This second return must do nothing, as the texture now belongs to longLived.
            // Otherwise the last Borrow would hand out a texture that is in use.
            targets.Return(first);
        }
        Assert.NotSame(longLived, RenderTexture.Borrow(8, 8));
    }

    [Fact]
    public void A_window_that_is_being_resized_does_not_collect_textures_of_all_its_sizes()
    {
        const int Height = 77; // tells them from textures that other tests have left
        using var stage = new Stage();
        new GameObject("Eye").Add<Camera>().Samples = 4;
        for (int frame = 0; frame < 60; frame++)
        {
            stage.Window.Resize(200 + frame, Height);
            stage.Step();
        }
        Assert.InRange(LiveObjects.All().OfType<RenderTexture>().Count(static texture => texture.Height == Height), 1, 10);
    }
}
