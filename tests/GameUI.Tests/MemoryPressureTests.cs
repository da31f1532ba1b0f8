/*
 * Runs 2000 random changes to sprites and icons while unused resources are unloaded again and
 * again, then checks that each active widget ends up with the picture it names. The pictures
 * differ in size, so a size tells which one is shown. Change alters the widgets in the list shown,
 * and ShowsItsTexture compares each with WidthOf or SideOf. The seed is fixed, so adding or
 * reordering random calls changes the whole run.
 */
using Client.GameUI;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

/// <summary>Widgets are created, changed and destroyed under constant memory pressure.</summary>
public sealed class MemoryPressureTests : IDisposable
{
    /// <summary>
    /// The file number is read back from the last character of a texture path, so there can be at
    /// most ten files.
    /// </summary>
    const int Files = 9, Icons = 3;

    readonly UiGame game = new();
    readonly Random random = new(5);
    readonly List<UIWidget> shown = [];

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void Each_widget_finally_shows_the_texture_that_it_names(bool together, bool decodedByThreads)
    {
        UIHelper.openWindowSyn = together;
        UIHelper.UIUseAsynDecode = decodedByThreads;
        UIResourceManager.IconCacheTime = 0;
        for (int i = 0; i < Files; i++)
        {
            game.Game.PackAssets($"gui/Atlas/{i}", [.. UiGame.Atlas($"{i}", "gem"), UiGame.EncodedImage($"{i}", WidthOf(i))]);
            var icons = Enumerable.Range(0, Icons).Select(icon => UiGame.EncodedImage($"{icon}", SideOf(i, icon))).ToArray();
            game.Game.PackAssets($"gui/Icon/{i}", icons);
            // The same images are packed under Dynamic, so the expected size depends on the file
            // and the icon, not on the folder.
            game.Game.PackAssets($"gui/Dynamic/{i}/{i}", icons);
        }
        for (int i = 0; i < 2000; i++)
        {
            Change();
            // Frames pass after only about a third of the changes, so several changes often meet
            // loads that are still under way.
            if (random.Next(3) == 0) game.Step();
            if (random.Next(10) == 0) game.Service.TryUnloadUIResouce(true);
            if (random.Next(50) == 0) game.Settle();
        }
        game.Settle();
        game.StepUntil(() => shown.TrueForAll(ShowsItsTexture));
    }

    static int WidthOf(int atlas) => 32 + 8 * atlas;
    /// <summary>
    /// Each pair of file and icon has its own size: file 2, icon 1 gives 8 + 2 * 7 = 22, and all
    /// sizes lie between 8 and 60.
    /// </summary>
    static int SideOf(int file, int icon) => 8 + 2 * (file * Icons + icon);

    void Change()
    {
        int at = shown.Count == 0 ? 0 : random.Next(shown.Count);
        // Above 60 widgets the choice is always to destroy one, which bounds the list. While it is
        // empty, only the two cases that create a widget do anything.
        switch (shown.Count > 60 ? 0 : random.Next(5))
        {
            case 0 when shown.Count > 0:
                // The widget leaves the list together with its object, so the later checks meet
                // only living ones.
                EngineObject.DestroyNow(shown[at].GameObject);
                shown.RemoveAt(at);
                break;
            case 1: shown.Add(UISprite.Create("sprite", game.Panel, $"{random.Next(Files)}", "gem")!); break;
            case 2: shown.Add(UITexture.Create($"{random.Next(Icons)}", game.Panel, Folder())); break;
            case 3 when shown.Count > 0 && shown[at] is UISprite sprite: (sprite.AtlasName, sprite.spriteName) = ($"{random.Next(Files)}", "gem"); break;
            case 3 when shown.Count > 0 && shown[at] is UITexture icon: icon.ChangeSprite($"{random.Next(Icons)}", Folder()); break;
            case 4 when shown.Count > 0: shown[at].GameObject.Active = random.Next(3) > 0; break;
        }
    }

    string Folder() => (random.Next(3) == 0 ? "Dynamic/" : "") + random.Next(Files);

    static bool ShowsItsTexture(UIWidget widget)
    {
        // A hidden widget need not have loaded its picture, so it cannot hold up the wait.
        if (!widget.GameObject.Active) return true;
        if (widget is UISprite sprite) return sprite.mainTexture?.Width == WidthOf(int.Parse(sprite.AtlasName));
        var icon = (UITexture)widget;
        if (icon.mainTexture is null) return false;
        icon.MakePixelPerfect();   // takes the size of its picture, also of one that is packed into an atlas
        return icon.width == SideOf(int.Parse(icon.TexturePath[^1..]), int.Parse(icon.TextureName));
    }
}
