/*
 * Shows five rich-text messages on plates, one below the other. Chat supplies what the labels look
 * up, namely the fonts and an atlas named 'faces', before it creates the first label. MakeFaces
 * draws that atlas by formula: the position of a name in its list decides both the cell that is
 * painted and the rectangle of the sprite.
 */
using System.Numerics;
using Client.GameUI;
using Client.Toolkit;
using EbonEngine;
using static Pictures.Props;

namespace Pictures;

partial class Gallery
{
    /// <summary>
    /// The markup goes to the label as it stands. Sprite names must match those in MakeFaces, and
    /// repeated attributes, such as two sprites or three colours, give one tag several values. The
    /// fourth message holds angle brackets that are not tags, to show that they come out as text.
    /// </summary>
    static readonly string[] chatLines =
    [
        "<bg atlas='faces' sprite='sign' height='26'><font size='17' color='#ffffff'> 世界 </font></bg> <event id='1' scale='true'>"
            + "<font color='#2e6b6b'><b>林小鹿</b></font></event>：今晚有人去灯渡吗？<sprite atlas='faces' sprite='smile'/> 船在月亮升起来的时候开。",
        "<bg atlas='faces' sprite='sign' height='26'><font size='17' color='#ffffff'> 队伍 </font></bg> <event id='2' scale='true'>"
            + "<font color='#2e6b6b'><b>Marrow</b></font></event>: I found the <event id='3' scale='true'><font color='#cc5c3d'>"
            + "<u>[Lantern of the Quiet Ferry]</u></font></event> "
            + "under the bridge <sprite atlas='faces' sprite='wink' sprite='smile' interval='0.5'/> and it hums when the tide comes in.",
        "<font color='#8a6a2a'>系统：<gradient top='#f09a30' bottom='#a02040'><font size='30' color='#ffffff'>满月</font></gradient> "
            + "把河水照亮了<sprite atlas='faces' sprite='moon' width='44' height='44'/>，<stroke color='#2b2e40' size='1'>"
            + "<font color='#f5d58a'>所有渡船免费</font></stroke>。</font>",
        "<event id='4' scale='true'><font color='#2e6b6b'><b>小鹿</b></font></event>：1 < 2, <3 and <tags like=this> "
            + "are words, too. <sprite atlas='faces' sprite='tear'/>",
        "<tweencolor druation='2' color='#cc5c3d' color='#8a6a2a' color='#2e6b6b'><font size='24'>灯火一盏一盏亮起来</font></tweencolor>"
            + "<tweenletter druation='1.5' posy='14' scalex='1' scaley='1' style='2' method='0'>浮在水上</tweenletter>"
            + "<font align='bottom' size='14'> bottom</font><font align='center' size='14'> centre</font><font align='top' size='14'> top</font>",
    ];

    /// <summary>A chat in rich text: colours, clickable names and items, and inline sprites.</summary>
    static void Chat()
    {
        var panel = AddUI();
        // All the lines are joined so that the fonts are offered every character the messages use.
        OfferFonts(string.Concat(chatLines));
        var faces = MakeFaces();
        // Only the name 'faces' yields an atlas; other names get null.
        ResCommon.instance.getAtlas = (_, name, _, _) => name == "faces" ? faces : null;
        UIHelper.UIUseAsynDecode = false;
        // Five messages 100 apart put the plates at 200, 100, 0, -100 and -200, centred on the
        // panel.
        float y = 200;
        foreach (string line in chatLines)
        {
            Plate(panel, new(0, y), 760, 84, new(1, 1, 1, 0.55f), 0);
            var label = UIRichlabel.Create(panel, $"<font size='22' color='#2b2e40' align='center'>{line}</font>", 720, 64);
            label.align = UIHAlign.UIAlign_AtLeft;
            label.Transform.LocalPosition = new(0, y, 0);
            y -= 100;
        }
    }

    /// <summary>An atlas with emoticons, a moon and a background for channel names.</summary>
    static UIAtlas MakeFaces()
    {
        // The order is the cell number, counted from the top left with four to a line. A new name
        // takes the next cell, and the four lines have room for 16.
        string[] names = ["smile", "wink", "tear", "moon", "sign"];
        const int side = 32, columns = 4;
        var atlas = new GameObject("faces").Add<UIAtlas>();
        atlas.spriteMaterial = new Material(ResCommon.instance.findShader!("Unlit/Transparent Colored")) { MainTexture = Draw(side * columns, Face) };
        atlas.spriteList = [.. names.Select(static (name, i) =>
        {
            var sprite = new UISpriteData { name = name };
            // Each rectangle leaves out a rim of one pixel, so that neighbouring cells stay apart.
            // For 'sign', i = 4, this gives x = 1, y = 33 and a size of 30 by 30.
            sprite.SetRect(i % columns * side + 1, i / columns * side + 1, side - 2, side - 2);
            if (name == "sign") sprite.SetBorder(8, 8, 8, 8);
            return sprite;
        })];
        return atlas;

        Color Face(float x, float y)
        {
            int column = (int)(x * columns), line = (int)((1 - y) * columns), number = line * columns + column;
            if (number >= names.Length) return Color.Clear;
            // Converts to pixels from the centre of the cell, about -16 to 16 with y up. For (0.3,
            // 0.9) this is (-9.6, 3.2).
            var at = (new Vector2(x, y) * columns - new Vector2(column, columns - 1 - line)) * side - new Vector2(side / 2);
            if (names[number] == "sign")
            {
                // A rounded box: corner is how far the point lies outside a core of 9 pixels each
                // way. It is opaque up to 5 pixels beyond that and gone at 6, so the straight
                // edges end 15 from the centre.
                var corner = Vector2.Max(Vector2.Abs(at) - new Vector2(9), Vector2.Zero);
                return pine with { A = Math.Clamp(6 - corner.Length(), 0, 1) };
            }
            float inside = Math.Clamp(14.5f - at.Length(), 0, 1);
            // The crescent is the disc minus a circle of radius 11 around (6, 4).
            if (names[number] == "moon")
                return new Color(0.98f, 0.86f, 0.5f) with { A = Math.Min(inside, Math.Clamp((at - new Vector2(6, 4)).Length() - 11, 0, 1)) };
            bool isSad = names[number] == "tear";
            // Distance to the mouth's circle, of which mouthSide keeps one arc: the top of a low
            // circle for a sad mouth, the bottom of a central one for a smile.
            float mouth = isSad ? MathF.Abs((at - new Vector2(0, -11)).Length() - 6) : MathF.Abs((at - new Vector2(0, 1)).Length() - 8);
            bool mouthSide = isSad ? at.Y > -8 : at.Y < -2;
            float left = (at - new Vector2(-5, 4)).Length() - 1;
            float right = names[number] == "wink"
                ? Math.Max(MathF.Abs(at.Y - 4), MathF.Abs(at.X - 5) - 3)
                : (at - new Vector2(5, 4)).Length() - 1;
            // The nearest feature wins, and the line is solid up to 0.8 pixels away and gone at
            // 1.8. The 9 stands for a mouth too far away to show.
            float dark = Math.Clamp(1.8f - Math.Min(mouthSide ? mouth : 9, Math.Min(left, right)), 0, 1);
            float drop = isSad ? Math.Clamp(3 - (at - new Vector2(-6, -2)).Length(), 0, 1) : 0;
            var skin = Color.Lerp(new(0.98f, 0.78f, 0.35f), new(0.93f, 0.6f, 0.25f), -at.Y / 28 + 0.5f);
            return Color.Lerp(Color.Lerp(skin, ink, dark), water, drop) with { A = inside };
        }
    }
}
