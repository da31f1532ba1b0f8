/*
 * Checks that a control ends up looking the same whatever path of calls led to its last state.
 * Each row names a kind of control and two scripts of space-separated words, which Play runs one
 * after the other on the same screen before the strings from Look are compared. Play handles the
 * words that show, hide, step or copy the window, and passes any other word to the Do of the kind.
 * The recipes come from Kinds, where Choices and Reacting build the kinds that share their words
 * and their way of looking.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>
/// Controls in a window, after calls while it was hidden, in the frame in which it opens, or before it was copied. Each looks like a fresh
/// one that got only the last state.
/// </summary>
public sealed class ControlStateTests : IDisposable
{
    /// <summary>How to make a control, what the other words of a row do with it, and what a player sees.</summary>
    sealed record Kind(Action<GameObject> Make, Action<GameObject, string> Do, Func<GameObject, string> Look);

    /// <summary>
    /// xUnit creates an instance of the class for each row, so rows have separate screens, while
    /// the three Play calls within one row share theirs.
    /// </summary>
    readonly TouchScreen screen = new();
    /// <summary>
    /// A field initializer, so a row fails before its test starts if this font file is absent, even
    /// a row whose control has no text.
    /// </summary>
    readonly Font font = new("test", File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"));

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// The second value is the script under test and the third a plain script that must give the
    /// same look. For instance, "show frames B hide A show" picks B, then A while hidden, and has
    /// to match "show A", with no trace of B.
    /// </summary>
    [Theory]
    // The tabs A, B and C, of which the layout starts with A, and a check box
    [InlineData("tabs", "B show", "startB show")]
    [InlineData("tabs", "show B", "startB show")]
    [InlineData("tabs", "show frames hide B show", "startB show")]
    [InlineData("tabs", "show frames B hide A show", "show A")]
    [InlineData("tabs", "show frames hideA B frames showA", "startB show")]
    [InlineData("tabs", "show frames hideA B frames A showA", "show")]
    [InlineData("tabs", "show B frames copy", "startB show")]
    [InlineData("tabs", "show frames copy startB", "startB show")]
    [InlineData("check box", "show frames A frames copy", "A show")]
    [InlineData("check box", "show frames hide A show", "A show")]
    // A list with the items A and B
    [InlineData("popup", "show frames hide B show", "B show")]
    [InlineData("popup", "show B frames copy", "B show")]
    [InlineData("field", "show typed frames copy cleared", "show")]
    // A text that is typed, and a chat
    [InlineData("typewriter", "first show frames second", "second show")]
    [InlineData("typewriter", "first show frames second restart", "second show")]
    [InlineData("typewriter", "show frames hide first restart", "first show")]
    [InlineData("typewriter", "first show frames hide", "first")]
    [InlineData("typewriter", "first show frames copy", "first show")]
    [InlineData("typewriter", "first show rest wide", "wide first show")]
    [InlineData("typewriter", "show first frames hide second show", "second show")]
    [InlineData("chat", "show first second first frames large", "large show first second first")]
    [InlineData("chat", "first second show", "show first second")]
    [InlineData("chat", "show frames hide large first second show", "large show first second")]
    // A slider
    [InlineData("slider", "show frames wide", "wide show")]
    [InlineData("slider", "show frames steps", "steps show")]
    [InlineData("slider", "show frames thumb", "thumb show")]
    [InlineData("slider", "empty show frames filled", "filled empty show")]
    [InlineData("slider", "show frames hide empty show", "empty show")]
    [InlineData("slider", "show frames empty frames copy filled", "filled empty show")]
    // Buttons that move under the pointer, and a blinking sprite
    [InlineData("scale", "show frames over frames copy", "show")]
    [InlineData("offset", "show frames over frames copy", "show")]
    [InlineData("offset", "show frames aside over frames leave", "aside show")]
    [InlineData("offset", "show frames over frames leave copy", "show")]
    [InlineData("tween", "show frames over frames copy", "show")]
    [InlineData("tween", "show frames over frames hide leave show", "show")]
    [InlineData("glow", "show frames over frames hide leave show", "show")]
    [InlineData("blink", "show frames over frames copy leave", "show")]
    [InlineData("blink", "show frames over frames hide show leave", "show")]
    public void A_control_shows_its_last_state(string kind, string calls, string fresh)
    {
        string look = Play(kind, fresh);
        Assert.Equal(look, Play(kind, calls));
        // Any other state looks different, so the control does show it.
        bool isLookOfNewControl = fresh is "show" or "show A" or "thumb show";
        // Guards against a Look that is blind to the state. The three listed scripts match a plain
        // "show" because A is the starting tab anyway and a replaced thumb lands where the old one
        // was. A new row whose reference looks like an untouched control must be added to the
        // list.
        Assert.Equal(isLookOfNewControl, look == Play(kind, "show"));
    }

    /// <summary>
    /// Builds a control in a window of its own, runs the words in order and returns what is seen
    /// once everything has settled.
    /// </summary>
    string Play(string name, string words)
    {
        var kind = Kinds[name];
        var window = PentoTools.AddChild(screen.Panel.GameObject);
        // Deactivated before Make, so that the control is put together while hidden and words
        // before the first "show" reach one that has never been open.
        window.Active = false;
        kind.Make(window);
        foreach (string word in words.Split(' '))
            switch (word)
            {
                case "show": window.Active = true; break;
                case "hide": window.Active = false; break;
                // Short compared with the 200 steps of "rest", so the next word can catch a
                // control in the middle of a motion or of typing.
                case "frames": screen.Stage.Step(8); break;
                case "rest": screen.Stage.Step(200); break;
                case "copy":
                    var original = window;
                    // From here on the words, Look and the final clean-up all act on the copy. The
                    // source is destroyed at once, so nothing it still holds can stand in for
                    // state that the copy failed to take over.
                    window = original.Clone(screen.Panel.Transform);
                    EngineObject.DestroyNow(original);
                    break;
                default: kind.Do(window, word); break;
            }
        // Lets tweens and typing run out, so that two scripts of different length are compared at
        // rest and not at different moments of the same motion.
        screen.Stage.Step(200);
        string look = kind.Look(window);
        // Removed at once because the next Play uses the same panel, and the look of tabs asks for
        // the active toggle by group number, not by window.
        EngineObject.DestroyNow(window);
        return look;
    }

    /// <summary>
    /// An expression body, so the dictionary is built again at each access. It can't be static
    /// because the label kinds need the font of this instance.
    /// </summary>
    Dictionary<string, Kind> Kinds => new()
    {
        ["tabs"] = Choices(1, "A", "B", "C"),
        ["check box"] = Choices(0, "A"),

        ["typewriter"] = new(window => AddLabel(window, 100).GameObject.Add<TypewriterEffect>(), static (window, word) =>
        {
            // Inactive children are included because scripts such as "first show" set the text
            // before the window opens, and "first" alone never opens it.
            var label = window.GetInChildren<UILabel>(includeInactive: true)!;
            // Six times the width of 100 that the label is made with, so a text already typed for
            // the narrow label has to be laid out again.
            if (word == "wide") label.width = 600;
            else if (word == "restart") label.Get<TypewriterEffect>()!.ResetToBeginning();
            else label.text = $"The {word} text, which is long enough for some lines";
        }, static window => window.GetInChildren<UILabel>(includeInactive: true)!.processedText),

        ["chat"] = new(window => AddLabel(window, 300).GameObject.Add<UITextList>().style = UITextList.Style.Chat, static (window, word) =>
        {
            var label = window.GetInChildren<UILabel>(includeInactive: true)!;
            if (word == "large") label.fontSize = 40;
            else label.Get<UITextList>()!.Add($"The {word} text, which is long enough for some lines");
        }, static window => window.GetInChildren<UILabel>()!.text),

        ["slider"] = new(static window =>
        {
            var bar = Add<UISlider>(window, "bar");
            bar.foregroundWidget = PentoTools.AddChild<UISprite>(bar.GameObject);
            bar.thumb = PentoTools.AddChild(bar.GameObject).Transform;
            // Lies between the ends, so that "empty" is a real change and a lost value would show.
            bar.value = 0.3f;
        }, static (window, word) =>
        {
            var bar = window.GetInChildren<UISlider>(includeInactive: true)!;
            if (word == "wide") bar.foregroundWidget!.width = 400;
            else if (word == "steps") bar.numberOfSteps = 3;
            else if (word == "thumb") bar.thumb = PentoTools.AddChild(bar.GameObject).Transform;
            else if (word == "empty") bar.value = 0;
            else ((UISprite)bar.foregroundWidget!).type = UIBasicSprite.Type.Filled;
        }, static window =>
        {
            var bar = window.GetInChildren<UISlider>()!;
            var fill = (UISprite)bar.foregroundWidget!;
            // Enabled is part of the look because a bar may hide its fill at zero. Region and fill
            // amount are both included because "filled" switches the sprite type, and leftovers of
            // the earlier type would show here.
            return $"{bar.thumb!.LocalPosition} {fill.Enabled} {fill.drawRegion} {fill.fillAmount}";
        }),

        ["popup"] = new(window =>
        {
            var list = AddLabel(window, 300).GameObject.Add<UIPopupList>();
            list.items = ["A", "B"];
            list.textLabel = list.Get<UILabel>();
        }, static (window, word) => window.GetInChildren<UIPopupList>(includeInactive: true)!.value = word,
            static window => window.GetInChildren<UILabel>()!.text),
        ["field"] = new(window =>
        {
            var input = AddLabel(window, 300).GameObject.Add<UIInput>();
            input.label = input.Get<UILabel>();
            // Set before the input first runs, as its hint. In the row "show typed frames copy
            // cleared" the copy is made while the label reads "typed", yet clearing it must bring
            // back "Your name".
            input.label!.text = "Your name";
        }, static (window, word) => window.GetInChildren<UIInput>()!.value = word == "typed" ? word : "", static window => window.GetInChildren<UILabel>()!.text),
        ["scale"] = Reacting(static button => button.Add<UIButtonScale>()),
        ["offset"] = Reacting(static button => button.Add<UIButtonOffset>().hover = new(30, 0, 0)),
        ["tween"] = Reacting(static button =>
        {
            button.Add<TweenScale>().to = new(2);
            // Switched off so that it doesn't play by itself on opening; only the hover trigger
            // below starts it.
            button.Get<TweenScale>()!.Enabled = false;
            button.Add<UIPlayTween>().trigger = AnimationOrTween.Trigger.OnHover;
        }),
        ["glow"] = Reacting(static button =>
        {
            // The tween sits on a child, so the button's own scale stays as it is and the usual
            // Look of Reacting would notice nothing. That is why Look is replaced below by one
            // that reads the tween.
            var glow = PentoTools.AddChild<TweenScale>(button);
            glow.to = new(2);
            glow.Enabled = false;
            var play = button.Add<UIPlayTween>();
            play.trigger = AnimationOrTween.Trigger.OnHover;
            play.tweenTarget = glow.GameObject;
        }) with { Look = static window => window.GetInChildren<TweenScale>()!.value.ToString() },
        ["blink"] = new(static window => Add<UISprite>(window, "sprite"), static (window, word) =>
        {
            var sprite = window.GetInChildren<UISprite>()!;
            // Ping-pong never ends by itself, so the 200 closing steps don't stop it. "leave"
            // switches the tween off, which must give back the first colour, and it needs an
            // earlier "over" to have added the tween.
            if (word == "over") TweenBlink.Begin(sprite.GameObject, 1, Color.Red)!.style = UITweener.Style.PingPong;
            else sprite.Get<TweenBlink>()!.Enabled = false;
        }, static window => window.GetInChildren<UISprite>()!.color.ToString()),
    };

    /// <summary>
    /// Makes one toggle per name. A group above zero is a set of tabs that starts with the first
    /// name; group 0 is a lone check box that starts unchecked.
    /// </summary>
    static Kind Choices(int group, params string[] names) => new(window =>
    {
        foreach (string name in names)
        {
            var choice = Add<UIToggle>(window, name);
            choice.group = group;
            // With group 1 and the names A, B and C only A starts active; with group 0 none does.
            choice.startsActive = group > 0 && name == names[0];
            choice.activeSprite = PentoTools.AddChild<UIWidget>(choice.GameObject);
            choice.GameObject.Add<TweenWidth>().to = 200;
            // Only activation may play this width tween, so a width out of step with the value
            // reveals a missed or doubled trigger.
            choice.Get<TweenWidth>()!.Enabled = false;
            choice.GameObject.Add<UIPlayTween>().trigger = AnimationOrTween.Trigger.OnActivate;
        }
    }, static (window, word) =>
    {
        // The last letter names the choice: "B" picks it, "startB" makes it the only one to start
        // active, and "showB" or "hideB" switches its own object. Plain "show" and "hide" never
        // get here, as Play takes them first.
        var choice = window.Transform.Find(word.AsSpan()[^1..])!.Get<UIToggle>()!;
        if (word.Length == 1) choice.value = true;
        else if (word.StartsWith("start"))
            foreach (var other in window.GetAllInChildren<UIToggle>(includeInactive: true)) other.startsActive = other == choice;
        else choice.GameObject.Active = word.StartsWith("show");
    }, window => $"{UIToggle.GetActiveToggle(group)?.Name} {string.Join(' ', window.GetAllInChildren<UIToggle>().Select(static choice => (choice.value, choice.activeSprite!.alpha, choice.Get<UIWidget>()!.width)))}");

    /// <summary>
    /// For controls that move under the pointer. They have to return to where they rested, so the
    /// look is just the button's position and scale.
    /// </summary>
    static Kind Reacting(Action<GameObject> addMotion) => new(window => addMotion(Add<UIWidget>(window, "button").GameObject), static (window, word) =>
    {
        var button = window.Transform.Find("button")!;
        // Moves the resting place itself. In "show frames aside over frames leave" the button must
        // come back to 200, not to the 0 where it was when the window opened.
        if (word == "aside") button.LocalPosition = new(200, 0, 0);
        else UICamera.Notify(button.GameObject, "OnHover", word == "over");
    }, static window => $"{window.Transform.Find("button")!.LocalPosition} {window.Transform.Find("button")!.LocalScale}");

    static T Add<T>(GameObject window, string name) where T : Component, new()
    {
        var added = PentoTools.AddChild<T>(window);
        added.Name = name;
        return added;
    }

    UILabel AddLabel(GameObject window, int width)
    {
        var label = Add<UILabel>(window, "label");
        label.trueTypeFont = font;
        label.fontSize = 20;
        // Keeps the label at the size given below whatever its text, so a change of width comes
        // from a script and not from the content.
        label.overflowMethod = UILabel.Overflow.ClampContent;
        label.SetDimensions(width, 300);
        return label;
    }
}
