using System.Numerics;
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>
/// A 1280 x 720 panel in screen pixels, origin in the centre, without a game. Tests add tiles, step frames and read the recorded draws.
/// </summary>
sealed class PanelStage : IDisposable
{
    readonly Dictionary<char, Material> pictures = [];

    public Stage Stage { get; } = new(1280, 720);
    public UIPanel Panel { get; }

    public PanelStage()
    {
        GameLayers.SetNames();
        ResCommon.mInstance = null;
        Panel = PentoTools.CreateUI(false);
        Panel.Get<UIRoot>()!.manualHeight = 720;
        Step();
    }

    public void Step(int frames = 1) => Stage.Step(frames);

    /// <summary>A square tile. Tiles whose names begin with the same letter share a texture.</summary>
    public Tile Tile(string name, int depth = 0, float x = 0, float y = 0, int size = 100, GameObject? parent = null)
    {
        var tile = PentoTools.AddChild<Tile>(parent ?? Panel.GameObject);
        tile.Name = name;
        tile.Look = MaterialFor(name[0]);
        tile.depth = depth;
        (tile.width, tile.height) = (size, size);
        tile.Transform.LocalPosition = new(x, y, 0);
        return tile;
    }

    public Material MaterialFor(char letter)
    {
        if (!pictures.TryGetValue(letter, out var picture))
            pictures[letter] = picture = new(ResCommon.instance.findShader!("Unlit/Transparent Colored"))
                { Name = letter.ToString(), MainTexture = new Texture(4, 4) };
        return picture;
    }

    public UIPanel AddPanel(string name, int depth = 0, GameObject? parent = null)
    {
        var panel = PentoTools.AddChild<UIPanel>(parent ?? Panel.GameObject);
        panel.Name = name;
        panel.depth = depth;
        return panel;
    }

    /// <summary>A panel's tiles in draw order, with "|" between draw calls: "a1 a2|b1".</summary>
    public string Runs(UIPanel? panel = null) =>
        string.Join('|', (panel ?? Panel).drawCalls.Select(static call => string.Join(' ', call.widgets.Select(static widget => widget.Name))));

    /// <summary>The UI draws of the last frame, in order.</summary>
    public RecordedDraw[] Draws => [.. Stage.Draws.Where(static draw => draw.Mesh.Name.StartsWith("[Pento]", StringComparison.Ordinal))];

    /// <summary>A draw's vertex positions in pixels from the centre of the screen.</summary>
    public static Vector2[] Places(RecordedDraw draw) =>
        [.. draw.Mesh.Vertices.Select(vertex => Vector3.Transform(vertex, draw.Places.Span[0]) * 360)
            .Select(static place => new Vector2(MathF.Round(place.X, 2), MathF.Round(place.Y, 2)))];

    public void Dispose()
    {
        Stage.Dispose();
        ResCommon.mInstance = null;
        UIPanel.EnableStaticBatch = false;
        UIPanel.selfLateUpdate = true;
        UIDrawCall.useConstBounds = false;
    }
}

/// <summary>A widget that fills its rectangle with one textured quad.</summary>
public sealed partial class Tile : UIWidget
{
    [Stored] public Material? Look;
    /// <summary>How often it has been filled.</summary>
    public int Fills;
    /// <summary>Called during each fill.</summary>
    public Action? Filling;

    internal override WidgetType widgetType => WidgetType.Texture;
    public override Material? material { get => Look; set => Look = value; }

    internal override void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols)
    {
        Fills++;
        var place = drawingDimensions;
        verts.Add(place.X, place.Y);
        Filling?.Invoke();
        verts.Add(place.X, place.W);
        verts.Add(place.Z, place.W);
        verts.Add(place.Z, place.Y);
        uvs.Add(0, 0);
        uvs.Add(0, 1);
        uvs.Add(1, 1);
        uvs.Add(1, 0);
        Color32 tint = color with { A = finalAlpha };
        for (int i = 0; i < 4; i++) cols.Add(tint);
    }
}
