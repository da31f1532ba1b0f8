/*
 * Puts the resource service under a random load of widget creation, retargeting and destruction,
 * then checks that nothing is left over. Prepare fills the game with files of differing quality
 * and must run before the first widget asks for one. The test body then makes sprites and icons,
 * lets Drop retarget or destroy them, and mixes in frames, unloads and reloads. Each widget has a
 * number, and the hook set in the constructor counts reports per number in an array that is
 * checked at the end.
 */
using Client.Toolkit;
using EbonEngine;
using Fixtures;
using TestServer;

namespace GameUI.Tests;

/// <summary>Thousands of widgets are created, changed and destroyed while their resources are slow, damaged or missing.</summary>
public sealed class ResourceStormTests : IDisposable
{
    const int Widgets = 3000, Files = 12;

    readonly UiGame game = new();
    /// <summary>
    /// The fixed seed repeats the sequence of draws, and the whole storm shares it. One more call
    /// to Next anywhere shifts every later choice.
    /// </summary>
    readonly Random random = new(15);
    readonly int[] reports = new int[Widgets];
    readonly List<UIWidget> shown = [];

    /// <summary>
    /// The reported number is used directly as an index, so it has to lie between 0 and 2999.
    /// </summary>
    public ResourceStormTests() => ResCommon.instance.checkWindowOpen = number => reports[number]++;
    public void Dispose() => game.Dispose();

    [Fact]
    public void Each_widget_reports_once_and_nothing_leaks_when_all_are_destroyed()
    {
        Prepare();
        game.Stage.ErrorsOf(() =>
        {
            // A widget is added before Drop may run, so the list is not empty there. With an empty
            // list, random.Next(0) gives 0 and the lookup throws.
            for (int i = 0; i < Widgets; i++)
            {
                shown.Add(random.Next(2) == 0 ? Sprite(i) : Icon(i));
                if (random.Next(3) == 0) Drop();
                if (random.Next(4) == 0) game.Step();
                if (random.Next(100) == 0) game.Service.TryUnloadUIResouce(true);
                if (random.Next(500) == 0) game.Service.Reload();
                if (random.Next(300) == 0) game.Service.PreLoadDefaultAtlas($"{random.Next(Files)}", "gem");
                if (random.Next(300) == 0) game.Service.PreloadDefaultIcon($"{random.Next(Files)}", "sword");
                if (random.Next(100) == 0) UIHelper.UIUseAsynDecode = !UIHelper.UIUseAsynDecode;
            }
            // Destroyed widgets have to report too, since every slot is awaited. This wait accepts
            // a second report; the exact count is asserted after the cleanup.
            game.StepUntil(() => Array.TrueForAll(reports, static count => count > 0));
            while (shown.Count > 0) Drop();
            game.Settle();
            game.Step(5);
            game.Service.Reload();
            game.StepUntil(() => Client.Res.BatchManager.instance.Loaders.Count == 0);
        });
        Assert.All(reports, static count => Assert.Equal(1, count));
        Assert.Empty(game.Service.GetResObjRefMap());
        Assert.DoesNotContain(LiveObjects.All(), static one => one is AssetBundle);
        Assert.Equal((0, 0), (game.Service.mLoadedResources.Count(), game.Service.Transform.Children.Count));
    }

    /// <summary>Each kind has installed, damaged, downloadable and missing files. The server is slow and sometimes fails.</summary>
    void Prepare()
    {
        for (int i = 0; i < Files; i++)
        {
            // Asking for "none" finds nothing in these bundles, and "damaged" finds three bytes
            // that are no image. For indexes 4 and 9 the atlas image itself is such a three-byte
            // asset.
            EngineObject[] icons = [UiGame.EncodedImage("sword"), new TextAsset("damaged", new byte[] { 1, 2, 3 })];
            (string Path, EngineObject[] Assets)[] bundles =
            [
                ($"gui/Atlas/{i}", [.. UiGame.Atlas($"{i}", "gem"), i % 5 == 4 ? new TextAsset($"{i}", new byte[] { 1, 2, 3 }) : UiGame.EncodedImage($"{i}")]),
                ($"gui/Icon/{i}", icons), ($"gui/Dynamic/{i}/{i}", icons),
            ];
            foreach (var (path, assets) in bundles)
            {
                byte[] bundle = i % 6 == 5 ? [1, 2, 3] : PackedGame.Bundle(path, assets);
                // Indexes 0, 3, 6 and 9 are installed and 1, 4, 7 and 10 are offered for download.
                // The other four are neither.
                if (i % 3 == 0) game.Game.Online.Pack(PackedGame.PathOf(path), bundle);
                else if (i % 3 == 1) game.Game.Online.Offer(PackedGame.PathOf(path), bundle);
            }
        }
        game.Game.Open();
        // About a quarter of the calls get status 503 and a quarter a delay. The draws come from
        // Random.Shared, so they vary between runs but do not disturb the seeded sequence.
        game.Game.Online.Misbehave = _ => Random.Shared.Next(4) switch
        {
            0 => new Trouble { Status = 503 },
            1 => new Trouble { Delay = TimeSpan.FromMilliseconds(20) },
            _ => null,
        };
    }

    UISprite Sprite(int number)
    {
        var sprite = UISprite.Create("sprite", game.Panel);
        sprite.AtlasName = $"{random.Next(Files)}";
        sprite.dirty = false;
        sprite.AnswerTo(number);
        sprite.InitAtlas();
        return sprite;
    }

    UITexture Icon(int number)
    {
        var icon = UITexture.Create(game.Panel);
        string folder = random.Next(3) == 0 ? "Dynamic/" : "", name = random.Next(4) switch { 0 => "damaged", 1 => "none", _ => "sword" };
        icon.ChangeSprite(name, folder + random.Next(Files));
        icon.dirty = false;
        icon.AnswerTo(number);
        icon.GetTexture();
        return icon;
    }

    /// <summary>Destroys one widget or changes its resource.</summary>
    void Drop()
    {
        // Either kind of widget is retargeted in one case out of four and destroyed otherwise. A
        // retargeted widget stays in the list, so emptying the list can take more calls than it
        // has entries.
        int at = random.Next(shown.Count);
        var widget = shown[at];
        if (random.Next(4) == 0 && widget is UISprite sprite) sprite.AtlasName = $"{random.Next(Files)}";
        else if (random.Next(4) == 0 && widget is UITexture icon) icon.ChangeSprite("sword", $"{random.Next(Files)}");
        else
        {
            EngineObject.DestroyNow(widget.GameObject);
            shown.RemoveAt(at);
        }
    }
}
