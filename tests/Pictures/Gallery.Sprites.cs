/*
 * Lays out a sheet of UI widgets over an atlas that is drawn in code. Sprites gets the panel from
 * AddUI and the atlas from MakeAtlas, then fills rows from left to right through its local
 * function Next. That function keeps its place in the captured x and the static row, so a new row
 * starts by setting both. AddShapes and AddTextures fill the bottom row at fixed positions
 * instead. Blinking is a small component that Sprites adds to the highlighted lanterns.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;
using static Client.Toolkit.UIBasicSprite;
using static Pictures.Props;

namespace Pictures;

partial class Gallery
{
    static readonly Color sand = new(0.86f, 0.72f, 0.48f), deep = new(0.16f, 0.26f, 0.38f);

    /// <summary>Every sprite mode: flipped, mirrored, sliced, tiled and filled, and the gray and highlighted states of a button.</summary>
    static void Sprites()
    {
        var panel = AddUI();
        var atlas = MakeAtlas();
        float x = -570;
        foreach (var flip in Enum.GetValues<Flip>()) Next("lantern", 100, 100).flip = flip;
        Next("lantern", 150, 100).type = UIBasicSprite.Type.MirroredSimple;
        Next("lantern", 100, 100).Gray = true;
        foreach (float light in (float[])[0, 0.3f, 0.8f])
        {
            var lit = Next("lantern", 100, 100);
            lit.color = new(light, light, light);
            lit.GameObject.Add<Blinking>();
        }
        Next("lantern", 100, 100).alpha = 0.4f;

        x = -570;
        row = 120;
        // The frame's borders take 15 on either side, so a width of 36 leaves just 6 for the
        // stretched middle, while 200 shows that the corners keep their size.
        foreach (int width in (int[])[36, 90, 200]) Next("frame", width, 100).type = UIBasicSprite.Type.Sliced;
        var hollow = Next("frame", 120, 100);
        hollow.type = UIBasicSprite.Type.Sliced;
        hollow.fillCenter = false;
        Next("wave", 200, 100).type = UIBasicSprite.Type.Tiled;
        var mixed = Next("frame", 200, 100);
        mixed.type = UIBasicSprite.Type.Advanced;
        mixed.topType = AdvancedType.Tiled;
        mixed.bottomType = AdvancedType.Tiled;
        mixed.centerType = AdvancedType.Tiled;

        // The upper row shows the normal fills and the lower one the inverted, with each direction
        // at 0.3 and 0.7 side by side for comparison.
        foreach (bool invert in (bool[])[false, true])
        {
            x = -570;
            row = invert ? -130 : -10;
            foreach (var direction in Enum.GetValues<FillDirection>())
                foreach (float amount in (float[])[0.3f, 0.7f])
                {
                    var filled = Next("disc", 100, 100);
                    filled.type = UIBasicSprite.Type.Filled;
                    filled.fillDirection = direction;
                    filled.fillAmount = amount;
                    filled.invert = invert;
                }
        }

        x = -570;
        row = -265;
        AddShapes(panel, atlas);
        AddTextures(panel);

        // Places a sprite with its left edge at x and moves x on by the width and a gap of 15.
        // From -570 a width of 100 gives a centre of -520 and a next edge of -455. Callers change
        // the returned sprite afterwards.
        UISprite Next(string picture, int width, int height)
        {
            var sprite = UISprite.Create(picture, panel);
            sprite.PerfectAfterLoad = false;
            sprite.atlas = atlas;
            sprite.spriteName = picture;
            (sprite.width, sprite.height) = (width, height);
            sprite.Transform.LocalPosition = new(x + width / 2, row, 0);
            x += width + 15;
            return sprite;
        }
    }

    static float row = 260;

    static void AddShapes(GameObject panel, UIAtlas atlas)
    {
        var line = UILine.Create(panel);
        line.atlas = atlas;
        line.spriteName = "wave";
        line.lineWidth = 14;
        line.posList = [new(-570, -300, 0), new(-500, -215, 0), new(-430, -300, 0), new(-350, -240, 0)];
        // Ten triangles of three corners each, not an outline: every triangle joins the centre to
        // one edge of the star.
        var star = new Vector2[30];
        for (int i = 0; i < 10; i++)
        {
            star[i * 3] = Vector2.Zero;
            for (int end = 0; end < 2; end++)
            {
                var (sin, cos) = MathF.SinCos((i + end) * MathF.PI / 5);
                // Even points lie at radius 55 and odd ones at 24, in steps of 36 degrees. The
                // second end goes to the slot before the first, so the corners run anticlockwise.
                // For i = 9 the second end is point 10, a full turn, which closes the star.
                star[i * 3 + 2 - end] = new Vector2(sin, cos) * ((i + end) % 2 == 0 ? 55 : 24);
            }
        }
        var polygon = UIPolygon.Create(panel, star)!;
        polygon.Transform.LocalPosition = new(-270, -265, 0);
        polygon.color = clay;
        var shape = UIPolygon2.Create("shape", panel, (Vector2[])[new(-60, -50), new(-30, 50), new(60, 30), new(40, -40)])!;
        shape.Transform.LocalPosition = new(-140, -265, 0);
        shape.color = pine;

        // A ball between two sprites.
        var ball = new GameObject("Ball", panel.Transform);
        ball.Transform.LocalPosition = new(0, -265, 0);
        ball.Transform.LocalScale = new(80);
        ball.Add<MeshFilter>().Mesh = Mesh.CreateSphere();
        ball.Add<MeshRenderer>().SharedMaterial = Paint("Unlit", sand);
        // The ball gets depth 11 and the two frames below get 10 and 12, so one is drawn behind it
        // and one before it.
        UIDepthHelper.Begin(ball, isShareMaterial: false).depth = 11;
        foreach (int side in (int[])[-1, 1])
        {
            var frame = UISprite.Create("frame", panel);
            frame.PerfectAfterLoad = false;
            frame.atlas = atlas;
            frame.spriteName = "frame";
            frame.type = UIBasicSprite.Type.Sliced;
            frame.width = 60;
            frame.height = 60;
            frame.depth = 11 + side;
            frame.Transform.LocalPosition = new(side * 30, -265 - side * 25, 0);
        }
    }

    /// <summary>A texture widget: plain, with a fixed aspect ratio, gray, blurred and with faded edges.</summary>
    static void AddTextures(GameObject panel)
    {
        // The product of sines varies the brightness between 0.6 and 1. Alpha is set afterwards,
        // so the scaling cannot make the picture transparent.
        var picture = Draw(128, static (x, y) => (Color.Lerp(deep, sand, y) * (0.8f + 0.2f * MathF.Sin(x * 40) * MathF.Sin(y * 40))) with { A = 1 });
        picture.Wrap = WrapMode.Clamp;
        for (int i = 0; i < 5; i++)
        {
            var texture = UITexture.Create(panel);
            texture.SetTexture(picture);
            // The second widget is wider than it is high although the picture is square, since a
            // fixed aspect ratio shows no effect in a square.
            texture.SetSize(i == 1 ? 100 : 90, i == 1 ? 60 : 90);
            texture.Transform.LocalPosition = new(130 + i * 105, -265, 0);
            if (i == 1) texture.fixedAspect = true;
            if (i == 2) texture.Gray = true;
            if (i == 3) texture.Blur = true;
            if (i == 4) texture.InitBorderTransparent(0.3f, 0.3f, 0.3f, 0.3f);
        }
    }

    static GameObject AddUI()
    {
        Client.Core.GameLayers.SetNames();
        var panel = PentoTools.CreateUI(false).GameObject;
        // The layout's coordinates count from the screen's centre in units of this height, so rows
        // between 260 and -300 fit within 360 either way.
        panel.Get<UIRoot>()!.manualHeight = 720;
        var camera = panel.Transform.Find("Camera")!.Get<Camera>()!;
        camera.Clear = ClearMode.Color;
        camera.Background = new(0.93f, 0.90f, 0.83f);
        return panel;
    }

    /// <summary>Four sprites: a lantern that leans to the right, a frame, a seamless wave and a disc.</summary>
    static UIAtlas MakeAtlas()
    {
        var atlas = new GameObject("shapes").Add<UIAtlas>();
        // Needs ResCommon's findShader to be assigned beforehand; calling it while null throws.
        atlas.spriteMaterial = new Material(ResCommon.instance.findShader!("Unlit/Transparent Colored")) { MainTexture = Draw(128, Shapes) };
        atlas.spriteList = [.. ((string[])["lantern", "frame", "wave", "disc"]).Select(static (name, i) =>
        {
            var sprite = new UISpriteData { name = name };
            // The cells fill two columns of 64, with rows counted from the top: the lantern is at
            // 1, 1 and the disc at 65, 65. Shapes draws with y upwards, so there the lantern
            // belongs to the upper half.
            sprite.SetRect(i % 2 * 64 + 1, i / 2 * 64 + 1, 62, 62);   // inset, so that filtering does not sample its neighbours
            // In Frame the rounding starts 16 from the centre, and the inset rectangle ends at 31,
            // so 15 holds the whole corner and the stretched parts stay straight.
            if (name == "frame") sprite.SetBorder(15, 15, 15, 15);
            return sprite;
        })];
        return atlas;

        static Color Shapes(float x, float y)
        {
            var at = new Vector2(x * 2 % 1, y * 2 % 1) * 64 - new Vector2(32);
            // The wave's period is 31 pixels both ways, so the inset 62 hold exactly two and the
            // tiles join without a seam. The disc has a radius of 31 with an edge one pixel soft.
            return (x < 0.5f, y < 0.5f) switch
            {
                (true, false) => Lantern(at),
                (false, false) => Frame(at),
                (true, true) => MathF.Cos((at.Y + 5 * MathF.Sin(at.X * MathF.PI / 15.5f)) * MathF.PI / 15.5f) > 0 ? pine : sand,
                _ => Color.Lerp(clay, sand, at.Length() / 30) with { A = Math.Clamp(31 - at.Length(), 0, 1) },
            };
        }

        static Color Lantern(Vector2 at)
        {
            // Shears the shape: 20 pixels above the centre it is shifted 7 to the right. The lean
            // makes flips and mirroring easy to tell apart.
            at.X -= at.Y * 0.35f;
            var body = at / new Vector2(16, 20);
            // The body is an ellipse of 16 by 20 whose edge softens over about a pixel; the hook
            // is an upright bar that shows where it rises above the body.
            float inside = Math.Clamp((1 - body.Length()) * 16, 0, 1), hook = Math.Clamp(3 - MathF.Abs(at.X), 0, 1) * (at.Y > 0 && at.Y < 30 ? 1 : 0);
            return inside > 0 ? Color.Lerp(clay, sand, 1 - body.Length()) with { A = Math.Max(inside, hook) } : ink with { A = hook };
        }

        static Color Frame(Vector2 at)
        {
            // Zero within 16 of the centre on an axis, so the distance below is straight along the
            // sides and round at the corners.
            var corner = Vector2.Max(Vector2.Abs(at) - new Vector2(16), Vector2.Zero);
            float edge = 15.5f - corner.Length();
            // The first 3 pixels from the edge stay dark, then one pixel blends into the light
            // filling.
            return Color.Lerp(deep, new(0.97f, 0.94f, 0.86f), edge - 3) with { A = Math.Clamp(edge + 0.5f, 0, 1) };
        }
    }
}

/// <summary>Keeps a sprite highlighted, as a tween would.</summary>
sealed partial class Blinking : ScriptBehaviour
{
    /// <summary>
    /// Runs when the component is enabled and needs a UISprite on the same object, or it throws.
    /// </summary>
    protected override void OnEnabled() => Get<UISprite>()!.Blink = true;
}
