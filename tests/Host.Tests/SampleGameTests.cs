/*
 * Plays a packed copy of the sample game with simulated touches, keys and server messages. A test
 * edits sources in its own PlayedGame, packs them and passes a static job to Play; the job makes a
 * Player on the GameRun, acts through it, and sends strings to run.Report, which come back as the
 * array the test compares. Runs of one PlayedGame share its writable folder, so a later run finds
 * the progress and settings of an earlier one. Within a job the order of steps matters, because
 * each step acts on the page and task the last one left.
 */
using System.Text;
using Client.Core;
using Client.GameUI;
using Client.Toolbox;
using Client.Toolkit;
using EbonEngine;
using TestServer;
using static Host.Tests.FarBankTests;
using static Host.Tests.Player;

namespace Host.Tests;

/// <summary>Plays the sample game through its UI.</summary>
public sealed class SampleGameTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so edits to the sources and saved
    /// progress stay within one test.
    /// </summary>
    readonly PlayedGame game = new();

    /// <summary>
    /// With the address gone before packing, no run looks for a server at that port; Chat names its
    /// own server while the game runs.
    /// </summary>
    public SampleGameTests() => game.Change("files/platform/platform.lua", "\"127.0.0.1:7100\"", "nil");

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Packs first, so edits made since the last pack take effect. Tests that call game.Play
    /// directly run what was packed before.
    /// </summary>
    string[] Play(Action<GameRun> job)
    {
        game.Pack();
        return game.Play(job);
    }

    [Fact]
    public void The_story_can_be_finished_and_its_progress_survives_changed_sources()
    {
        // The lower goal lets the repeated launches of Story reach it within the 200 steps that Do
        // permits.
        game.Change("scripts/rules/tasks.lua", "goal = 3000", "goal = 100");
        string[] reported = Play(Story);
        Assert.Equal("Fill the bag, if you like", reported[0]);

        // These edits come after the first run and are packed by the second Play, which must show
        // the new lantern count and sprite while it keeps the saved progress.
        game.Change("scripts/places/ferry.lua", "lanterns.begin(48)", "lanterns.begin(9)");
        game.Change("bundles/gui/UI/bag.bundle", "label title", "sprite star\n    label title");
        // The second run must first repeat the three progress strings of the first; the last three
        // strings are the same readings after a fresh start was chosen.
        Assert.Equal([.. reported, "9 lanterns", "star", "Touch the water: float 3 lanterns", "0", "0 of 360 kinds"], Play(NextEvening));
    }

    static void Story(GameRun run)
    {
        var player = new Player(run);
        // Shared by the touches and the launches, so the number goes on rising from task to task:
        // the touches fall at x 300, 400, 500, and the first Launch passes on the next number.
        int launched = 0;
        void Launch() => player.Launch(launched++);

        Do(() => player.Touch(300 + 100 * launched++, 60));
        player.Until(static () => GameObject.FindAll<AudioSource>().Any(static source => source is { Playing: true, Clip.Name: "chime" }), "the chime plays");
        Do(Launch);
        // Tries three ways out of the dialog in turn. After "no" the count must still be 0 / 1,
        // and the B key must close the dialog, so only the final "yes" gives the keepsake away.
        Do(() =>
        {
            player.Open("bag");
            Answer(player, "bag/give", "no");
            Assert.Equal("0 / 1", Read("hud/count"));
            player.Press("bag/give");
            player.Await("dialog");
            player.Hit(KeyCode.B);
            Assert.False(IsOpen("dialog"));
            player.Open("bag");
            Answer(player, "bag/give", "yes");
            player.Press("bag/close");
        });
        Do(() =>
        {
            player.Open("chat");
            player.Type("good evening");
            player.Press("chat/close");
        });
        // DoubleClick reads Night after a single press of this button, so the Return key that
        // follows must not act as a second press.
        player.Press("hud/hour");
        player.Hit(KeyCode.Return);
        player.Wait(0.4);
        Assert.Equal("Night", Read("hud/hour"));
        Do(Launch);
        Do(Launch);
        player.Press("hud/hour");
        Do(Launch);
        Do(Launch);
        player.Listen();
        ReportProgress(run, player);

        // Repeats a step until the text of the current task changes. The Do calls must therefore
        // follow the order of the game's tasks, and two tasks in a row need different texts. After
        // 200 steps without a change it fails with the stuck task as the message.
        void Do(Action step)
        {
            player.Listen();
            string task = Read("hud/task");
            for (int steps = 0; Read("hud/task") == task; steps++)
            {
                Assert.True(steps < 200, task);
                step();
            }
        }
    }

    /// <summary>
    /// Reports the saved progress before anything is touched, then the lantern count and the new
    /// sprite's name, and last the progress after starting anew.
    /// </summary>
    static void NextEvening(GameRun run)
    {
        var player = new Player(run);
        ReportProgress(run, player);
        run.Report($"{Lanterns()} lanterns");
        player.Open("bag");
        run.Report(Part("bag/star").Name);

        player.Press("bag/close");
        player.Open("choices");
        Answer(player, "choices/anew", "yes");
        ReportProgress(run, player);
    }

    [Fact]
    public void A_player_who_goes_back_to_an_older_copy_of_the_game_gets_its_scripts_and_can_play_on()
    {
        // The newer scripts run from the package folder beside game.Update, with the same writable
        // folder as the later run. That later run calls game.Play without packing again, so it
        // meets progress which other scripts have saved.
        game.Release();
        // Stands in for the whole game: it saves an hour and a chapter, and only then creates the
        // object that UntilSaved waits for, so the run cannot end before the store. The older copy
        // is expected to show this state as Dusk and the task with which Story ends.
        game.Write("scripts/main.lua", """
            local saved = require "rules.saved"
            function start()
              saved.hour, saved.chapter = "noon", 20
              saved.store()
              EbonEngine.GameObject.Create("Saved")
            end
            """);
        game.Pack();
        GameRun.Play(UntilSaved, Path.Combine(game.Update, "../package"), game.Writable);
        Assert.Equal(["48 lanterns at Dusk: Fill the bag, if you like"], game.Play(Look));
    }

    static void UntilSaved(GameRun run) => run.StepUntil(static () => GameObject.Find("Saved") != null, "the scripts start");

    static void Look(GameRun run)
    {
        // Made only for the effect of its constructor; the readings below are static and need no
        // reference to it.
        _ = new Player(run);
        run.Report($"{Lanterns()} lanterns at {Read("hud/hour")}: {Read("hud/task")}");
    }

    /// <summary>
    /// The button must be one that asks for confirmation, since the answer is pressed only once the
    /// dialog is there; answer is the name of a dialog button, such as "yes".
    /// </summary>
    static void Answer(Player player, string button, string answer)
    {
        player.Press(button);
        player.Await("dialog");
        player.Press("dialog/" + answer);
    }

    /// <summary>
    /// Opens the bag because one of the three readings lies on that page. The order is task, light,
    /// count, and the story test relies on the task being first.
    /// </summary>
    static void ReportProgress(GameRun run, Player player)
    {
        player.Open("bag");
        foreach (string part in (string[])["hud/task", "hud/light", "bag/count"]) run.Report(Read(part));
        player.Press("bag/close");
    }

    [Fact]
    public void The_language_defaults_to_the_systems_or_English_and_the_players_settings_persist()
    {
        // This run only reads the title and chooses nothing, so the Chinese default must not be
        // kept: the next run, with a French system, has to begin in English.
        Assert.Equal(["灯渡"], Play(InChinese));
        Assert.Equal(["Lantern Ferry, 60 frames, music at 0.5", "灯渡, 30 frames, music at 0.0"], game.Play(Choose));
        // The system still says French here, so a first line in Chinese with 30 frames and silent
        // music can come only from the saved settings.
        Assert.Equal("灯渡, 30 frames, music at 0.0", game.Play(Choose)[0]);
    }

    static void InChinese(GameRun run)
    {
        // Set before the Player is made, because the title is read straight after that.
        run.Stage.Window.Language = "zh-CN";
        _ = new Player(run);
        run.Report(Read("hud/title"));
    }

    static void Choose(GameRun run)
    {
        run.Stage.Window.Language = "fr-FR";
        var player = new Player(run);
        player.Until(static () => Music() is not null, "the music plays");
        Assert.Equal(32, Music()!.Clip!.Length, 0.001); // four phrases of 8 seconds, or the loop stumbles
        Tell();
        player.Open("choices");
        player.Press("choices/zh");
        player.Press("choices/low");
        // Pressing 210 units to the left of the slider's middle brings the volume down to the 0.0
        // that the test expects.
        player.Press("choices/music", aside: -210);
        Tell();

        void Tell() => run.Report($"{Read("hud/title")}, {Application.TargetFrameRate} frames, music at {Music()!.Volume:F1}");
        // Gives null until a source with this clip exists, hence the wait before the first use.
        static AudioSource? Music() => GameObject.FindAll<AudioSource>().Find(static source => source.Clip?.Name == "evening");
    }

    [Fact]
    public void Chat_and_lanterns_go_through_the_server_and_markup_from_others_is_escaped() =>
        Assert.Equal(["1002 1001", "You: hello", "Traveller 7: </font><b>[ff0000][b]x<br>\\n heart", "Coral carp"], Play(Chat));

    static void Chat(GameRun run)
    {
        using var server = new GameServer();
        var player = new Player(run);
        // The server's port is known only now, so the address is put into the running game's table
        // before the chat opens.
        Client.Script.LuaScriptMgr.Instance.DoString($"PlatformTable.common.river_server = '127.0.0.1:{server.Port}'");
        player.Open("chat");
        player.Until(static () => Read("chat/company") == "Others can hear you", "the game finds the server");
        player.Type("hello");
        player.Touch(800, 60);
        // The game begins with 48 lanterns, so 49 means the launched one has been answered by the
        // server and added.
        player.Until(static () => Lanterns() == 49, "the lantern comes back");
        // Takes the first four bytes of each message as its number: the typed text went out as
        // 1002, then the lantern as 1001.
        run.Report(string.Join(' ', server.Received.Select(static message => BitConverter.ToInt32(message))));

        // A lantern whose first coordinate is not a number. It is pushed ahead of the two calls,
        // so it has arrived by the time their lines exist, and the count must still be 49.
        server.Push([.. BitConverter.GetBytes(1001), .. BitConverter.GetBytes(float.NaN), 0, 0, 0, 0]);
        // Tags, colour codes and a backslash with n must appear as plain text, while the tail, a
        // control character and <3, comes out as a space and the sprite named heart.
        server.Push(Call(7, 0, "</font><b>[ff0000][b]x<br>\\n\u0001<3"));
        server.Push(Call(7, 61, ""));
        player.Until(static () => Util.GetChild(Part("chat/list"), "3", false) is not null, "all calls have come");
        player.Wait(0.5);
        Assert.Equal(49, Lanterns());
        run.Report(Pieces("1"));
        run.Report(Pieces("2"));

        player.Press(Part("chat/3").GetAllInChildren<UILabel>().First(static label => label.text.Contains("Coral")).GameObject);
        player.Await("bag");
        run.Report(Read("bag/name"));

        // Only another player's message counts as unread.
        Lua("require('river').send_chat(require('rules.saved').traveller, 0, 'late')");
        server.Push(Call(8, 0, "later"));
        player.Until(static () => Part("hud/calls").Active, "a message is unread");
        Assert.Equal("1", Read("hud/new_calls"));

        // Rebuilds a chat line as it is seen, from the enabled pieces of its rich label. Heights
        // are rounded to rows of 20 units, so pieces at 4 and -3 share row 0 and one at -22 falls
        // in row -1, which comes later; within a row they go from left to right. A piece that is
        // no label must be a sprite, whose name is used instead.
        static string Pieces(string line) => string.Concat(Part("chat/" + line).GetInChildren<UIRichlabel>()!.Transform.Children
            .Select(static piece => piece.GameObject.Get<UIWidget>()!).Where(static piece => piece.Enabled)
            .OrderByDescending(static piece => MathF.Round(piece.Transform.LocalPosition.Y / 20)).ThenBy(static piece => piece.Transform.LocalPosition.X)
            .Select(static piece => (piece as UILabel)?.text ?? ((UISprite)piece).spriteName));
    }

    [Fact]
    public void The_badges_count_neither_keepsakes_that_are_gone_nor_messages_that_were_read_on_the_far_bank() => Play(LookAtBadges);

    static void LookAtBadges(GameRun run)
    {
        var player = new Player(run);
        player.Listen();
        player.Launch(0);
        // Feeds the message straight into the chat window's script, so no server is needed for the
        // badge.
        Lua("require('windows.chat').hear(7, 0, 'hello')");
        player.Until(static () => Part("hud/finds").Active && Part("hud/calls").Active, "both badges are there");
        player.Open("choices");
        Answer(player, "choices/anew", "yes");
        Assert.False(Part("hud/finds").Active);

        // The message is read on the other bank, through that scene's own chat button; the badge
        // must be gone after the return to the ferry.
        Go(player, "landing");
        player.Press("bank/chat");
        player.Await("chat");
        Go(player, "ferry");
        Assert.False(Part("hud/calls").Active);
    }

    [Fact]
    public void A_double_click_opens_a_page_also_when_it_loads_slowly_and_another_closes_it() => Play(DoubleClick);

    static void DoubleClick(GameRun run)
    {
        var player = new Player(run);
        // Kept as a screen position, so that every tap hits the same spot whatever page has opened
        // in the meantime.
        var button = GameUIManager.instance!.camera!.WorldToScreen(Part("hud/bag").Transform.Position);
        Tap();
        // Each check waits 0.3 first, so the second tap comes late after the first but directly
        // after the page has opened. It must still count as part of the double click and leave the
        // bag open; only a tap 0.5 later closes it.
        run.StepUntil(() =>
        {
            run.Stage.Wait(0.3);
            return IsOpen("bag");
        }, "the bag opens");
        Tap();
        Assert.True(IsOpen("bag"));
        player.Wait(0.5);
        Tap();
        Assert.False(IsOpen("bag"));
        // Asks for the bag again and presses another button at once: the hour must change, and the
        // bag must no longer be wanted.
        Tap();
        player.Press("hud/hour");
        Assert.Equal((false, "Night"), (Lua("return require('windows.bag').wanted"), Read("hud/hour")));

        void Tap() => player.Touch(button.X, button.Y);
    }

    [Fact]
    public void What_is_typed_before_the_chat_has_opened_is_written_into_it() => Play(TypeAhead);

    static void TypeAhead(GameRun run)
    {
        var player = new Player(run);
        run.Stage.Window.Press(KeyCode.C);
        run.Stage.Window.Type("c");
        run.Stage.Step();
        // The string holds b, u, a backspace, o and b, which leaves "bob". The c that opened the
        // chat must not be in it, and the letter b must not open the bag.
        foreach (char letter in "bu\bob")
        {
            run.Stage.Window.Press((KeyCode)letter);
            run.Stage.Window.Type(letter.ToString());
            run.Stage.Step();
        }
        player.Await("chat");
        player.Wait(0.3);
        Assert.Equal("bob", Part("chat/typed").Get<UIInput>()!.value);
        Assert.False(IsOpen("bag"));
    }

    [Fact]
    public void The_ferryman_goes_on_when_the_page_or_the_crossing_that_interrupted_him_is_over() =>
        Assert.Equal(["Add a few", "Add a few", "Add a few", "dismissed", "Good even"], Play(InterruptFerryman));

    static void InterruptFerryman(GameRun run)
    {
        var player = new Player(run);
        player.Await("story");
        // Two presses turn the page to the line that starts with "Add a few", which must return
        // after each interruption.
        player.Press("story/page");
        player.Press("story/page");
        ReportLine();
        player.Open("bag");
        Assert.False(IsOpen("story"));
        player.Hit(KeyCode.Escape);
        ReportLine();
        FarBankTests.Go(player, "landing");
        FarBankTests.Go(player, "ferry");
        ReportLine();

        // With the story itself open, Escape dismisses it. It has to stay away for the wait of 3
        // and come back, with another line, only when the quest button is pressed.
        player.Hit(KeyCode.Escape);
        player.Wait(3);
        run.Report(IsOpen("story") ? "open" : "dismissed");
        player.Press("hud/quest");
        ReportLine();

        void ReportLine()
        {
            player.Await("story");
            // Nine characters are enough to tell the lines apart; a shorter speech would throw
            // here.
            run.Report(Read("story/speech")[..9]);
        }
    }

    [Fact]
    public void All_letters_belong_to_the_open_chat_and_a_half_typed_message_waits_for_it() =>
        Assert.Equal(["cat and boat", "cat and boat:) back", "cat and boat:) back", "hello", "Dusk"], Play(KeepTyping));

    static void KeepTyping(GameRun run)
    {
        var player = new Player(run);
        // Wraps the chat's say function: each text sent is also appended to the global said, and
        // the first function still gets it.
        Lua("said, say = '', require('windows.chat').say  require('windows.chat').say = function(text) said = said .. text  say(text) end");
        player.Open("chat");
        Type("hello");
        var send = GameUIManager.instance!.camera!.WorldToScreen(Part("chat/send").Transform.Position);
        player.Touch(send.X, send.Y);
        Type("cat and boat"); // while the button springs back
        run.Report(Field().value);

        // The messages take the focus with a drag, and the button with its press.
        var messages = GameUIManager.instance!.camera!.WorldToScreen(Part("chat/list").Transform.Position);
        run.Stage.Window.TouchDown(messages.X, messages.Y);
        run.Stage.Window.TouchMove(messages.X, messages.Y + 60);
        run.Stage.Step(2);
        run.Stage.Window.TouchUp();
        player.Press("chat/smile");
        Type(" back");
        run.Report(Field().value);

        player.Press("chat/close");
        player.Open("chat");
        run.Report(Field().value);
        Field().value = "";
        player.Type("\U0001F600"); // the font has no such character
        // Still only "hello": neither the half-typed text, which was cleared, nor the character
        // without a glyph has been sent.
        run.Report(Lua("return said"));
        run.Report(Read("hud/hour"));

        UIInput Field() => Part("chat/typed").Get<UIInput>()!;

        // Sends a key press and its text for each letter, with one frame between letters. Unlike
        // player.Type it does not send the message, so the text stays in the field.
        void Type(string text)
        {
            foreach (char letter in text)
            {
                run.Stage.Window.Press((KeyCode)letter);
                run.Stage.Window.Type(letter.ToString());
                run.Stage.Step();
            }
            player.Wait(0.3);
        }
    }

    [Fact]
    public void A_chat_of_any_typing_and_touching_loses_no_letter() => Assert.Equal([], Play(TypeAndTouch));

    /// <summary>
    /// The rule under test: what was sent plus what is still in the field equals the letters typed,
    /// in order. For a, &lt;send&gt;, b, said is "a" and the field "b", together "ab". Only rounds
    /// that break the rule are reported, so the expected list is empty.
    /// </summary>
    static void TypeAndTouch(GameRun run)
    {
        var player = new Player(run);
        Lua("said, say = '', require('windows.chat').say  require('windows.chat').say = function(text) said = said .. text  say(text) end");
        player.Open("chat");
        var field = Part("chat/typed").Get<UIInput>()!;
        var (send, messages) = (At("chat/send"), At("chat/list"));
        // A fixed seed makes every run take the same steps, so a reported round can be repeated.
        var random = new Random(1);
        for (int round = 0; round < 100; round++)
        {
            string typed = "", steps = "";
            for (int i = 0; i < 12; i++)
            {
                char letter = (char)('a' + random.Next(26));
                // Of eight equal chances four type the letter, one each sends, presses Return or
                // drags, and one does nothing.
                string step = random.Next(8) switch { < 4 => letter.ToString(), 4 => "<send>", 5 => "<return>", 6 => "<drag>", _ => "" };
                if (step.Length == 1) typed += letter;
                Do(step, letter);
                // With 0 frames the next step falls into the same frame as this one; the dots in
                // the report show how many frames passed.
                int frames = random.Next(3);
                run.Stage.Step(frames);
                steps += step + new string('.', frames);
            }
            // Gives the last touches and keys time to take effect before the letters are counted.
            run.Stage.Step(20);
            string kept = Lua("local all = said  said = ''  return all") + field.value;
            if (kept != typed || !IsOpen("chat")) run.Report($"{steps} gives {kept}");
            field.value = "";
        }

        void Do(string step, char letter)
        {
            var window = run.Stage.Window;
            switch (step)
            {
                case "": break;
                case "<send>": window.Tap(send.X, send.Y); break;
                case "<return>": Hit(KeyCode.Return, '\n'); break;
                // Press, move and release all come without a frame in between, which is quicker
                // than the drag in KeepTyping.
                case "<drag>":
                    window.TouchDown(messages.X, messages.Y);
                    window.TouchMove(messages.X, messages.Y + 40);
                    window.TouchUp();
                    break;
                default: Hit((KeyCode)letter, letter); break;
            }

            void Hit(KeyCode key, char typed)
            {
                window.Press(key);
                window.Type(typed.ToString());
            }
        }

        static System.Numerics.Vector3 At(string part) => GameUIManager.instance!.camera!.WorldToScreen(Part(part).Transform.Position);
    }

    /// <summary>
    /// Lays out a chat message as number 1002, sender, keepsake, text and 240 zero bytes, with no
    /// length field for the text. Call(7, 61, "") starts with the bytes EA 03 00 00 07 00 3D 00 on
    /// a little-endian machine and is 248 bytes long.
    /// </summary>
    static byte[] Call(ushort who, ushort keepsake, string text) =>
        [.. BitConverter.GetBytes(1002), .. BitConverter.GetBytes(who), .. BitConverter.GetBytes(keepsake), .. Encoding.UTF8.GetBytes(text), .. new byte[240]];
}
