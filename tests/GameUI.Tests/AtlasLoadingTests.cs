using Client.Toolkit;

namespace GameUI.Tests;

public sealed class AtlasLoadingTests : IDisposable
{
    readonly UiGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_sprite_shows_its_picture_when_the_atlas_has_been_loaded_and_decoded()
    {
        game.PackAtlas("shapes", "coin", "gem");
        var sprite = UISprite.Create("icon", game.Panel, "shapes", "gem")!;
        game.StepUntil(() => sprite.atlas?.texture is not null);
        Assert.Equal((8, 32), (sprite.width, sprite.mainTexture!.Width));
    }
}
