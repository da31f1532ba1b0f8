/*
 * Checks the debugging views that are laid over the game's picture: mipmap levels, overdraw, map
 * zones and the turning of models by dragging. Some tests inspect the objects and materials that a
 * view changes; others take a screenshot and compare pixels, and these ask Play for OpenGL. Views
 * are mostly opened and closed through Lua as a script would do it, with frames in between so that
 * buttons and tiles can appear. Closing and reopening is tested as carefully as opening, because a
 * view must give back what it replaced.
 */
using System.Numerics;
using Actor.Tests;
using Client.Diag;
using Client.World;
using EbonEngine;
using Packer;
using Pictures;
using static Diag.Tests.Steps;

namespace Diag.Tests;

public sealed class ViewTests
{
    /// <summary>
    /// The picture is one array, row after row, with ModelGame.Width pixels in each.
    /// </summary>
    static Color32 Pixel(Color32[] picture, int x, int y) => picture[y * ModelGame.Width + x];

    /// <summary>
    /// The default size is far larger than the view needs, so the quad covers the whole picture.
    /// The unlit paint keeps its colour free of lights.
    /// </summary>
    static Renderer AddQuad(float z, float size = 100) =>
        Props.Add(Mesh.CreateQuad(), Props.Paint("Unlit", Color.Gray), new(0, 1, z), new(size)).Get<Renderer>()!;

    /// <summary>
    /// Each character of the drawing is a cell and each line a row, so the third character of the
    /// second line becomes the tile "2_1". The overlay puts its tiles under a node with the scene's
    /// name.
    /// </summary>
    static void Install(string scene, string drawing)
    {
        SceneChange.Begin(scene);
        TerrainHelper.Instance.ParseObstacleInfo(MapRecipe.Make("map", drawing));
    }

    static Color TileColor(string path) => GameObject.Find("mapInfoRoot/" + path)!.Get<Renderer>()!.SharedMaterial!.Color;

    [Fact]
    public void The_mipmap_button_replaces_all_materials_and_puts_the_same_ones_back() => Play(static game =>
    {
        // Each renderer has its own fate while the view is on: left alone, destroyed, given a new
        // material, or given a copy of its material.
        Renderer kept = AddQuad(0), destroyed = AddQuad(1), repainted = AddQuad(2), copied = AddQuad(3);
        Material?[] materials = [kept.SharedMaterial, null, Props.Paint("Lit", Color.White)];
        // The spread makes new arrays, so the later change to the list of expected materials
        // cannot reach the renderers. The null in the middle has to come back as null.
        kept.SharedMaterials = [.. materials];
        repainted.SharedMaterials = [.. materials];
        copied.SharedMaterial = materials[2];
        game.Run("ImageEffectManager.OpenMipMapVisual(true)");
        game.Step(2);
        game.Click(50, ModelGame.Height - 60);
        // Empty slots are filled too. A width of 4096 is 2 to the power of 12, which makes 13
        // levels down to a single pixel.
        Assert.All(kept.SharedMaterials, static material => Assert.Equal((4096, 13), (material!.MainTexture!.Width, material.MainTexture.LevelCount)));

        EngineObject.DestroyNow(destroyed.GameObject);
        // A material set while the view is on belongs to the game and must stay when the old ones
        // are put back.
        var fresh = repainted.SharedMaterial = Props.Paint("Unlit", Color.Black);
        // Material gives the renderer a copy of its own, which must still be recognised as a
        // replacement. The same goes for the next line, where the replacement gets another
        // texture.
        copied.Material!.MainTexture = new Texture(2, 2);
        kept.SharedMaterial!.MainTexture = new Texture(2, 2);
        game.Click(50, ModelGame.Height - 60);
        // Compares by reference: materials that merely look the same would not do.
        Assert.Equal(materials, kept.SharedMaterials, ReferenceEqualityComparer.Instance);
        Assert.Equal([fresh, null, materials[2]], repainted.SharedMaterials, ReferenceEqualityComparer.Instance);
        Assert.Same(materials[2], copied.SharedMaterial);

        // Closing the view hides its button and leaves the image as it is.
        materials[0] = kept.SharedMaterial = fresh;
        // With the button hidden, the second of these clicks must hit nothing. The originals have
        // to be remembered until the view is opened again and its button is pressed.
        game.Click(50, ModelGame.Height - 60);
        game.Run("ImageEffectManager.OpenMipMapVisual(false)");
        game.Click(50, ModelGame.Height - 60);
        Assert.Equal(4096, kept.SharedMaterial!.MainTexture!.Width);
        game.Run("ImageEffectManager.OpenMipMapVisual(true)");
        game.Step();
        game.Click(50, ModelGame.Height - 60);
        Assert.Equal(materials, kept.SharedMaterials, ReferenceEqualityComparer.Instance);
    });

    [Fact]
    public void A_texture_drawn_at_256_pixels_shows_the_red_level() => Play(static game =>
    {
        game.Camera.Orthographic = true;
        // The orthographic size is half the height of the view, so one unit is one pixel and the
        // quad covers 256 of them. Against a texture of 4096 that is a sixteenth, which selects
        // level 4.
        game.Camera.OrthographicSize = ModelGame.Height / 2;
        AddQuad(0, size: 256);
        game.Run("ImageEffectManager.OpenMipMapVisual(true)");
        game.Step(2);
        game.Camera.Get<MipmapVisualization>()!.Toggle();
        var middle = Pixel(game.Screenshot(), 240, 160);
        Assert.True(middle is { R: > 240, G: < 20, B: < 20 }, middle.ToString());
    }, openGl: true);

    [Fact]
    public void Overdraw_counts_hidden_layers_too_and_closing_restores_the_image() => Play(static game =>
    {
        // The quads lie one behind the other. In the normal picture the nearest hides the other
        // two.
        for (int z = 0; z < 3; z++) AddQuad(z);
        var before = Pixel(game.Screenshot(), 400, 50);
        game.Run("ImageEffectManager.OpenOverDrawMode(true)");
        // About 13 for each of the three layers; a view that left out hidden ones would give a
        // third of this.
        Assert.InRange(Pixel(game.Screenshot(), 400, 50).R, 37, 40);
        // The quads fill the view, so the average is the number of layers.
        Assert.Equal(3, game.Camera.Get<OverDraw>()!.mOverDrawRatio, 0.05);

        game.Run("ImageEffectManager.OpenOverDrawMode(false)");
        Assert.Equal(before, Pixel(game.Screenshot(), 400, 50));
        Assert.Equal(Color.Clear, game.Camera.Background);
    }, openGl: true);

    [Fact]
    public void The_map_overlay_colours_zones_and_is_rebuilt_only_for_another_scene() => Play(static game =>
    {
        // Neither call may fail or create anything while there is no overlay yet.
        game.Run("ShowMapInfoHelper.HideInfo(); ShowMapInfoHelper.RefreshMap()");
        Assert.Null(GameObject.Find("mapInfoRoot"));
        Install("yard", ".#:\n~^s");
        game.Run("ShowMapInfoHelper.ShowInfo()");
        game.Step();
        Assert.Equal<Color>([new(0, 1, 0, 0.5f), new(1, 0, 0, 0.5f), new(1, 1, 0, 0.5f), new(0, 0, 1, 0.5f), new(1, 0, 1, 0.5f), new(0, 1, 1, 0.5f)],
            "0_0 1_0 2_0 0_1 1_1 2_1".Split(' ').Select(static cell => TileColor("yard/" + cell)));
        var tile = GameObject.Find("mapInfoRoot/yard/2_1")!;
        // Rows run towards negative z. The position is a corner of the tile, which reaches one
        // unit to the right and one further down in z.
        Assert.Equal(new Vector3(2, Client.Core.CommonConst.TerrainHeight + 10, -1), tile.Transform.Position);
        var covered = tile.Get<MeshRenderer>()!.Bounds;
        Assert.Equal((2, 3, -2, -1), (covered.Min.X, covered.Max.X, covered.Min.Z, covered.Max.Z));

        // Blocking the cell turns its tile from cyan to magenta. The last position is outside the
        // map and must be ignored.
        game.Run("MapInstance.GetInstance():SetBlock(Vector2.New(2, 1), true); ShowMapInfoHelper.RefreshMapPos(2, 1); ShowMapInfoHelper.RefreshMapPos(-1, 9)");
        Assert.Equal(new(1, 0, 1, 0.5f), TileColor("yard/2_1"));
        game.Run("MapInstance.GetInstance():SetBlock(Vector2.New(2, 1), false); ShowMapInfoHelper.RefreshMap()");
        Assert.Equal(new(0, 1, 1, 0.5f), TileColor("yard/2_1"));

        // For the same scene the tile must be the same object, merely hidden in between.
        Reopen(() => Assert.False(tile.ActiveInHierarchy));
        Assert.True(tile.ActiveInHierarchy);
        Reopen(() =>
        {
            Install("hall", "..");
            game.Run("ShowMapInfoHelper.RefreshMap(); ShowMapInfoHelper.SetMeshSize(3, 3)");
            // Cell 1_0 is open in the new map, yet the old tile is still red: a refresh while
            // hidden leaves the old overlay alone.
            Assert.Equal(new(1, 0, 0, 0.5f), tile.Transform.Parent!.Find("1_0")!.GameObject.Get<Renderer>()!.SharedMaterial!.Color);
        });
        // The variable still holds a reference; the engine's own comparison reports a destroyed
        // object as null, which a check of the reference would miss.
        Assert.True(tile == null);
        Assert.Equal(3, GameObject.Find("mapInfoRoot/hall/1_0")!.Transform.Position.X);

        void Reopen(Action whileHidden)
        {
            game.Run("ShowMapInfoHelper.HideInfo()");
            game.Step();
            whileHidden();
            game.Run("ShowMapInfoHelper.ShowInfo()");
            game.Step();
        }
    });

    [Fact]
    public void The_overlay_of_500_by_500_cells_opens_and_is_replaced() => Play(static game =>
    {
        foreach (string scene in new[] { "plain", "steppe" })
        {
            Install(scene, string.Join('\n', Enumerable.Repeat(new string('.', 500), 500)));
            game.Run("ShowMapInfoHelper.ShowInfo()");
            game.Step();
            // Single fails if the tiles of the first scene were left beside those of the second.
            Assert.Equal(scene, Assert.Single(GameObject.Find("mapInfoRoot")!.Transform.Children).GameObject.Name);
            Assert.NotNull(GameObject.Find($"mapInfoRoot/{scene}/499_499"));
            game.Run("ShowMapInfoHelper.HideInfo()");
            game.Step();
        }
    });

    [Fact]
    public void The_map_overlay_lies_over_a_2D_map() => ModelGame.Play(static game =>
    {
        // Waits for the whole town, since tiles that arrive between the two pictures would change
        // the sums.
        game.StepUntil(() => GameObject.FindAll<Renderer>().Count > 10 && !TerrainHelper.Instance.IsLoadingScene() && Scene2DLoadManager.Instance.Tiles.IsIdle);
        game.Step(30);
        int[] before = RedOfTiles();
        // Green and cyan contain no red, so half opacity turns a red of 100 into 50. The range
        // leaves room for other zones and for houses, but each part of the picture has to lose at
        // least 2 percent.
        game.Run("ShowMapInfoHelper.ShowInfo()");
        // Most cells are green or cyan, at half opacity. Houses stand above them.
        Assert.All(RedOfTiles().Zip(before), static red => Assert.InRange(red.First, red.Second * 0.4, red.Second * 0.98));

        // The picture in 4 by 4 tiles.
        int[] RedOfTiles()
        {
            int[] sums = new int[16];
            // Works from left to right in whole numbers: the row times 4 by the height gives 0 to
            // 3, then comes the column in the same way. A pixel at the left edge, halfway through
            // the rows, lands in sum 8.
            foreach (var (i, pixel) in game.Screenshot(saveAs: ShotFile("town")).Index())
                sums[i / ModelGame.Width * 4 / ModelGame.Height * 4 + i % ModelGame.Width * 4 / ModelGame.Width] += pixel.R;
            return sums;
        }
    }, openGl: true, sources: "tests/Pictures/town");

    [Fact]
    public void Dragging_turns_the_parent_of_what_is_under_the_pointer() => Play(static game =>
    {
        SkinnedMeshRenderer[] skins = [.. new[] { -9, 0, 9 }.Select(static x =>
        {
            var figure = new GameObject("Figure");
            figure.Transform.Position = new(x, 1, 0);
            var skin = new GameObject("Skin", figure.Transform).Add<SkinnedMeshRenderer>();
            skin.SharedMesh = Mesh.CreateCube();
            return skin;
        })];
        new GameObject("Drag").Add<DragModelUIEventListener>();
        game.Step();
        // The listener has given the model a collider that is twice as high as its bounds.
        Assert.Equal(skins[1].Bounds.Size * new Vector3(1, 2, 1), skins[1].Get<BoxCollider>()!.Size);

        // Each touch event gets a frame of its own, so that press, move and release are seen one
        // by one. Moving 20 pixels to the left turns the middle figure by 20 degrees, and its
        // neighbours stay as they are.
        game.Window.TouchDown(250, 160);
        game.Step();
        game.Window.TouchMove(230, 160);
        game.Step();
        game.Window.TouchUp();
        game.Step();
        Assert.Equal([0, 20, 0], skins.Select(static skin => MathF.Round(skin.Transform.Parent!.EulerAngles.Y, 2)));
    });

    [Theory, InlineData("mipmaps"), InlineData("overdraw"), InlineData("zones")]
    public void Each_demo_scene_shows_its_view(string name) => Play(game =>
    {
        // Switched off so that the picture comes from the camera of the demo scene.
        game.Camera.Enabled = false;
        Gallery.Scenes[name]();
        game.Step(2);
        GameObject.FindAll<MipmapVisualization>().ForEach(static view => view.Toggle());
        var picture = game.Screenshot(saveAs: ShotFile(name));
        // One matching pixel anywhere is enough. For the zones it is blue at half opacity over
        // black, about 127 of 255.
        Assert.Contains(picture, name switch
        {
            "mipmaps" => static pixel => pixel is { R: < 20, G: > 240, B: > 240 },
            "overdraw" => static pixel => pixel is { R: 26, G: 16, B: 8 },
            _ => static pixel => pixel is { R: < 5, G: < 5, B: > 120 and < 135 },
        });
    }, openGl: true);
}
