/*
 * Checks how UILabel picks a font, lays out its text, builds glyph geometry and shares draw calls,
 * on a TextWall that supplies the stage, the panel and the font bundles. A test makes labels with
 * wall.Label, changes their properties, and reads either the laid out quads from QuadsOf or, after
 * stepping the stage, the draw call and its mesh. A quad is a Vector4 of left, bottom, right and
 * top, and spaces and markup have none. Some tests replace the bundle source, so that fonts are
 * missing, and later put it back. Several expected numbers depend on which characters the SDF font
 * lacks: 水 is only in the dynamic font.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;
using static Client.Toolkit.UILabel;

namespace Toolkit.Tests;

public sealed class LabelTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance, and so a new wall, for each test case. The tests that compare
    /// wall.Opened with exact lists or counts need a log that starts empty.
    /// </summary>
    readonly TextWall wall = new();
    public void Dispose() => wall.Dispose();

    [Theory]
    [InlineData("semibold")]
    [InlineData("plain")]
    public void Text_is_as_large_as_its_size_says(string font)
    {
        var small = wall.Label("Lantern 灯", 24, font);
        var large = wall.Label("Lantern 灯", 96, font);
        Assert.InRange(large.width / (float)small.width, 3.8f, 4.2f);
        Assert.Equal((24, 96), (small.height, large.height));
        // Neither remainder can be negative, so a sum of 0 means that both widths are even.
        Assert.Equal(0, small.width % 2 + small.height % 2);

        // A Chinese character fills its square.
        var last = wall.QuadsOf(large)[^1];
        // The last quad belongs to 灯, which at size 96 should be about 96 units wide.
        Assert.InRange(last.Z - last.X, 80, 110);
    }

    [Theory]
    [InlineData(12)]
    [InlineData(20)]
    [InlineData(24)]
    [InlineData(61)]
    [InlineData(120)]
    public void Both_kinds_of_font_have_the_same_base_line_and_spacing(int size)
    {
        var (sdf, pixels) = (wall.Label("HHHH", size), wall.Label("HHHH", size, "plain"));
        // Padding for anti-aliasing: two texels of the font, and one that layout adds.
        float margin = size * 3 / 32f;
        Vector4 first = wall.QuadsOf(sdf)[0], other = wall.QuadsOf(pixels)[0];
        // An SDF quad is larger than its letter by the margin on each side, so the margin is added
        // to the bottom and taken from the top before the two fonts are compared.
        Assert.Equal(other.Y, first.Y + margin, tolerance: size * 0.03f + 0.1f);
        Assert.Equal(other.W, first.W - margin, tolerance: size * 0.03f + 1);
        Vector4 last = wall.QuadsOf(sdf)[^1], otherLast = wall.QuadsOf(pixels)[^1];
        // The distance from the first H to the last adds up three advances, so a small difference
        // in spacing shows three times as large.
        Assert.Equal(otherLast.X - other.X, last.X - first.X, tolerance: 2);
    }

    [Fact]
    public void Letters_are_a_tenth_as_large_with_a_perspective_camera()
    {
        var label = wall.Label("H", 100);
        var flat = wall.QuadsOf(label)[0];
        UICamera.list[0].cachedCamera!.Orthographic = false;
        // The first quads were made for the orthographic camera, so the label is marked as changed
        // before they are read again.
        label.MarkAsChanged();
        var deep = wall.QuadsOf(label)[0];
        Assert.Equal(0.1f, (deep.Z - deep.X) / (flat.Z - flat.X), 0.001f);
        Assert.Equal(0.1f, (deep.W - deep.Y) / (flat.W - flat.Y), 0.001f);
    }

    [Fact]
    public void The_font_that_has_all_characters_is_used()
    {
        var label = wall.Label("灯渡 Lantern");
        wall.Stage.Step();
        Assert.True(label.bitmapFont!.isUsingSDF);
        // 水 is not in the SDF font, so the whole label goes over to the dynamic font, including 灯
        // and 渡, which the SDF font has.
        label.text = "灯渡 水";
        Assert.Null(label.bitmapFont);
        Assert.Equal("semibold", label.trueTypeFont!.Name);
        wall.Stage.Step();
        // The draw call must follow the switch too, or the new glyphs would be drawn with the
        // texture of the old font.
        Assert.Same(label.trueTypeFont.Material, label.drawCall!.baseMaterial);
        label.text = "灯渡";
        Assert.NotNull(label.bitmapFont);
        // The label already has the font that suits its text, so there is nothing to change and
        // the result is false.
        Assert.False(label.AutoChangeFont(false));
    }

    [Fact]
    public void A_label_changes_to_the_art_font_of_its_name_and_back_and_keeps_its_font_where_there_is_none()
    {
        // The variable names mislead: the label called plain has the default font, and the one
        // called both has the font named "plain".
        UILabel both = wall.Label("abc", 20, "plain"), neighbour = wall.Label("abc"), plain = wall.Label("abc");
        var thin = wall.Label("abc", 20, "thin");
        wall.Stage.Step(2);
        int width = both.width;
        both.useArtFont = plain.useArtFont = thin.useArtFont = true;
        // Three letters printed 30 wide, 10 each, show that the art font is in use, while FontName
        // stays "plain". The font "thin" has no art font, so that label keeps its dynamic one.
        Assert.Equal((30, "plain"), (both.printedSize.X, both.FontName));
        Assert.Equal("thin", thin.trueTypeFont!.Name);
        wall.Stage.Step(2);
        // Each vertex of the labels that share a draw call has all streams.
        Assert.True(plain.requireUV2 && neighbour.requireUV2);
        Assert.Equal(3, wall.QuadsOf(plain).Length);
        both.useArtFont = false;
        // The width saved before the change must come back exactly.
        Assert.Equal(width, both.width);
    }

    [Fact]
    public void A_missing_character_without_a_dynamic_font_leaves_the_rest()
    {
        // The delegate is kept in a local because the new one calls it. Through the property the
        // new one would call itself without end.
        var all = wall.Sprites.Game.getbundleInStreamingAsset!;
        wall.Sprites.Game.getbundleInStreamingAsset = path => path.Contains("_sdf") ? all(path) : null;
        var label = wall.Label("灯水渡");
        // Of three characters only 水 is missing, so 灯 and 渡 leave two quads.
        Assert.Equal(2, wall.QuadsOf(label).Length);
    }

    [Fact]
    public void Each_font_is_requested_once_whatever_its_suffix()
    {
        Assert.Same(GetSDFFont("semibold", false), GetSDFFont("semibold_sdf", false));
        // With true neither name gives a font, although the second gives one with false just
        // below. These calls must not make a bundle open twice.
        Assert.Null(GetSDFFont("semibold", true));
        Assert.Null(GetSDFFont("semibold_bitmap", true));
        Assert.NotNull(GetSDFFont("semibold_bitmap", false));
        // A failed request is remembered as well: "none" is asked for twice but stands once in the
        // list below.
        Assert.Null(GetDynamicFont("none"));
        Assert.Null(GetDynamicFont("none"));
        Assert.Equal(["semibold_sdf", "semibold_bitmap", "none"], wall.Opened);
    }

    [Fact]
    public void A_pooled_draw_call_keeps_no_old_glyphs()
    {
        var label = wall.Label("Lantern");
        wall.Stage.Step();
        // The draw call is kept in a local so that its mesh can still be examined after the label
        // has been switched off.
        var drawCall = label.drawCall!;
        label.GameObject.Active = false;
        wall.Stage.Step();
        Assert.Equal(0, drawCall.mesh!.VertexCount);
    }

    [Fact]
    public void Missing_fonts_are_looked_for_again_only_after_an_update()
    {
        var open = wall.Sprites.Game.getbundleInStreamingAsset;
        wall.Sprites.Game.getbundleInStreamingAsset = path => { wall.Opened.Add(path); return null; };
        var told = new List<string>();
        // Log.Received is static, so the handler is removed in the finally block. Left in place,
        // it would go on collecting lines from later tests.
        Log.Received += Hear;
        try
        {
            var labels = Enumerable.Range(0, 20).Select(i => wall.Label("lantern " + i)).ToArray();
            wall.Stage.Step();
            // Twenty labels share two requests, one for the SDF font and one for the dynamic font.
            Assert.Equal(2, wall.Opened.Count);
            // The search for "ont" matches both "Font" and "font". At most six lines means that
            // the labels do not each report the missing font.
            Assert.InRange(told.Count(static line => line.Contains("ont")), 1, 6);

            wall.Sprites.Game.getbundleInStreamingAsset = open;
            // Putting the bundle source back is not enough, since failed requests are remembered
            // until this call.
            LookForMissingFonts();
            // The text "lantern 0" has nine characters, and the space has no quad, which leaves
            // eight.
            Assert.Equal(8, wall.QuadsOf(labels[0]).Length);
            Assert.True(GetSDFFont("semibold", false) != null && GetDynamicFont("semibold") != null);
        }
        finally { Log.Received -= Hear; }

        void Hear(string text, string trace, LogKind kind) => told.Add(text);
    }

    [Fact]
    public void A_label_gets_its_missing_font_later_and_keeps_one_that_a_script_has_given_it()
    {
        var open = wall.Sprites.Game.getbundleInStreamingAsset!;
        wall.Sprites.Game.getbundleInStreamingAsset = path => path.Contains("plain") ? null : open(path);
        // Only late is still waiting for its font at the end. The other three get a font from the
        // test: numbers and given before the first step, changed after it.
        UILabel late = wall.Label("a", font: "plain"), numbers = wall.Label("1"), given = wall.Label("a", font: "plain"), changed = wall.Label("a");
        var squares = TextWall.Squares();
        numbers.bitmapFont = squares;
        // The font comes from a system path, so the test throws on a machine without this file.
        var own = new Font("own", File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"));
        given.trueTypeFont = own;
        wall.Stage.Step();
        // Without "plain" the label falls back to "semibold", which must not count as a font that
        // a script has chosen.
        Assert.Equal("semibold", late.trueTypeFont!.Name);
        changed.trueTypeFont = own;

        wall.Sprites.Game.getbundleInStreamingAsset = open;
        LookForMissingFonts();
        Assert.Equal("plain", late.trueTypeFont.Name);
        Assert.Same(squares, numbers.bitmapFont);
        Assert.Same(own, given.trueTypeFont);
        Assert.Same(own, changed.trueTypeFont);
    }

    [Fact]
    public void Labels_with_different_effects_share_a_material_and_a_draw_call()
    {
        var (red, shaded) = (wall.Label("red"), wall.Label("shaded"));
        red.effectStyle = Effect.Outline;
        red.effectColor = Color.Red;
        shaded.effectStyle = Effect.Shadow;
        shaded.effectColor = Color.Green;
        shaded.effectDistance = new(2, 3);
        shaded.effectUnderlayDilate = 0.5f;
        wall.Stage.Step(2);
        // Sharing works because the effect settings are in the vertices and not in the material.
        Assert.Same(red.material, shaded.material);
        Assert.Same(red.drawCall, shaded.drawCall);
        // The first three parts of uv3 are the effect colour, here red.
        Assert.Equal(new Vector4(1, 0, 0, 6), red.geometry.uv3s[0]);
        Assert.Equal(new Vector3(1, -1, 0), red.geometry.norms[0]);
        Assert.Equal(new Vector4(0, 1, 0, 0), shaded.geometry.uv3s[0]);
        // The normal carries the effect distance (2, 3) and then the dilation 0.5.
        Assert.Equal(new Vector3(2, 3, 0.5f), shaded.geometry.norms[0]);
    }

    [Fact]
    public void New_widgets_lie_above_older_ones_also_when_the_material_of_a_font_has_been_renewed()
    {
        var label = wall.Label("a");
        var sprite = Sprite(1);
        wall.Stage.Step(2);
        // The material expires between the two labels, so later is the first one made after the
        // renewal.
        SdfMaterialPool.ExpireAll();
        var later = wall.Label("b");
        later.depth = 1;
        wall.Stage.Step(2);
        var top = Sprite(2);
        wall.Stage.Step(2);
        // Both later and sprite have depth 1. The label comes first, next to the one whose font it
        // shares, although it was made after the sprite.
        Assert.Equal([label, later, sprite, top], wall.Sprites.Screen.Panel.drawCalls.SelectMany(static call => call.widgets));

        // Builds an atlas of its own for each sprite, so a sprite cannot share the material of
        // another.
        UIWidget Sprite(int depth)
        {
            var made = wall.Sprites.Sprite(wall.Sprites.Atlas(SpriteWall.SpriteData("s", 0, 0, 8, 8)), "s");
            made.depth = depth;
            return made;
        }
    }

    /// <summary>
    /// The number of copies includes the text itself: Outline has 4 + 1 = 5 and Outline8 has 8 + 1
    /// = 9. Outline16 and Outline32 have one more still, 18 and 34.
    /// </summary>
    [Theory]
    [InlineData(Effect.None, 1)]
    [InlineData(Effect.Shadow, 2)]
    [InlineData(Effect.Outline, 5)]
    [InlineData(Effect.Outline8, 9)]
    [InlineData(Effect.Outline16, 18)]
    [InlineData(Effect.Outline32, 34)]
    [InlineData(Effect.OutlineAndShadow, 2)]
    public void A_dynamic_font_draws_effects_as_copies_below_the_text(Effect effect, int copies)
    {
        var label = wall.Label("ab", 24, "plain");
        label.effectStyle = effect;
        label.effectColor = Color.Red;
        label.color = Color.Green;
        var quads = wall.QuadsOf(label);
        // Two letters give two quads a copy, so Outline has 10 quads.
        Assert.Equal(2 * copies, quads.Length);
        // Copies at the same place would hide each other, so for the smaller counts each quad must
        // be different.
        if (copies < 10) Assert.Equal(quads.Length, quads.Distinct().Count());
        // Later vertices are drawn over earlier ones, so the text colour must come last and the
        // effect colour first.
        Assert.Equal((Color32)Color.Green, label.geometry.cols[label.geometry.cols.size - 1]);
        if (copies == 1) return;
        Assert.Equal((Color32)Color.Red, label.geometry.cols[0]);
        // A shadow lies to the lower right of the text, an outline on all sides.
        var (a, b) = (quads[^2], quads[^1]);
        // The last two quads are the text itself. The first copy of the letter a lies one unit to
        // the right of it and one below.
        Assert.Equal((a.X + 1, a.Y - 1), (quads[0].X, quads[0].Y));
        bool isOutline = copies > 2;
        // Comparing with isOutline checks both ways: an outline must reach beyond the text on the
        // left and at the top, and a shadow must not.
        Assert.Equal(isOutline, quads.Min(static quad => quad.X) < a.X - 0.9f);
        Assert.Equal(isOutline, quads.Max(static quad => quad.W) > b.W + 0.9f);
    }

    [Fact]
    public void More_outlined_letters_than_a_mesh_holds_are_drawn_in_order()
    {
        // Outline32 makes 34 quads a letter, so each label has 100 * 34 * 4 = 13,600 vertices and
        // the twelve have 163,200, which must be split among several meshes.
        var labels = Enumerable.Range(0, 12).Select(_ => wall.Label(new string('a', 100), 20, "plain")).ToArray();
        foreach (var label in labels) label.effectStyle = Effect.Outline32;
        wall.Stage.Step(2);
        AssertDrawn(calls: 4);

        // One label grows to three times its size, one shrinks to a letter and one is added, so
        // the limits between the draw calls have to move.
        labels[5].text = new string('a', 300);
        labels[0].text = "a";
        wall.Label("a", 20, "plain");
        wall.Stage.Step(2);
        AssertDrawn(calls: 5);

        // A callback closes the panel meanwhile.
        labels[4].onDrawCallChanged = _ => wall.Panel.Active = false;
        labels[3].text = new string('a', 400);
        wall.Stage.Step();
        Assert.Equal(0, wall.Sprites.Screen.Panel.drawCallCount);

        // The widgets of the draw calls, joined in order, must equal the panel's list, so none is
        // lost, doubled or moved. The vertex count shows that each mesh holds its own widgets
        // completely.
        void AssertDrawn(int calls)
        {
            var drawn = wall.Sprites.Screen.Panel.drawCalls;
            Assert.Equal(calls, drawn.size);
            Assert.Equal(wall.Sprites.Screen.Panel.widgets, drawn.SelectMany(static call => call.widgets));
            Assert.All(drawn, static call => Assert.Equal(call.widgets.Sum(static widget => widget.geometry.verts.size), call.mesh!.VertexCount));
        }
    }

    [Theory]
    [InlineData("[b]", 2000, Effect.None)]
    [InlineData("", 500, Effect.Outline32)]
    public void The_copies_of_the_letters_of_a_long_text_take_little_memory(string code, int letters, Effect effect)
    {
        var label = wall.Label("a", 20, "plain");
        label.effectStyle = effect;
        wall.Stage.Step(2);
        // The label has been drawn once already, so the cost of its font and first draw call is
        // not counted.
        long before = GC.GetAllocatedBytesForCurrentThread();
        label.text = code + new string('a', letters);
        wall.Stage.Step();
        // With Outline32, 500 letters make 500 * 34 * 4 = 68,000 vertices, so the limit allows
        // somewhat under 600 bytes for each.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 40_000_000);
    }

    [Fact]
    public void Text_and_rectangle_fit_each_other_as_the_overflow_method_says()
    {
        var label = wall.Label("one two three four five", 30);
        label.overflowMethod = Overflow.ResizeHeight;
        label.width = 150;
        // A width of 150 breaks the text into three lines, and the height follows as 3 * 30 = 90.
        Assert.Equal(3, label.processedText.Split('\n').Length);
        Assert.Equal((150, 90), (label.width, label.height));

        // Here the rectangle stays and the text gives way: it shrinks until it fits on one line of
        // height 20.
        label.overflowMethod = Overflow.ShrinkContent;
        label.height = 20;
        Assert.DoesNotContain('\n', label.processedText);
        Assert.Equal((150, 20), (label.width, label.height));
        var quads = wall.QuadsOf(label);
        // The limits are a little wider than the rectangle because SDF quads include padding
        // around the letters.
        Assert.True(quads.Max(static quad => quad.Z) <= 152);
        Assert.InRange(quads.Max(static quad => quad.W) - quads.Min(static quad => quad.Y), 6, 22);

        label.overflowMethod = Overflow.ClampContent;
        // A height of 30 has room for one line at font size 30, so the text is cut off after the
        // first.
        label.height = 30;
        Assert.Equal("one two", label.processedText);

        label.overflowMethod = Overflow.ResizeFreely;
        label.text = "one\non";
        Assert.InRange(label.width, 40, 60);
        // The line break gives two lines of 30.
        Assert.Equal(60, label.height);
    }

    [Fact]
    public void A_label_of_a_layout_has_the_size_of_its_text_before_its_first_frame()
    {
        // Built directly as a component and not through wall.Label, and measured before any step,
        // as layout code would do it.
        var made = new GameObject("words", wall.Panel.Transform).Add<UILabel>();
        made.mFontName = "semibold";
        made.Wrap("one two three four", out string wrapped);
        Assert.Equal("one two three\nfour", wrapped);
        made.text = "one two three four";
        made.multiLine = false;
        Assert.Equal((100, 100), (made.width, made.height));
        made.multiLine = true;
        made.overflowMethod = Overflow.ResizeFreely;
        made.text = "a\na";
        // Two lines at size 16 make a height of 32.
        Assert.Equal((10, 32), (made.width, made.height));

        // The copy of a label that is shown needs the other font.
        wall.Stage.Step(2);
        var copy = made.GameObject.Clone(wall.Panel.Transform).Get<UILabel>()!;
        copy.text = "水水水";
        // 水 is 16 wide at size 16, so three are 48. The size must be right at once, without a step
        // after the change of font.
        Assert.Equal((48, 16), (copy.width, copy.height));
    }

    /// <summary>
    /// Sizes are kept between 0 and 256.
    /// </summary>
    [Theory]
    [InlineData(300, 256)]
    [InlineData(-4, 0)]
    public void Font_sizes_have_limits(int given, int kept)
    {
        var label = wall.Label("a");
        label.fontSize = given;
        Assert.Equal(kept, label.fontSize);
        // Nothing is asserted after this step. It is here because drawing at either limit, size 0
        // included, must not throw.
        wall.Stage.Step();
    }

    [Fact]
    public void Touched_words_and_links_are_found()
    {
        var label = wall.Label("say [url=wave]hello there[/url] now, friend", 20);
        var places = wall.QuadsOf(label);
        Vector2 Middle(int quad) => new((places[quad].X + places[quad].Z) / 2, (places[quad].Y + places[quad].W) / 2);
        // The quads skip spaces and markup: "say" has 0 to 2 and "hello" 3 to 7, so 4 is the e of
        // "hello". After "there", 14 is the o of "now".
        Assert.Equal("wave", label.GetUrlAtPosition(Middle(4)));
        Assert.Equal("hello", label.GetWordAtPosition(Middle(4)));
        Assert.Null(label.GetUrlAtPosition(Middle(0)));
        Assert.Null(label.GetUrlAtPosition(Middle(14)));
        // The comma after "now" is not part of the word.
        Assert.Equal("now", label.GetWordAtPosition(Middle(14)));
        Assert.Null(label.GetWordAtPosition(new Vector2(5, -500)));
        // The new text has no link, and the old one must not be found any more.
        label.text = "short";
        Assert.Null(label.GetUrlAtCharacterIndex(0));
    }

    [Fact]
    public void The_caret_moves_from_line_to_line()
    {
        var label = wall.Label("abcd\nabcd\nab", 20);
        // The lines start at 0, 5 and 10, with breaks at 4 and 9. Index 1 is column 1, which is
        // index 6 in the second line.
        Assert.Equal(6, label.GetCharacterIndex(1, KeyCode.DownArrow));
        Assert.Equal(1, label.GetCharacterIndex(6, KeyCode.UpArrow));
        // There is no line above the first, so the caret goes to the start of the text.
        Assert.Equal(0, label.GetCharacterIndex(1, KeyCode.UpArrow));
        Assert.Equal(5, label.GetCharacterIndex(7, KeyCode.Home));
        // End stops before the line break, at 9, and not at the start of the next line.
        Assert.Equal(9, label.GetCharacterIndex(7, KeyCode.End));
        // There is no line below the last, so the caret goes to the end of the text, index 12.
        Assert.Equal(12, label.GetCharacterIndex(11, KeyCode.DownArrow));
    }

    [Fact]
    public void Labels_keep_their_glyphs_when_the_font_texture_is_rebuilt()
    {
        var label = wall.Label("水", 40, "plain");
        wall.Label("火", 40, "plain");
        var before = wall.Sprites.QuadsOf(label)[0].Uv;
        // Four hundred more characters at size 40 make the font rebuild its texture, which moves
        // the glyphs already in it.
        label.trueTypeFont!.RequestCharacters(string.Concat(Enumerable.Range('一', 400).Select(static code => (char)code)), 40);
        // No step comes in between, so the mesh must have the new coordinates as soon as the
        // request returns.
        var after = label.drawCall!.mesh!.GetStream<Vector2>(VertexStream.Uv0);
        Assert.NotEqual(before.Z, after[2].X);
        // Both labels are in one mesh with four vertices a letter. Corner 2 is the top right of
        // the first letter, and 2 + 4 = 6 that of the second.
        foreach (var (letter, corner) in new[] { ('水', 2), ('火', 6) })
        {
            Assert.True(label.trueTypeFont.TryGetCharacter(letter, 40, FontStyle.Normal, out var info));
            Assert.Equal(info.UvTopRight, after[corner]);
        }
    }

    [Fact]
    public void Silent_labels_are_laid_out_when_they_are_drawn()
    {
        var label = CreateSilence(wall.Panel, "quiet", 20, "semibold");
        wall.Stage.Step();
        int width = label.width;
        // Stores the text without laying it out, so the width stays old until the label is marked
        // as changed and its quads are made.
        label.SilenceSetText("silence");
        Assert.Equal(width, label.width);
        label.MarkAsChanged();
        Assert.Equal(7, wall.QuadsOf(label).Length);
        Assert.NotEqual(width, label.width);
        // The change to the dynamic font has to happen during this late layout too.
        label.SilenceSetText("水水");
        label.MarkAsChanged();
        Assert.Equal(2, wall.QuadsOf(label).Length);
        label = CreateSilence(wall.Panel, "水", 20, "semibold");
        Assert.Single(wall.QuadsOf(label));
    }

    [Fact]
    public void Translucent_letters_stay_translucent_when_the_label_fades()
    {
        var label = wall.Label("a[80]b");
        wall.Stage.Step();
        label.alpha = 0.5f;
        wall.Stage.Step();
        // Each letter has four vertices, so index 4 is the first of b. The code [80] is 128 in
        // decimal: a gets 255 * 0.5, rounded to 128, and b gets 128 * 0.5 = 64.
        Assert.Equal([128, 64], new[] { label.geometry.cols[0].A, label.geometry.cols[4].A }.Select(static alpha => (int)alpha));
    }

    [Theory]
    [InlineData("[80]ab", 1f)]
    [InlineData("[ffffff80]ab", 1f)]
    [InlineData("[80]ab", 0.0015f)]
    public void An_alpha_code_that_covers_the_whole_text_survives_a_fade(string text, float startAlpha)
    {
        var label = wall.Label(text);
        // At 0.0015 the alpha of a vertex rounds to 0, so the value of the code can no longer be
        // worked out from the stored colours.
        label.alpha = startAlpha;
        wall.Stage.Step(2);
        label.alpha = 0.9f;
        wall.Stage.Step();
        // 128 * 0.9 = 115.2, which is stored as 115.
        Assert.Equal(115, label.geometry.cols[0].A);
    }

    [Theory]
    [InlineData(FontStyle.Bold, "")]
    [InlineData(FontStyle.Normal, "[b]")]
    public void Bold_text_stays_on_the_line_that_was_measured_for_it(FontStyle style, string code)
    {
        // The fixed seed gives the same texts in each run, so a failure can be repeated.
        var random = new Random(3);
        for (int i = 0; i < 200; i++)
        {
            var label = wall.Label(code + random.GetString("abcdefgHMW", random.Next(20, 60)), random.Next(20, 60));
            label.fontStyle = style;
            // The text has no spaces, so it should stay on one line. A last letter that had
            // wrapped would start near the left edge and not in the right half.
            Assert.True(wall.QuadsOf(label)[^1].X > label.width / 2, label.text);
            EngineObject.DestroyNow(label.GameObject);
        }
    }

    [Fact]
    public void A_long_word_is_broken_and_not_shrunk_where_there_is_room()
    {
        var label = wall.Label("HHHHHHHH", 30);
        var natural = wall.QuadsOf(label)[0];
        label.overflowMethod = Overflow.ShrinkContent;
        label.SetDimensions(100, 200);
        var quads = wall.QuadsOf(label);
        // The height of the first letter is unchanged, so the text was not shrunk. Breaking it was
        // enough, as a height of 200 holds six lines of 30.
        Assert.Equal(natural.W - natural.Y, quads[0].W - quads[0].Y, 0.01f);
        Assert.InRange(quads.Max(static quad => quad.Z), 50, 105);
    }

    [Fact]
    public void The_printed_size_is_that_of_the_text_and_not_of_the_rectangle()
    {
        var label = wall.Label("", 20);
        label.overflowMethod = Overflow.ClampContent;
        label.SetDimensions(300, 200);
        label.bitmapFont = TextWall.Squares();
        label.useArtFont = true;
        label.text = "abc\nd";
        // The longest line has three letters of 10, and two lines of 20 make 40. The rectangle is
        // 300 by 200 and must not matter.
        Assert.Equal<object>(new Vector2(30, 40), label.printedSize);
    }

    [Theory]
    [InlineData("ab")]
    [InlineData("水水")]   // only the dynamic font has it
    public void A_label_that_was_empty_during_a_font_switch_draws_its_old_text_again(string text)
    {
        var label = wall.Label(text);
        wall.Stage.Step();
        label.text = "";
        // The fonts are switched while the label has no text to lay out. When the same text
        // returns, it must still get both of its quads.
        UILabelSDFExt.SwitchFont();
        label.text = text;
        Assert.Equal(2, wall.QuadsOf(label).Length);
    }

    [Fact]
    public void A_blinking_label_adds_its_colour_to_that_of_markup_and_bitmap_glyphs()
    {
        var (coded, painted) = (wall.Label("a[ff0000]b"), wall.Label(""));
        var squares = TextWall.Squares();
        squares.material = new Material(ResCommon.FindShader("Unlit/Transparent Colored")) { MainTexture = new Texture(64, 64) };
        painted.useArtFont = true;
        painted.bitmapFont = squares;
        painted.text = "a";
        coded.color = Color.Blue;
        wall.Stage.Step(2);

        coded.Blink = painted.Blink = true;
        wall.Stage.Step(2);
        // Blinking adds the label colour: the red of the markup plus blue gives (1, 0, 1), and the
        // plain letter stays blue.
        Assert.Equal([Color.Blue, new Color(1, 0, 1)], new Color32[] { coded.geometry.cols[0], coded.geometry.cols[4] });
        // A label with bitmap glyphs blinks through another shader, whose name has the ending
        // _Blink.
        Assert.Equal("Unlit/Transparent Colored_Blink", painted.drawCall!.dynamicMaterial!.Shader.Name);

        coded.Blink = painted.Blink = false;
        wall.Stage.Step(2);
        // Without blinking the colours are multiplied, and red times blue is black.
        Assert.Equal((Color32)Color.Black, coded.geometry.cols[4]);
        Assert.Equal("Unlit/Transparent Colored", painted.drawCall!.dynamicMaterial!.Shader.Name);
    }

    [Fact]
    public void Scripts_make_and_change_labels()
    {
        wall.Sprites.Screen.BindScripts();
        var scripts = wall.Sprites.Screen.Scripts;
        // The script sets enum properties as plain numbers and then calls hear for each listed
        // method that is not a function.
        scripts.Run("""
            local root = EbonEngine.GameObject.Find('UI Root')
            local label = UILabel.Create(root, 'one two', 20)
            label.overflowMethod, label.effectStyle, label.effectColor = 3, 2, Color.New(1, 0, 0, 1)
            label.width, label.alignment, label.FontName = 40, 2, 'semibold'
            local lines = label.processedText:gsub('\n', '/')
            hear(lines, label.height, label.quadsPerCharacter, label.mFontName, UILabelSDFExt.ID_MainTex)
            for name in ([[ChangeFontParent SetFontShadow GetSides Create MakePixelPerfect AssumeNaturalSize GetCharacterIndexAtPosition
                GetWordAtPosition GetWordAtCharacterIndex GetUrlAtPosition GetUrlAtCharacterIndex GetCharacterIndex ApplyShadow
                CalculateOffsetToFit SetCurrentProgress SetCurrentPercent SetCurrentSelection Wrap UpdatePentoText MarkMatDirty]]):gmatch('%a+') do
                if type(label[name]) ~= 'function' then hear('no function', name) end
            end
            """);
        // A single entry means that no method was missing. The height 40 is two lines of 20, and
        // the 5 is the number of quads a letter has with Outline.
        Assert.Equal(["one/two,40,5,semibold,_MainTex"], scripts.Heard);
        var made = GameObject.Find("UI Root/Label")!.Get<UILabel>()!;
        Assert.Equal((PentoText.Alignment.Center, Color.Red), (made.alignment, made.effectColor));
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("ab", true)]
    public void A_label_whose_new_text_grows_the_font_texture_is_drawn_once(string before, bool laidOutDuringFill)
    {
        const string text = "一二三四五六七八九十百千";
        var label = wall.Label(before, 100, "plain");
        wall.Stage.Step(3);
        // The texture grows at different moments: silent text is laid out only while the stage
        // draws it, the other case sets the text directly.
        if (laidOutDuringFill)
        {
            label.SilenceSetText(text);
            label.MarkAsChanged();
        }
        else label.text = text;
        wall.Stage.Step();
        Assert.NotNull(label.drawCall);
        // Twelve characters need 48 vertices. More would mean that a layout interrupted by the
        // rebuild had left its glyphs in the mesh.
        Assert.Equal(text.Length * 4, label.drawCall.mesh!.Vertices.Length);
    }

    [Fact]
    public void A_label_with_premultiplied_alpha_fades_all_its_channels()
    {
        var squares = TextWall.Squares();
        // Nothing in this shader but its name says that its alpha is premultiplied.
        var shader = Shader.Parse("shader \"Premultiplied\"\nfragment\n    void main() { outColor = vec4(1.0); }", "test");
        squares.material = new Material(shader) { MainTexture = new Texture(64, 64) };
        var label = wall.Label("");
        label.useArtFont = true;
        label.bitmapFont = squares;
        label.text = "a";
        label.color = Color.White;
        wall.Stage.Step(3);
        label.alpha = 0.5f;
        wall.Stage.Step();
        var color = label.geometry.cols[0];
        // White at half alpha is 127.5 in each channel, so both ways of rounding are accepted.
        Assert.All([color.R, color.G, color.B, color.A], static channel => Assert.InRange(channel, 127, 128));
    }

    [Fact]
    public void An_unchanged_label_allocates_nothing()
    {
        for (int i = 0; i < 50; i++) wall.Label("灯 Lantern");
        // Four steps let the first layout and the draw calls settle, so that only the cost of idle
        // steps is measured.
        wall.Stage.Step(4);
        long before = GC.GetAllocatedBytesForCurrentThread();
        wall.Stage.Step(10);
        // The limit is exactly zero, so even one small object in ten steps makes the test fail.
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
