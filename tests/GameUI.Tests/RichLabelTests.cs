/*
 * Checks how rich labels turn markup into lines of text and sprite pieces, and how those pieces
 * look, load, react to touch and get reused. Most tests show a text on a ChatWall, step its stage
 * so that the label can lay itself out, and then read the pieces back or join them into a string
 * of lines. Changes to a label take effect in a later step, so assertions follow a step. Script
 * callbacks are recorded, and reading the record also empties it, so each check sees what came
 * since the previous one. The second class loads fonts and atlases from packed game files in place
 * of the wall.
 */
using System.Numerics;
using Client.GameUI;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

public sealed class RichLabelTests : IDisposable
{
    readonly ChatWall wall = new();

    public void Dispose() => wall.Dispose();

    /// <summary>
    /// In the expected strings a bar separates lines and a name in parentheses is a sprite. Ten
    /// characters fill a line here, and a space may hang over the end, as after "aaaa bbbbb". A
    /// word keeps together across elements: "defghij" in the eighth row is made of three parts, and
    /// its 7 letters after the 4 of "abc " would make 11, so all of it moves down. A word longer
    /// than a line is split, at an element border if one is near enough, as in "cdefgh|ijklmn".
    /// </summary>
    [Theory]
    [InlineData("hello world", "hello |world")]
    [InlineData("abcdefghijklm", "abcdefghij|klm")]
    [InlineData("aaaa bbbbb cc", "aaaa bbbbb |cc")]
    [InlineData("中文中文中文中文中文中文", "中文中文中文中文中文|中文")]
    [InlineData("abc中文中文中文中文中文", "abc中文中文中文中|文中文")]
    [InlineData("<s>ab</s> cdefghijk", "[s]ab[/s] |cdefghijk")]
    [InlineData("abc <font>defghi</font>, j", "abc |defghi, j")]
    [InlineData("abc de<font>fg</font>hij k", "abc |defghij k")]
    [InlineData("abcd <font>efghi</font> jk", "abcd efghi |jk")]
    [InlineData("ab <font>cdefgh</font>ijklmn op", "ab cdefgh|ijklmn op")]
    [InlineData("ab <font>cdefg</font><font>hijklm</font><font>no</font>", "ab cdefg|hijklmno")]
    [InlineData("xyz <font>abcdžef</font><font>ghijk</font>", "xyz |abcdžef|ghijk")]
    [InlineData("a [<font>bcdef</font>][<font>ghijk</font>]", "a [bcdef][|ghijk]")]
    [InlineData("abcd<font>efgh</font>[<font>ij</font>],<font>klm</font>", "abcdefgh|[ij],klm")]
    [InlineData("<font>abcdefg</font>,hijk lm", "abcdefg,|hijk lm")]
    [InlineData("abcd <event id='1'>efg</event><event id='2'>hij</event>, m", "abcd efg|hij, m")]
    [InlineData("ab<font>cd</font>ef<font>ghi</font>j<font>k</font>", "abcdefghij|k")]
    [InlineData("中文中，<font>abcdefghijk</font>", "中文中，|abcdefghij|k")]
    [InlineData("中文<font>abcd</font>，efgh", "中文abcd，|efgh")]
    [InlineData("abcdefghij          k", "abcdefghij |         k")]
    [InlineData("abcd efgh ij", "abcd efgh |ij")]
    [InlineData("a\\nb<br>c", "a|b|c")]
    [InlineData("abcdefghi<sprite atlas='faces' sprite='smile'/>j", "abcdefghi|(smile)j")]
    [InlineData("a<sprite atlas='faces' sprite='smile' width='101' height='9'/>b", "a|b")]
    [InlineData("ab<sprite atlas='faces'/>c<sprite></sprite>", "abc")]
    public void Text_and_sprites_are_wrapped_into_lines(string text, string lines) => Assert.Equal(lines, ChatWall.Lines(wall.Show(text)));

    [Fact]
    public void Lines_are_stacked_and_aligned_in_the_label()
    {
        // Positions are the centres of the pieces. The 40 wide "abcd" lies at x 20, and the 30
        // wide sprite at 15 is followed by the 20 wide "ef" at 40.
        var label = wall.Show("abcd<br><br><sprite atlas='faces' sprite='smile' width='30' height='40'/>ef", 200);
        Assert.Equal([new(20, -10, 0), new(15, -62, 0), new(40, -52, 0)], Places());

        // The last line is 50 wide, so at the right of 200 units it starts at 150, which puts the
        // sprite at 165 and the text at 190. Centred it starts at 75, giving 90 and 115. The
        // larger interval moves it down by 20, which is 10 for each of the two gaps above.
        label.align = UIHAlign.UIAlign_AtRight;
        label.lineInterval = 12;
        wall.Stage.Step();
        Assert.Equal([new(180, -10, 0), new(165, -82, 0), new(190, -72, 0)], Places());
        label.align = UIHAlign.UIAlign_AtCenter;
        wall.Stage.Step();
        Assert.Equal([new(100, -10, 0), new(90, -82, 0), new(115, -72, 0)], Places());

        // Sorting puts the first line in front and the rest from left to right, so the comparison
        // does not depend on the order in which pieces are created.
        Vector3[] Places() => [.. ChatWall.Pieces(label).Select(static piece => piece.Transform.LocalPosition)
            .OrderByDescending(static place => place.Y is -10 ? 1 : 0).ThenBy(static place => place.X)];
    }

    [Fact]
    public void Characters_that_a_font_lacks_are_drawn_with_the_dynamic_one()
    {
        var label = wall.Show("až燈b<depth value='4'>c</depth><depth value='-4'>d</depth>", 400);
        Assert.Equal("až燈bcd", ChatWall.Lines(label));
        // The text splits into five pieces: "a", "ž", "燈b", "c" and "d". Just the second one has
        // no bitmap font.
        var words = ChatWall.Pieces(label).Cast<UILabel>().OrderBy(static piece => piece.Transform.LocalPosition.X).ToArray();
        Assert.Equal([true, false, true, true, true], words.Select(static piece => piece.bitmapFont is not null));
        // Plain text lies 2 above its label. A depth element gives its value plus 3, so 4 becomes
        // 7 and -4 becomes -1.
        Assert.Equal([2, 2, 2, 7, -1], words.Select(piece => piece.depth - label.depth));
    }

    [Fact]
    public void Markup_elements_style_the_text()
    {
        // The elements cover valid and unusable attributes. Text in a missing font is left out,
        // while an unreadable colour or size falls back to white and 20. A tweencolor with a
        // single colour adds no animation; with two it does, also inside a tweenletter.
        var label = wall.Show("<font color='#ff8000'><u><b><i>ab</i></b></u></font><stroke type='20' color='#00ff0080' size='3'>"
            + "<gradient top='#ff0000' bottom='#0000ff'>cd</gradient></stroke><font name='missing'>dropped</font>"
            + "<font color='#zzzzzz' size='big'>e</font><tweencolor color='#ffffff'>f</tweencolor>"
            + "<tweenletter><tweencolor color='#ffffff' color='#000000'>g</tweencolor></tweenletter>", 400);
        var words = ChatWall.Pieces(label).Cast<UILabel>().OrderBy(static piece => piece.Transform.LocalPosition.X).ToArray();
        Assert.Equal(["[u][b][i]ab[/i][/b][/u]", "cd", "e", "f", "g"], words.Select(static piece => piece.text));
        Assert.Equal(new(255, 128, 0), (Color32)words[0].color);
        Assert.Equal((UILabel.Effect.Outline16, new Vector2(3), true, Color.Red, Color.Blue),
            (words[1].effectStyle, words[1].effectDistance, words[1].applyGradient, words[1].gradientTop, words[1].gradientBottom));
        Assert.Equal(new(0, 255, 0, 128), (Color32)words[1].effectColor);
        Assert.Equal((20, Color.White), (words[2].fontSize, words[2].color));
        Assert.Null(words[3].Get<TweenColorLetters>());
        Assert.True(words[4].Get<TweenColorLetters>() is not null && words[4].Get<TweenLetters>() is not null);
    }

    [Fact]
    public void Text_can_have_a_shadow_stand_lower_in_its_line_or_at_a_place_of_its_own()
    {
        var label = wall.Show("<font size='40'>a</font><shadow color='#0000ff' size='2'>b</shadow><font align='center'>c</font>"
            + "<font align='bottom'>d</font><position x='150' y='-70'>e</position>", 400);
        // Sorting by text gives the order a to e, whatever the positions are.
        var words = ChatWall.Pieces(label).Cast<UILabel>().OrderBy(static piece => piece.text).ToArray();
        Assert.Equal((UILabel.Effect.Shadow, Color.Blue, new Vector2(2)), (words[1].effectStyle, words[1].effectColor, words[1].effectDistance));
        // The 40 high "a" sets the height of the line. The 20 high pieces have their centre at -10
        // by default, at -20 when centred and at -30 at the bottom. The last piece takes its y
        // from the position element.
        Assert.Equal([-20, -10, -20, -30, -70], words.Select(static piece => piece.Transform.LocalPosition.Y));
        Assert.Equal(150, words[4].Transform.LocalPosition.X);
    }

    [Fact]
    public void A_label_in_an_empty_object_lies_above_a_background_at_depth_0()
    {
        // The row has no widgets from which a depth could be taken, so the label has to come out
        // at 1 by itself.
        var row = new GameObject("row", wall.Panel.Transform);
        Assert.Equal(1, UIRichlabel.Create(row, "a", 100, 20).depth);
    }

    [Fact]
    public void Text_outside_of_any_element_has_the_size_colour_and_outline_of_its_label()
    {
        var label = wall.Show("a");
        label.mFontSize = 30;
        label.mTextColor = Color.Red;
        label.mOutlineColor = Color.Black;
        label.text = "b<font size='40'>c</font>d";
        wall.Stage.Step(2);
        var words = ChatWall.Pieces(label).Cast<UILabel>().OrderBy(static piece => piece.Transform.LocalPosition.X).ToArray();
        Assert.Equal([("b", 30), ("c", 40), ("d", 30)], words.Select(static piece => (piece.text, piece.fontSize)));
        // The middle piece is included: an element that sets just the size still takes the colour
        // and outline from the label.
        Assert.All(words, static piece => Assert.Equal((Color.Red, UILabel.Effect.Outline, Color.Black), (piece.color, piece.effectStyle, piece.effectColor)));
    }

    [Fact]
    public void The_old_text_stays_until_the_atlases_of_the_new_one_are_loaded()
    {
        var label = wall.Show("old");
        // Requests for atlases are collected here and completed by hand, so the test decides when
        // and in which order loading ends.
        var waiting = new List<voidDelegate>();
        wall.AtlasesAsked = waiting.Add;
        label.text = "one<sprite atlas='faces' sprite='smile'/>";
        wall.Stage.Step();
        label.text = "two<sprite atlas='faces' sprite='wink'/>";
        wall.Stage.Step();
        // This completes the request of the text that has been replaced meanwhile. Neither "one"
        // nor an unfinished "two" may appear now.
        waiting[0]();
        wall.Stage.Step(2);
        Assert.Equal("old", ChatWall.Lines(label));
        waiting[1]();
        wall.Stage.Step(2);
        Assert.Equal("two(wink)", ChatWall.Lines(label));
        // A sprite without a width or height in its markup is 20 by 20 here.
        Assert.Equal((20, 20), ChatWall.Pieces(label).OfType<UISprite>().Select(static sprite => (sprite.width, sprite.height)).Single());
    }

    [Fact]
    public void Pieces_are_reused_and_unused_ones_do_not_count_towards_the_bounds()
    {
        // This text needs a background, four text pieces and a sprite with two frames. The third
        // text needs the same set, which is what makes the comparison of widgets below possible.
        var label = wall.Show("<event id='1'><bg atlas='faces' sprite='smile' width='60'>a</bg></event><b>b</b>"
            + "c<sprite atlas='faces' sprite='smile' sprite='wink'/>d", 400);
        // Inactive widgets are counted as well, because spare pieces stay below the label while a
        // shorter text is shown.
        var before = label.GameObject.GetAllInChildren<UIWidget>(includeInactive: true);
        label.text = "<font size='20'>xy</font>";
        wall.Stage.Step(2);
        Assert.Equal("xy", ChatWall.Lines(label));
        // The first text had a link, and a reused piece must not keep its collider.
        Assert.False(UICamera.HasCollider(ChatWall.Pieces(label)[0].GameObject));
        // Two characters of 10 by 20 give exactly this size. The unused background, which was 60
        // wide, would enlarge it if it still counted.
        Assert.Equal(new Vector3(20, 20, 0), PentoMath.CalculateRelativeWidgetBounds(ChatWall.Pieces(label)[0].Transform).Size);
        label.text = "<bg atlas='faces' sprite='smile'>p</bg><b>q</b>r<sprite atlas='faces' sprite='smile' sprite='wink'/>s";
        wall.Stage.Step(2);
        // Equal sets mean that no widget was created or destroyed through both changes of text.
        Assert.Equal(before.ToHashSet(), label.GameObject.GetAllInChildren<UIWidget>(includeInactive: true).ToHashSet());
        label.text = "";
        wall.Stage.Step(2);
        Assert.Empty(ChatWall.Pieces(label));
    }

    [Fact]
    public void A_clone_shows_its_own_text()
    {
        var label = wall.Show("original", 200);
        // The copy is made from a label that already has pieces, and its text changes before the
        // next step. Neither label may end up showing or altering the text of the other.
        var copy = label.GameObject.Clone(wall.Panel.Transform).Get<UIRichlabel>()!;
        copy.text = "copy";
        wall.Stage.Step(2);
        Assert.Equal(("original", "copy"), (ChatWall.Lines(label), ChatWall.Lines(copy)));
    }

    [Fact]
    public void A_space_that_hangs_over_the_edge_counts_neither_for_the_width_nor_for_the_alignment()
    {
        var label = wall.Show("", 90);
        // The callback is set before the text, so the one layout that follows is the one that is
        // heard.
        label.layoutCallback = wall.Scripts.Hearing("laid");
        label.align = UIHAlign.UIAlign_AtRight;
        label.text = "<font size='20'>abcd <font>efgh</font> ij</font>";
        wall.Stage.Step(2);
        // The width of 90 stands for the nine characters of "abcd efgh". The space behind them is
        // not counted, and "ij" forms the second line.
        Assert.EndsWith(",90,40,2", Assert.Single(wall.Scripts.Heard));
        // With the space the line would be 100 wide and, aligned to the right of 90 units, would
        // start at -10 instead of 0.
        Assert.Equal(0, ChatWall.Pieces(label).Min(static piece => piece.Transform.LocalPosition.X - piece.width / 2f));
    }

    [Theory]
    [InlineData(300, 44)]
    [InlineData(42, 42)]
    public void A_label_that_takes_the_reported_width_keeps_its_lines_and_does_not_grow(int width, int reported)
    {
        var label = wall.Show("", width);
        label.layoutCallback = wall.Scripts.Hearing("laid");
        // The second round repeats the text in a label that has just taken the reported width. If
        // the report changed again or the line broke, a script that copies the width would never
        // come to rest.
        for (int i = 0; i < 2; i++)
        {
            // Emptying the text first makes the next assignment a real change in the second round.
            // The empty text itself brings no callback, since a single one is expected for the
            // whole round.
            label.text = "";
            wall.Stage.Step();
            label.text = "<font size='15'>abc<sprite atlas='faces' sprite='smile'/></font>";
            wall.Stage.Step(2);
            Assert.EndsWith($",{reported},20,1", Assert.Single(wall.Scripts.Heard));
            label.width = reported;
        }
    }

    [Fact]
    public void Text_in_the_dynamic_font_stays_in_its_label_where_a_unit_is_not_a_pixel()
    {
        wall.Panel.Get<UIRoot>()!.manualHeight = 640;
        var label = wall.Show($"<font size='15'>{new string('ž', 50)}</font>", 300);
        var pieces = ChatWall.Pieces(label).Cast<UILabel>().ToArray();
        // No character may get lost where the long word is cut.
        Assert.Equal(50, pieces.Sum(static piece => piece.text.Count(static letter => letter == 'ž')));
        // Half a unit above the label's width is tolerated, and the lower limit rules out pieces
        // without any printed width.
        Assert.All(pieces, static piece => Assert.InRange(piece.printedSize.X, 1, 300.5f));
    }

    [Fact]
    public void Backgrounds_of_neighbouring_pieces_touch_without_overlapping()
    {
        var label = wall.Show("<font size='15'><bg atlas='faces' sprite='smile'>abc<font>defgh</font>žij</bg></font>", 300);
        var sides = label.GameObject.GetAllInChildren<UISprite>().Select(sprite => sprite.CalculateBounds(label.Transform))
            .OrderBy(static bounds => bounds.Min.X).Select(static bounds => (MathF.Round(bounds.Min.X), MathF.Round(bounds.Max.X))).ToArray();
        // The four backgrounds belong to "abc", "defgh", "ž" and "ij", because the character that
        // needs the other font gets a piece of its own.
        Assert.Equal(4, sides.Length);
        // Each right side has to meet the left side of the next piece. Both are rounded to whole
        // units before, so smaller gaps are not noticed.
        Assert.Equal(sides[1..].Select(static side => side.Item1), sides[..^1].Select(static side => side.Item2));
    }

    [Fact]
    public void A_text_whose_words_have_several_styles_appears_at_once()
    {
        var label = wall.Show("");
        label.text = "<font size='20'>abcde fghi<font>j</font></font>";
        var seen = new List<string>();
        for (int i = 0; i < 5; i++)
        {
            wall.Stage.Step();
            // Pieces without vertices are skipped, so the string shows what could be drawn in that
            // frame.
            seen.Add(string.Join('|', ChatWall.Pieces(label).Where(static piece => piece.hasVertices).Select(static piece => ((UILabel)piece).text)));
        }
        // A frame with some of the three pieces would add another distinct string between the
        // empty one and the full one.
        Assert.Equal(["", "abcde |fghi|j"], seen.Distinct());
    }

    [Fact]
    public void Scripts_get_layout_and_click_callbacks()
    {
        var label = wall.Show("a<br><event id='3' param='sword'>bcd</event>", 200);
        label.layoutCallback = wall.Scripts.Hearing("laid");
        label.AddCallback(3, wall.Scripts.Hearing("clicked"));
        // The label was laid out before the callback was set. Changing the interval makes it lay
        // out again without a new text.
        label.lineInterval = 4;
        wall.Stage.Step();
        // The reported width is that of the longer line, the three characters of "bcd".
        Assert.EndsWith(",30,40,2", Assert.Single(wall.Scripts.Heard));

        var link = ChatWall.Pieces(label).Single(static piece => ((UILabel)piece).text == "bcd");
        wall.Tap(link);
        Assert.EndsWith(",sword", Assert.Single(wall.Scripts.Heard));
        // Setting null removes the callback, so the next tap on the same link is not heard.
        label.AddCallback(3, null);
        wall.Tap(link);
        Assert.Empty(wall.Scripts.Heard);
    }

    [Fact]
    public void Nothing_that_can_be_typed_breaks_a_label()
    {
        string[] parts =
        [
            "word ", "中文", "😀", "\uD83D", "\n", "\t", "[b]", "[ff0000]", "[/url]", "<b>", "<i>", "</x>", "<font size='-5'>",
            "<font size='99999' bitmap=''>", "<font name='none'>",
            "<sprite atlas='faces' sprite='smile'/>", "<sprite atlas='faces' sprite='smile' sprite='wink' width='-3' height='2000000000'/>",
            "<sprite atlas='' sprite='none'/>",
            "<event id='3' scale='true' scroll='true'>", "<bg atlas='faces' sprite='smile' width='-9'>", "<position x='5' y='5'>", "<depth value='2147483647'>",
            "<tweenletter druation='-1' type='77' style='9' method='-4'>", "<tweencolor druation='0' color='#fff' color='' type='8'>",
            "<stroke size='1e30' type='64'>", "<gradient top='' bottom='#12'>",
        ];
        var random = new Random(3);
        var labels = new[] { wall.Show("", 100), wall.Show("", 300) };
        for (int i = 0; i < 1000; i++)
        {
            // Up to eleven random parts are joined. Two texts out of three get closing tags at the
            // end, and the third leaves its elements open.
            labels[i % 2].text = string.Concat(Enumerable.Range(0, random.Next(12)).Select(_ => parts[random.Next(parts.Length)]))
                + (i % 3 == 0 ? "" : "</></></></>");
            wall.Stage.Step();
            // Every fortieth round replaces the first label right after it got a text, since those
            // rounds have even numbers. The second label lives through all its 500 texts.
            if (i % 40 > 0) continue;
            EngineObject.DestroyNow(labels[0].GameObject);
            labels[0] = wall.Show("", 100);
        }
        // A valid text at the end shows that the surviving label still works after all that input.
        labels[1].text = "<font size='20'>fine</font>";
        wall.Stage.Step(2);
        Assert.Equal("fine", ChatWall.Lines(labels[1]));
    }

    [Theory]
    [InlineData(256)]
    [InlineData(1000)]
    public void More_huge_characters_than_the_font_texture_holds_are_all_drawn_after_a_few_rebuilds(int size)
    {
        int rebuilds = 0;
        // The assertion fails at the fortieth rebuild, which ends an endless cycle of rebuilding
        // with a message.
        Font.TextureRebuilt += _ => Assert.True(++rebuilds < 40, "the font texture is rebuilt again and again");
        // The 320 characters are consecutive code points and therefore all different, so none can
        // share a place in the font texture.
        string huge = string.Concat(Enumerable.Range('一' + 100, 320).Select(static code => (char)code));
        var label = wall.Show($"<font size='{size}'>{huge}</font>", 600);
        wall.Stage.Step(2);
        var pieces = ChatWall.Pieces(label);
        Assert.Equal(160, pieces.Count);
        // Each of the 160 pieces holds two characters with four vertices each, at both sizes.
        // Fewer vertices would mean that a character was not drawn.
        Assert.All(pieces, static piece => Assert.Equal(2 * 4, piece.geometry.verts.size));

        int before = rebuilds;
        var later = ChatWall.Pieces(wall.Show("燈")).Single();
        Assert.True(later.hasVertices);
        // One new character may cost one more rebuild, but it must not restart the series.
        Assert.InRange(rebuilds, before, before + 1);
    }

    [Fact]
    public void Scripts_write_rich_texts()
    {
        ListWindow.BindScripts();
        wall.Scripts.Run("""
            line = UIRichlabel.Create(EbonEngine.GameObject.Find('UI Root'),
                "<font size='20'><event id='7' param='12' scroll='true'>abc</event></font>", 400, 60)
            line.align, line.text = 1, nil -- a missing text changes nothing
            line:AddCallback(7, function(piece, player) hear(piece.Name, player) end)
            line.layoutCallback = function(line, width, height, lines) hear(line.text == '', width, height, lines) end
            """);
        wall.Stage.Step(2);
        // The label is held in a script variable, so it is looked up by its type.
        var label = GameObject.FindAll<UIRichlabel>().Single();
        // The attribute scroll='true' on the event makes the piece pass drags on to a scroll view.
        Assert.NotNull(ChatWall.Pieces(label)[0].Get<UIDragScrollView>());
        wall.Tap(ChatWall.Pieces(label)[0]);
        // The layout is reported first, with "false" because assigning nil left the text as it
        // was. The click then delivers the name of the piece and the param of the event.
        Assert.Equal(["false,30,20,1", "Label,12"], wall.Scripts.Heard);
    }

    [Fact]
    public void A_piece_plays_the_press_animation_and_clicks_when_it_ends()
    {
        var label = wall.Show("<event id='3' scale='true'>abcd</event>", 200);
        label.AddCallback(3, wall.Scripts.Hearing("clicked"));
        var link = ChatWall.Pieces(label)[0];
        wall.Tap(link);
        // With scale='true' the click waits for the animation, so nothing is heard directly after
        // the tap, while the piece is still smaller than normal.
        Assert.Empty(wall.Scripts.Heard);
        Assert.InRange(link.Transform.LocalScale.X, 0.89f, 0.98f);
        wall.Stage.Step(10, 0.03);
        Assert.Single(wall.Scripts.Heard);
        Assert.Equal(Vector3.One, link.Transform.LocalScale);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_link_hidden_before_it_is_at_rest_returns_at_full_size_without_a_click(bool released)
    {
        var label = wall.Show("<event id='3' scale='true'>abcd</event>", 200);
        label.AddCallback(3, wall.Scripts.Hearing("clicked"));
        var link = ChatWall.Pieces(label)[0];
        // In one case the finger is lifted before the label is hidden, with the animation still
        // running. In the other it is lifted while the label is hidden. Both must drop the click
        // and restore the scale.
        wall.Press(link);
        if (released) wall.Release();
        label.GameObject.Active = false;
        if (!released) wall.Release();
        label.GameObject.Active = true;
        wall.Stage.Step(10, 0.03);
        Assert.Equal(Vector3.One, link.Transform.LocalScale);
        Assert.Empty(wall.Scripts.Heard);
    }

    [Theory]
    [InlineData(3, "shield", true)]
    [InlineData(3, "sword", false)]
    [InlineData(4, "shield", false)]
    public void A_link_whose_text_changes_under_the_finger_clicks_only_if_it_is_still_the_same(int id, string now, bool clicks)
    {
        var label = wall.Show("<event id='3' param='shield'>abcd</event>", 200);
        // The callback is registered for the id of the new text. With id 4 the pressed link has
        // none, so a sound here would mean that the press was wrongly credited to the new link.
        label.AddCallback(id, wall.Scripts.Hearing("clicked"));
        wall.Press(ChatWall.Pieces(label)[0]);
        label.text = $"<font size='20'><event id='{id}' param='{now}'>efgh</event></font>";
        wall.Stage.Step(2);
        wall.Release();
        // A changed label text alone does not cancel the click; id and param both have to stay the
        // same.
        Assert.Equal(clicks, wall.Scripts.Heard.Length == 1);
        // A complete tap on the new link has to work in all three cases, also after a cancelled
        // click.
        wall.Tap(ChatWall.Pieces(label)[0]);
        Assert.EndsWith(now, Assert.Single(wall.Scripts.Heard));
    }

    [Fact]
    public void Quick_taps_on_a_link_are_all_delivered()
    {
        var label = wall.Show("<event id='3' scale='true'>abcd</event>", 200);
        label.AddCallback(3, wall.Scripts.Hearing("clicked"));
        // The taps follow each other without extra steps, so a click that still waits for its
        // animation must not be lost when the next press comes.
        for (int i = 0; i < 3; i++) wall.Tap(ChatWall.Pieces(label)[0], hold: 0.05);
        wall.Stage.Step(10, 0.03);
        Assert.Equal(3, wall.Scripts.Heard.Length);
    }

    [Fact]
    public void The_widgets_of_a_destroyed_label_are_pooled_for_the_next_one()
    {
        var label = wall.Show("ab<sprite atlas='faces' sprite='smile'/>", 200);
        // Both texts need one text piece and one sprite, so the second label can be built entirely
        // from the widgets of the first.
        var before = ChatWall.Pieces(label);
        // A list had them follow the visibility of their row.
        foreach (var piece in before) piece.ignorCaculateVisible = true;
        EngineObject.DestroyNow(label.GameObject);
        var next = wall.Show("cd<sprite atlas='faces' sprite='wink'/>", 200);
        Assert.Equal(before.ToHashSet(), ChatWall.Pieces(next).ToHashSet());
        Assert.Equal("cd(wink)", ChatWall.Lines(next));
        // The flag set above must not stay with a pooled widget, or the next label could remain
        // invisible.
        Assert.All(ChatWall.Pieces(next), static piece => Assert.True(piece.isVisible));
    }

    [Fact]
    public void The_pool_of_widgets_stays_small_however_many_copies_of_a_label_are_destroyed()
    {
        var label = wall.Show("<bg atlas='faces' sprite='smile'>ab</bg>", 200);
        for (int i = 0; i < 300; i++) EngineObject.DestroyNow(label.GameObject.Clone(wall.Panel.Transform));
        wall.Stage.Step();
        // Every copy has a text piece and a background, so 300 copies give back 600 widgets. The
        // pool keeps 400 of them.
        Assert.Equal(400, wall.Panel.Transform.Find("RichWidgetPool")!.GameObject.GetAllInChildren<UIWidget>(includeInactive: true).Count);
    }
}

public sealed class LoadedChatTests : IDisposable
{
    readonly UiGame game = new();

    /// <summary>
    /// The font is static state of UILabel and outlives a single test. It is cleared before and
    /// after, so this test loads its own and leaves none behind.
    /// </summary>
    public LoadedChatTests() => UILabel.ClearFont();

    public void Dispose()
    {
        game.Dispose();
        UILabel.ClearFont();
    }

    [Fact]
    public void Text_and_sprites_appear_and_disappear_in_the_same_frame()
    {
        game.Game.PackAssets("gui/Font/semibold_sdf", ChatWall.Letters());
        game.Game.PackAssets("gui/Font/semibold", ChatWall.DynamicFont());
        game.PackAtlas("faces", "smile", "wink");
        // The atlas "missing" is not packed, and its sprite must not keep the rest of the text
        // from appearing.
        var label = UIRichlabel.Create(game.Panel,
            "<font size='20'>ab<sprite atlas='faces' sprite='smile'/><sprite atlas='missing' sprite='x'/>cd</font>", 400, 100);
        game.StepUntil(() => Visible().Length > 0);
        Assert.Equal("(smile) ab cd", Visible());

        label.text = "<font size='20'>x<b>y</b><sprite atlas='faces' sprite='wink'/>zzz</font>";
        var seen = new List<string>();
        for (int i = 0; i < 5; i++)
        {
            game.Step();
            seen.Add(Visible());
        }
        // The first frames may still show the old text, and then the new one has to replace it as
        // a whole. An empty or mixed frame would add a further string.
        Assert.Equal(["(smile) ab cd", "(wink) [b]y[/b] x zzz"], seen.Distinct());

        // The names are sorted by character code and not by place, which is why the sprite in
        // parentheses comes first and "[b]y[/b]" stands before "x".
        string Visible() => string.Join(' ', ChatWall.Pieces(label).Where(static piece => piece.isVisible && piece.hasVertices)
            .Select(static piece => piece is UILabel words ? words.text : $"({((UISprite)piece).spriteName})").Order(StringComparer.Ordinal));
    }
}
