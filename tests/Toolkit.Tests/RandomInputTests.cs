/*
 * Feeds a page of controls with random input and then checks that it behaves like an untouched
 * one. For each seed, Act plays 60 random steps, ReleaseAll lets go of everything, the notes are
 * searched for beginnings without an end, and Probe runs a fixed sequence whose result must equal
 * that of a fresh page. ReleaseAll has to come before both checks, since a key or finger still
 * held would spoil them.
 */
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>A player who uses mouse, fingers and keys at random, while windows open, the window loses the focus and frames are slow.</summary>
public sealed class RandomInputTests
{
    static readonly KeyCode[] keys = [KeyCode.Return, KeyCode.Escape, KeyCode.LeftArrow, KeyCode.RightArrow, KeyCode.A, KeyCode.D, KeyCode.Tab, KeyCode.Space];

    /// <summary>A page with one of each control, and the scene behind it.</summary>
    sealed class Page : IDisposable
    {
        public readonly TouchScreen Screen = new();
        public readonly GameObject Cover;
        readonly UIWidget gem;
        readonly UISlider slider;
        readonly UIInput field;
        readonly UIScrollView list;

        public Page()
        {
            // Fills the whole window below everything else, so a press beside the controls lands
            // on something that is heard.
            Screen.Area("scene", 0, 0, 1280, 720, depth: -999);
            var button = Screen.Area("button", -400, 0).GameObject;
            button.Add<TweenScale>().Enabled = false;
            button.Add<UIButton>();
            button.Add<UIKeyBinding>().keyCode = KeyCode.Space;
            Screen.Area("shelf", 0, 0).GameObject.Add<UIDragDropContainer>();
            gem = Screen.Area("gem", -200, 0, depth: 9);
            gem.GameObject.Add<UIDragDropItem>();
            var track = Screen.Area("track", 200, 0, 150, 50);
            slider = track.GameObject.Add<UISlider>();
            // One widget serves as background and foreground, so the same area is the track and
            // the filled part.
            slider.backgroundWidget = slider.foregroundWidget = track;
            var area = Screen.Area("field", 400, 0, 150, 50);
            field = area.GameObject.Add<UIInput>();
            field.label = PentoTools.AddChild<UILabel>(area.GameObject);
            var pile = Screen.Area("pile", -200, 200, depth: 9).GameObject.Add<UIDragDropItem>();
            pile.cloneOnDrag = true;
            var panel = PentoTools.AddChild<UIPanel>(Screen.Panel.GameObject);
            panel.clipping = UIDrawCall.Clipping.SoftClip;
            panel.baseClipRegion = new(200, 200, 200, 150);
            list = panel.GameObject.Add<UIScrollView>();
            list.movement = UIScrollView.Movement.Vertical;
            // Twenty rows of 48 make 960, far more than the 150 that the panel shows, so there is
            // always something to scroll.
            for (int i = 0; i < 20; i++) Screen.Area("row", 200, 250 - i * 48, 200, 48, parent: panel.GameObject).GameObject.Add<UIDragScrollView>();
            // Reaches from -550 to -50 and lies above the button and the gem, so showing it in the
            // middle of a press takes their place under the pointer.
            Cover = Screen.Area("cover", -300, 0, 500, 300, depth: 20).GameObject;
            Cover.Active = false;
            Screen.Stage.Step(2);
        }

        /// <summary>What a plain click, drag and word do.</summary>
        public string[] Probe()
        {
            // A random drop may have left the gem on the shelf. Parent, place, text and selection
            // are set back here, because only hidden leftovers of the input should make a
            // difference.
            gem.Transform.SetParent(Screen.Panel.Transform);
            gem.ParentHasChanged();
            gem.Transform.LocalPosition = new(-200, 0, 0);
            field.value = "";
            UICamera.selectedObject = null;
            Screen.Stage.Step(300);   // the list comes to rest
            list.ResetPosition();
            Screen.Stage.Step(2);
            Screen.MouseTo(0, 200);
            // Forgets the notes of the random input and of the clean-up, once the mouse is at a
            // spot where no control lies.
            Screen.Take();
            Screen.MouseTo(-400, 0);
            Screen.Click();
            Screen.MouseTo(-200, 0);
            Screen.Window.MouseDown();
            // Moves in small steps with frames between them, as a real drag does, and ends on the
            // shelf at 0.
            for (int x = -200; x <= 0; x += 50) Screen.MouseTo(x, 0);
            Screen.Window.MouseUp();
            Screen.Stage.Step(2);
            Screen.MouseTo(200, 150);
            Screen.Window.MouseDown();
            // Drags the list 100 upwards; the 60 frames after the release let it run out before
            // its position is read.
            for (int y = 150; y <= 250; y += 20) Screen.MouseTo(200, y);
            Screen.Window.MouseUp();
            Screen.Stage.Step(60);
            Screen.MouseTo(400, 0);
            Screen.Click();
            Screen.Window.Type("word");
            Screen.Stage.Step(2);
            // The notes tell what was heard; the gem's parent, the text and the rounded list
            // position tell what it led to. A control that reports events but no longer works is
            // found too.
            return [.. Screen.Take(), gem.Transform.Parent!.Name, field.value, $"{list.Transform.LocalPosition.Y:0}"];
        }

        public void Dispose() => Screen.Dispose();
    }

    [Theory]
    [InlineData(5)]
    [InlineData(60)]
    [InlineData(200)]
    public void After_any_input_nothing_stays_pressed_and_all_works_as_in_a_fresh_client(int framesPerSecond)
    {
        string[] expected;
        // This page is disposed before the first random one is made, so two pages never exist at
        // once.
        using (var fresh = new Page()) expected = fresh.Probe();
        for (int seed = 0; seed < 40; seed++)
        {
            using var page = new Page();
            var random = new Random(seed);
            var steps = new List<string>();
            for (int i = 0; i < 60; i++) steps.Add(Act(page, random, framesPerSecond));
            ReleaseAll(page);
            foreach (var (begin, end) in new[] { ("pressed", "released"), ("drag starts", "drag ends"), ("hovered", "left"), ("explained", "explained no more") })
                foreach (string name in (string[])["scene", "button", "gem", "shelf", "track", "field", "pile", "row", "cover"])
                {
                    string[] heard = [.. page.Screen.Heard.Where(note => note == $"{name} {begin}" || note == $"{name} {end}")];
                    int begun = heard.Count(note => note.EndsWith(begin));
                    // A hover is over if nothing was heard or if the last note is the end. The
                    // other pairs need as many ends as beginnings: with 3 presses heard, there
                    // must be 6 notes.
                    bool isOver = begin == "hovered" ? heard.Length == 0 || heard[^1].EndsWith(end) : begun * 2 == heard.Length;
                    // The message names the seed and all steps, from which a failure can be played
                    // again.
                    Assert.True(isOver, $"{string.Join(", ", heard)} after {seed}: {string.Join(", ", steps)}");
                }
            string[] now = page.Probe();
            Assert.True(expected.SequenceEqual(now), $"{string.Join(", ", now)} after {seed}: {string.Join(", ", steps)}");
        }
    }

    static string Act(Page page, Random random, int framesPerSecond)
    {
        var (window, screen) = (page.Screen.Window, page.Screen);
        // Picks one of five columns from -400 to 400 and one of two rows, the places of the
        // controls. The few pixels of scatter make repeated presses differ slightly.
        int x = random.Next(5) * 200 - 400 + random.Next(-3, 4), y = random.Next(2) * 200, finger = random.Next(1, 3), button = random.Next(2);
        var key = keys[random.Next(keys.Length)];
        // Numbers 12 and 13, and 9 and 11 in two of three cases, end in the default. Only about a
        // quarter of all acts thus run a normal frame, and several inputs often share one.
        switch (random.Next(14))
        {
            case 0: window.MouseMove(x + 640, y + 360); return $"mouse to {x} {y}";
            case 1: window.MouseDown(button); return $"button {button} down";
            case 2: window.MouseUp(button); return $"button {button} up";
            case 3: screen.TouchDown(x, y, finger); return $"finger {finger} down at {x} {y}";
            case 4: screen.TouchMove(x, y, finger); return $"finger {finger} to {x} {y}";
            case 5: window.TouchUp(finger); return $"finger {finger} up";
            case 6: window.KeyDown(key); return $"{key} down";
            case 7: window.KeyUp(key); return $"{key} up";
            case 8: window.Type("a"); return "type a";
            // No frame runs between losing the focus and getting it back, so the toolkit has to
            // notice the loss without seeing the window unfocused in a step.
            case 9 when random.Next(3) == 0: window.SetFocus(false); window.SetFocus(true); return "focus lost";
            case 10: page.Cover.Active = !page.Cover.Active; return page.Cover.Active ? "cover shown" : "cover hidden";
            case 11 when random.Next(3) == 0: screen.Stage.Step(1, 1.5); return "slow frame";
            default: screen.Stage.Step(random.Next(1, 4), 1.0 / framesPerSecond); return "step";
        }
    }

    static void ReleaseAll(Page page)
    {
        var (window, screen) = (page.Screen.Window, page.Screen);
        foreach (var key in keys) window.KeyUp(key);
        // Covers more buttons and fingers than Act uses, and also those that are not down; letting
        // go of them must do no harm.
        for (int i = 0; i < 3; i++) { window.MouseUp(i); window.TouchUp(i); }
        page.Cover.Active = false;
        screen.Stage.Step(2);
        // Outside the window the mouse is over nothing, so the last hover ends, as the check for
        // "left" demands. The steps after it let that be heard.
        window.MouseMove(-50, -50);
        screen.Stage.Step(2);
    }
}
