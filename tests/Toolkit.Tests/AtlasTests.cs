/*
 * Checks how sprites ask for an atlas by name, take their size and picture from it, and release it
 * again, and how atlases find their pictures. The constructor replaces the game's loader: a
 * request is noted in asked and answered at once if the name is in loaded, otherwise it stays
 * open. To answer an open request, a test calls Load and then arrive, in that order. Releases are
 * noted in released, so a test can compare references taken with references given back. Sprites
 * request their atlas when the stage steps, which Named does once.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class AtlasTests : IDisposable
{
    readonly SpriteWall wall = new();
    /// <summary>
    /// One entry for each request and each release, in order and with repeats, so they also count
    /// the references.
    /// </summary>
    readonly List<string> asked = [], released = [];
    readonly Dictionary<string, UIAtlas> loaded = [];
    /// <summary>
    /// The callback of the first request. Later requests do not replace it, so a test can still
    /// answer the first one after others have been made.
    /// </summary>
    voidDelegate? arrive;

    public AtlasTests()
    {
        wall.Game.getAtlas = (_, name, fun, effect) =>
        {
            asked.Add(effect ? name + " of effects" : name);
            arrive ??= fun;
            // Null tells the sprite that the atlas is not there yet and that the callback will
            // follow.
            return loaded.GetValueOrDefault(name);
        };
        // The handler is static. Each test has its own instance of this class, so the constructor
        // points it at the list of the test that is about to run.
        UISprite.ReduceAtlasCountHandler = (_, name) => released.Add(name);
    }

    public void Dispose() => wall.Dispose();

    /// <summary>
    /// Only makes the atlas available: coin is 32 x 20 at x = 0, gem is 16 x 16 at x = 32. A sprite
    /// whose request is already open learns of it when arrive is called.
    /// </summary>
    UIAtlas Load(string name) => loaded[name] = wall.Atlas(SpriteWall.SpriteData("coin", 0, 0, 32, 20), SpriteWall.SpriteData("gem", 32, 0, 16, 16));

    /// <summary>
    /// The step makes the sprite request its atlas. Tests that need a sprite before that moment
    /// call Create themselves.
    /// </summary>
    UISprite Named(string atlas, string picture)
    {
        var sprite = UISprite.Create("icon", wall.Panel, atlas, picture)!;
        wall.Stage.Step();
        return sprite;
    }

    [Fact]
    public void A_sprite_is_drawn_when_its_atlas_has_loaded_and_releases_it_when_destroyed()
    {
        var sprite = Named("shapes", "gem");
        Assert.Empty(wall.QuadsOf(sprite));
        int heard = 0;
        sprite.ResLoadCallback = () => heard++;

        Load("shapes");
        arrive!();
        Assert.Equal(1, heard);
        // The size of gem, which the sprite could not know before the atlas arrived.
        Assert.Equal((16, 16), (sprite.width, sprite.height));
        Assert.Single(wall.QuadsOf(sprite));

        Assert.Empty(released);
        EngineObject.DestroyNow(sprite.GameObject);
        Assert.Equal(["shapes"], released);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_sprite_has_the_size_of_its_picture_until_a_script_gives_it_another_and_keeps_its_scale(bool copied)
    {
        Load("shapes");
        var kept = UISprite.Create("icon", wall.Panel, "shapes", "coin")!;
        // Set before the first step, so the scale has to survive the moment when the sprite takes
        // its size from the picture.
        kept.Transform.LocalScale = new(0.5f);
        var resized = Named("shapes", "coin");
        Assert.Equal(0.5f, kept.Transform.LocalScale.X);
        // Giving one dimension fixes both: the sprite ends as 100 x 20, where 20 is still the
        // height of coin, while the other one follows gem to 16 x 16.
        resized.width = 100;
        UISprite[] sprites = [kept, resized];
        foreach (var sprite in sprites) sprite.GameObject.Active = false;
        // A clone must also inherit whether its size was set by a script, or the second one would
        // shrink to 16 x 16.
        if (copied) sprites = [.. sprites.Select(sprite => sprite.GameObject.Clone(wall.Panel.Transform).Get<UISprite>()!)];
        foreach (var sprite in sprites)
        {
            // The name changes while the sprite is inactive, so the new picture has to be applied
            // when it is shown again.
            sprite.spriteName = "gem";
            sprite.GameObject.Active = true;
        }
        wall.Stage.Step(2);
        Assert.Equal([(16, 16), (100, 20)], sprites.Select(static sprite => (sprite.width, sprite.height)));
        Assert.Equal(0.5f, sprites[0].Transform.LocalScale.X);
    }

    [Fact]
    public void A_sprite_that_is_anchored_while_its_atlas_loads_stays_as_large_as_its_target_and_where_a_script_moves_it()
    {
        var sprite = Named("shapes", "coin");
        // The target is a new widget, 100 x 100 by default. When the atlas arrives, the picture's
        // 32 x 20 must not replace that size.
        sprite.SetAnchor(PentoTools.AddChild<UIWidget>(wall.Panel).GameObject);
        wall.Stage.Step();
        // Moved after the anchor has taken effect. Neither the arrival of the atlas nor the next
        // step may pull the sprite back to its target.
        sprite.Transform.LocalPosition = Vector3.UnitX;
        Load("shapes");
        arrive!();
        wall.Stage.Step();
        Assert.Equal((100, 100), (sprite.width, sprite.height));
        Assert.Equal(Vector3.UnitX, sprite.Transform.LocalPosition);
    }

    /// <summary>
    /// Scales such as 0, 0.01 and 360 are set back to 1 when the sprite is activated, whereas the
    /// 0.5 in the test above is kept.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.01f)]
    [InlineData(360)]
    public void A_sprite_that_is_tiny_or_huge_has_the_size_of_its_picture_when_it_is_shown_again(float scale)
    {
        Load("shapes");
        var sprite = Named("shapes", "coin");
        sprite.Transform.LocalScale = new(scale, scale, 1);
        sprite.GameObject.Active = false;
        sprite.GameObject.Active = true;
        Assert.Equal(Vector3.One, sprite.Transform.LocalScale);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_cleared_sprite_stays_empty_when_it_is_shown_again_until_it_has_a_new_name(bool hasLoaded)
    {
        Load("shapes");
        var sprite = UISprite.Create("icon", wall.Panel, "shapes", "coin")!;
        // Without this step the sprite is cleared before it has requested its atlas, and the
        // result must be the same.
        if (hasLoaded) wall.Stage.Step();
        sprite.Clear();
        sprite.GameObject.Active = false;
        sprite.GameObject.Active = true;
        Assert.Empty(wall.QuadsOf(sprite));
        var copy = sprite.GameObject.Clone(wall.Panel.Transform).Get<UISprite>()!;
        foreach (var named in (UISprite[])[sprite, copy])
        {
            named.spriteName = "gem";
            // The picture appears as soon as the name is set, with no step in between, for the
            // cleared sprite and for a clone made while it was empty.
            Assert.Single(wall.QuadsOf(named));
        }
    }

    [Fact]
    public void A_cleared_sprite_that_gets_its_atlas_from_another_one_keeps_it_loaded()
    {
        Load("shapes");
        var sprite = Named("shapes", "coin");
        sprite.Clear();
        sprite.atlas = loaded["shapes"];
        sprite.spriteName = "gem";
        wall.Stage.Step();
        EngineObject.DestroyNow(sprite.GameObject);
        // Two releases are expected: one for the atlas that the sprite loaded by name, and one for
        // the atlas assigned to it after Clear. With only one, the assigned atlas would not have
        // counted as a reference.
        Assert.Equal(["shapes", "shapes"], released);
    }

    [Fact]
    public void The_animation_of_a_cleared_sprite_can_be_played_again()
    {
        Load("shapes");
        var sprite = Named("shapes", "coin");
        var animation = sprite.GameObject.Add<UISpriteAnimation>();
        wall.Stage.Step();
        sprite.Clear();
        Assert.Empty(wall.QuadsOf(sprite));
        // Starting over gives the sprite the name of its first frame again, and that is enough to
        // draw it without another step.
        animation.ResetToBeginning();
        Assert.Single(wall.QuadsOf(sprite));
    }

    [Fact]
    public void An_atlas_that_loads_too_late_is_ignored()
    {
        var sprite = Named("shapes", "coin");
        EngineObject.DestroyNow(sprite.GameObject);
        Load("shapes");
        // The answer reaches a sprite that no longer exists. It must not throw, and it must not
        // lead to another request.
        arrive!();
        Assert.Equal(["shapes"], asked);
    }

    [Fact]
    public void An_answer_for_an_earlier_name_changes_nothing()
    {
        var sprite = Named("shapes", "coin");
        var late = arrive!;
        Load("others");
        sprite.AtlasName = "others";
        wall.Stage.Step();
        Load("shapes");
        // Answers the request for "shapes" when the sprite already shows "others". By now "shapes"
        // is loaded too, so a callback that did not compare names would switch the atlas back.
        late();
        Assert.Same(loaded["others"], sprite.atlas);
        Assert.Equal(["shapes", "others"], asked);
    }

    [Fact]
    public void Setting_the_same_atlas_name_changes_nothing_and_another_name_loads_again()
    {
        Load("shapes");
        var sprite = Named("shapes", "coin");
        sprite.AtlasName = "shapes";
        Assert.Equal("coin", sprite.spriteName);
        // Another name empties the picture and releases the old atlas at once, before the new one
        // has been requested. Setting the same name above does neither.
        sprite.AtlasName = "others";
        Assert.Equal("", sprite.spriteName);
        Assert.Null(sprite.atlas);
        Assert.Equal(["shapes"], released);
        Load("others");
        wall.Stage.Step();
        Assert.Same(loaded["others"], sprite.atlas);
    }

    [Fact]
    public void A_clone_has_its_own_reference_to_the_atlas()
    {
        Load("shapes");
        var copy = Named("shapes", "coin").GameObject.Clone(wall.Panel.Transform).Get<UISprite>()!;
        Assert.Single(wall.QuadsOf(copy));
        // One request by the sprite and one by its clone. Destroying the clone gives back one of
        // them, so the sprite still holds the atlas.
        Assert.Equal(2, asked.Count);
        EngineObject.DestroyNow(copy.GameObject);
        Assert.Equal(["shapes"], released);
    }

    [Fact]
    public void The_sprites_of_a_window_are_loaded_together_and_each_reports_once()
    {
        // In this mode a sprite joins a list instead of requesting its atlas. Here the test starts
        // the request itself with InitAtlas.
        UIHelper.openWindowSyn = true;
        var waiting = new List<UISprite>();
        List<int> answered = [];
        wall.Game.pushSpriteIntoCreateContentList = waiting.Add;
        wall.Game.checkWindowOpen = answered.Add;
        var sprite = Named("shapes", "coin");
        Assert.Equal([sprite], waiting);
        Assert.Empty(asked);

        sprite.AnswerTo(7);
        sprite.InitAtlas();
        Load("shapes");
        arrive!();
        // Clear could count as an answer too, but the sprite has already reported when its atlas
        // arrived. The number 7 must appear only once.
        sprite.Clear();
        Assert.Equal([7], answered);
    }

    [Fact]
    public void Gray_sprites_share_a_material_and_one_without_a_gray_shader_keeps_its_colours()
    {
        var atlas = Load("shapes");
        UISprite one = Named("shapes", "coin"), other = Named("shapes", "gem");
        one.Gray = other.Gray = true;
        Assert.Equal("Unlit/Transparent Colored_Gray", one.material!.Shader.Name);
        // The same material object, not merely an equal one, because sprites can be drawn together
        // only if they share it.
        Assert.Same(one.material, other.material);
        one.Gray = false;
        Assert.Same(atlas.spriteMaterial, one.material);

        // This shader has no gray counterpart. The sprite keeps its material and, above all, is
        // still drawn.
        var plain = wall.Sprite(wall.Atlas("Unlit/CameraRender", SpriteWall.SpriteData("coin", 0, 0, 8, 8)), "coin");
        plain.Gray = true;
        Assert.Equal("Unlit/CameraRender", plain.material!.Shader.Name);
        Assert.Single(wall.QuadsOf(plain));
    }

    [Fact]
    public void A_default_atlas_returns_one_sprite_for_every_name()
    {
        var atlas = Load("shapes");
        atlas.UseAsDefaultAtlas("gem");
        // "coin" does exist in the atlas, yet the default picture is returned for it as well: x =
        // 32 is the place of gem.
        foreach (string name in (string[])["unknown", "coin"])
        {
            var sprite = atlas.GetSprite(name)!;
            Assert.Equal((name, 32), (sprite.name, sprite.x));
        }
        // The result carries the requested name, but the entry in the list must not have been
        // renamed for that.
        Assert.Equal("gem", atlas.spriteList[1].name);
    }

    [Fact]
    public void Sprites_are_found_by_name_however_their_list_changes()
    {
        var atlas = Load("shapes");
        Assert.Equal(32, atlas.GetSprite("gem")!.x);
        // Moves gem to index 0. An index remembered from the lookup before would now lead to coin.
        atlas.spriteList.Reverse();
        Assert.Equal(32, atlas.GetSprite("gem")!.x);
        // After the reversal index 1 is coin. Renamed in place, it must no longer be found under
        // the old name, although the list itself is the same object.
        atlas.spriteList[1].name = "silver";
        Assert.Null(atlas.GetSprite("coin"));
        Assert.Equal(0, atlas.GetSprite("silver")!.x);

        var front = new GameObject("front").Add<UIAtlas>();
        front.replacement = atlas;
        // Lookups are passed on to the replacement, so two atlases that replace each other would
        // send one another round without end. The lookup below shows that front still reaches the
        // list of atlas.
        atlas.replacement = front;   // would form a cycle
        Assert.Equal(0, front.GetSprite("silver")!.x);
        Assert.True(UIAtlas.CheckIfRelated(atlas, front));
    }

    [Fact]
    public void Pooled_sprites_are_used_first()
    {
        Load("shapes");
        var used = PentoTools.AddChild<UISprite>(null);
        // The pool hands out the same sprite at each call, so both sprites named below are this
        // one.
        wall.Game.getSpriteFromPool = () => used;
        Named("shapes", "gem").depth = 4;
        var made = Named("shapes", "coin");
        Assert.Same(used, made);
        // Depth 5 is one above the 4 set just before. Name and parent are those asked for, since
        // the sprite from the pool had no parent.
        Assert.Equal(("icon", 5, wall.Panel.Transform), (made.Name, made.depth, made.Transform.Parent));
    }

    [Fact]
    public void Frames_are_played_in_order()
    {
        Load("sparks");
        loaded["sparks"].spriteList = [.. ((string[])["001", "002", "003"]).Select(static name => SpriteWall.SpriteData(name, 0, 0, 8, 8))];
        var sprite = UIExFrameASprite.CreateFrameEffect("sparkle", wall.Panel, "sparks", 3)!;
        Assert.Equal(["001", "002", "003"], sprite.mSprites);
        wall.Stage.Step();
        // The request is marked as one for effects, unlike that of a plain sprite.
        Assert.Equal(["sparks of effects"], asked);

        // A step of 0.2 is long enough for one frame to pass, so each call moves on by one. The
        // calls in the lists below run from left to right.
        string Shown()
        {
            wall.Stage.Step(delta: 0.2);
            return sprite.SpriteName;
        }
        Assert.Equal(["002", "003", "001", "002"], [Shown(), Shown(), Shown(), Shown()]);
        // The change takes effect in the middle of the run: from "002" it goes on to "003" and
        // stays there instead of returning to "001".
        sprite.playStyle = UIExFrameASprite.PlayStyle.Once;
        Assert.Equal(["003", "003", "003"], [Shown(), Shown(), Shown()]);
        // Play alone does not rewind. At the last frame of a single run it has nothing left to
        // show, so ResetToBegin has to come first.
        sprite.Play();
        Assert.Equal(["003", "003"], [Shown(), Shown()]);
        sprite.ResetToBegin();
        sprite.Play();
        Assert.Equal("001", sprite.SpriteName);
        Assert.Equal(["002", "003"], [Shown(), Shown()]);
    }

    [Fact]
    public void Frames_are_added_one_by_one()
    {
        var sprite = UIExFrameASprite.Create("face", wall.Panel, "shapes", "a")!;
        sprite.AddSprite("b");
        Assert.Equal(["a", "b"], sprite.mSprites);
        sprite.RemoveSprite("a");
        sprite.ChangeSprite(0, "c");
        // Index 5 is outside the list, which holds only "c" by now, so the call changes nothing
        // and does not throw.
        sprite.ChangeSprite(5, "d");
        Assert.Equal(("c", 1), (sprite.SpriteName, sprite.spriteCount));
        // Removing the last frame leaves an empty name, not that of the frame just removed.
        sprite.RemoveSprite("c");
        Assert.Equal("", sprite.SpriteName);
    }
}
