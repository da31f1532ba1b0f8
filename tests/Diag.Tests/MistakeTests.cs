/*
 * Runs Lua scripts with mistakes in them against a live client and checks what their author is
 * told, or that the script carries on. Two tests are driven by data: one loops over the calls that
 * mistakes.lua builds from docs/api.lua, the other over the table of scripts and messages.
 * Messages of the table are counted in the client's log file by LinesWith, before and after the
 * script. The other tests set Lua globals with game.Run, let frames pass with game.Step and read
 * the result back with game.Eval. State carries over from one script to the next within a test, so
 * the order of the scripts matters.
 */
using System.Text.RegularExpressions;
using Actor.Tests;
using Client.Script;
using EbonEngine;
using static Diag.Tests.Steps;

namespace Diag.Tests;

/// <summary>What the author of a script gets to read after a mistake.</summary>
public sealed partial class MistakeTests
{
    /// <summary>From the exceptions of the runtime and its libraries.</summary>
    [GeneratedRegex(@"\(Parameter '|Object reference|instance of an object|outside the bounds|valid values|present in the dictionary|Exception"
        + "|Unable to cast|Arithmetic operation|Input string|Sequence contains|Array dimensions|Collection was modified|Non-negative")]
    private static partial Regex RuntimeWords();

    /// <summary>"mistakes.lua" makes the calls.</summary>
    [Fact]
    public void Every_listed_function_and_variable_answers_a_bad_value_in_plain_words_and_causes_no_later_error() => Play(static game =>
    {
        // Some functions make folders with the names that they are given.
        Environment.CurrentDirectory = Application.Folders.Writable;
        // Both texts go in as Lua globals, so they need no escaping inside the chunk that is run
        // next.
        LuaScriptMgr.Instance.lua.SetGlobal("source", File.ReadAllText(TestFolders.InRepository("tests/Diag.Tests/mistakes.lua")));
        LuaScriptMgr.Instance.lua.SetGlobal("list", File.ReadAllText(TestFolders.InRepository("docs/api.lua")));
        // The "@" makes Lua show the rest of the chunk's name as a file name in messages. A syntax
        // error makes loadstring return nil and a message, which assert raises. The three results
        // become globals because the loop below calls them by name in separate chunks.
        game.Run("count, try, clean_up = assert(loadstring(source, '@mistakes.lua'))(list)");
        int count = game.Eval<int>("count"), refused = 0;
        // Without this, a list that yields few calls or none would let the test pass with next to
        // nothing tried.
        Assert.True(count > 10_000);
        var faults = new List<string>();
        for (int i = 1; i <= count; i++)
        {
            string name = "", problem = "";
            // The step and the cleaning up belong inside: an error that shows only in the next
            // frame, or when the objects are removed, is then still charged to the call that
            // caused it.
            string[] errors = game.ErrorsOf(() =>
            {
                // The pattern needs exactly two strings. With any other result both variables stay
                // empty, and the call counts as one that was not refused.
                if (LuaScriptMgr.Instance.DoString($"return try({i})") is [string tried, string told]) (name, problem) = (tried, told);
                game.Step();
                LuaScriptMgr.Instance.DoString("clean_up()");
            });
            // An empty problem means that the call took its bad value without complaint, which is
            // allowed; the total is checked after the loop.
            if (problem != "") refused++;
            if (RuntimeWords().IsMatch(problem)) faults.Add($"{name}: {problem}");
            // An error counts as a fault here if an exception is named in it; other logged errors
            // are let through. Three lines of it are enough to show the place.
            faults.AddRange(errors.Where(static error => error.Contains("Exception: ")).Select(error => $"{name}, later: {string.Join(" ", error.Split('\n').Take(3))}"));
        }
        // Shows that the values tried are really bad ones. With a count of 10,001 the integer
        // division gives 5,000, so at least 5,001 calls must be refused.
        Assert.True(refused > count / 2);
        Assert.True(faults.Count == 0, string.Join('\n', faults.Take(30)));
    });

    /// <summary>
    /// The scripts run in this order in one client, and several use the global "window" that the
    /// test below sets. Told is searched for as plain text, so it may be just the start of a
    /// message, as in "can't find ", and may span several lines. Where it holds "test.lua:1:", it
    /// also checks that the error points at the script's own line.
    /// </summary>
    static readonly (string Script, string Told)[] mistakes =
    [
        ("GameUIManager.instance:OpenWindow('', 2, 0, {}, {})", "Engine (Info): [key path err!]layout is empty!"),
        ("GameUIManager.instance:OpenWindow('hello', 1, 0, {}, {})", "Engine (Info): [Key path: err happens!]Warning...........Show Panel may error hello"),
        ("Util.GetControl(window, { 'typo', 'UILabel' })", "Engine (Info): Can't find Obj:typo"),
        ("Util.GetControl(window, { 'news', 'UILable' })", "Engine (Info): Can't find UILable int news"),
        ("Util.GetChild(window, 'page', false):Get('UISprite').spriteName = 'Page'", "Engine (Warn): The atlas plain has no sprite Page. It has: "),
        ("UITexture.Create(window):ChangeSprite('typo', 'fruits')", "Engine (Warn): can't find "),
        ("UIButton.onPlayDefaultSond = print", "Lua (Warn): test.lua:1: class UIButton has no variable onPlayDefaultSond: did you mean onPlayDefaultSound?"),
        ("Fadewick.Instance:TransitionMaskFXNotEffect('Unlit/Texture', 'typo.png')", "Engine (Warn): SyncResLoader: Load Texture Failed. filePath = /misc/typo.png"),
        ("EbonEngine.Input.GetTouch(-1)", "Lua (Error): test.lua:1: Input.GetTouch cannot use these arguments: got (-1)"),
        ("EbonEngine.Time.Scale = 0 / 0", "Lua (Error): test.lua:1: Time.Scale cannot be nan"),
        ("EbonEngine.Time.FixedStep = -1", "Lua (Error): test.lua:1: Time.FixedStep cannot be -1"),
        ("EbonEngine.Application.Folders = nil", "Lua (Error): test.lua:1: bad value for 'Application.Folders' (Folders expected, got nil)"),
        ("Cookies.on_ring = print", "Engine (Info): This Type Cannot Add to Cookies!Need[Table, Number, String]! Key: on_ring\nstack traceback:\n\ttest.lua:1: in main chunk"),
        ("Util.MD5Buffer(nil)", "Lua (Error): test.lua:1: MD5Buffer() fail, error:this is no buffer"),
        ("HardWareQuality.SetLowQualityInfo(nil)", "Lua (Error): test.lua:1: HardWareQuality.SetLowQualityInfo cannot use these arguments: got (nil)"),
        ("EbonEngine.Camera.Main:AddCommands(1, nil)", "Lua (Error): test.lua:1: Camera.AddCommands cannot use these arguments: got (1, nil)"),
    ];

    [Fact]
    public void A_mistake_is_told_once_as_a_warning_or_as_an_error_at_its_line() => Play(static game =>
    {
        // The callback must exist before the window is opened, since it is what stores the loaded
        // window for the scripts of the table. Writing by stream is switched on because LinesWith
        // reads the log file.
        game.Run("JLog.m_log_by_stream_write = true JLog.m_log_by_agent = false function OnWindowLoadCallback(_, loaded) window = loaded end");
        game.Run("GameUIManager.instance:OpenWindow('hello', 1, 0, {}, {})");
        game.StepUntil("displayed");
        foreach (var (script, told) in mistakes)
        {
            // The text may be in the log already, so the checks below look at the increase.
            int before = LinesWith(told);
            LuaScriptMgr.Instance.lua.DoBytes(System.Text.Encoding.UTF8.GetBytes(script), "@test.lua");
            game.StepUntil(() => LinesWith(told) > before, $"\"{told}\" is logged after {script}");
            // Twelve frames are more than the ten after which repeats are summed up. A message
            // that comes back every frame would therefore show as a second match or as a "frames
            // in a row" line.
            game.Step(12);   // the log sums up what comes in ten frames in a row
            // The script is part of both tuples just to be named when the test fails. The rest
            // demands exactly one new match and no summary of repeats.
            Assert.Equal((script, before + 1, 0), (script, LinesWith(told), LinesWith("frames in a row")));
        }
    });

    /// <summary>
    /// Counts matches, not lines: a text that occurs twice splits the log into three pieces, and
    /// one less is the result. Single throws unless there is exactly one log file in the folder.
    /// </summary>
    static int LinesWith(string text)
    {
        string log = Directory.GetFiles(Application.Folders.Writable, "log_*.log").Single();
        // FileShare.ReadWrite lets the file be opened while the client still holds it open for
        // writing.
        using var reader = new StreamReader(new FileStream(log, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
        return reader.ReadToEnd().Split(text).Length - 1;
    }

    [Fact]
    public void A_new_game_has_every_function_that_the_client_calls_by_name() => Play(static game =>
    {
        // Takes the first argument of these calls where it is a plain string, such as OnNetRecv
        // from Call("OnNetRecv". The look-behind skips a Call that follows a dot or is the end of
        // a longer name, since that is a different method.
        string[] names = [.. Directory.EnumerateFiles(TestFolders.InRepository("src/Client"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(static file => Regex.Matches(File.ReadAllText(file), @"(?:LuaFunction|LuaUpdateFun|(?<![.\w])Call)\(""([\w.]+)"""))
            .Select(static call => call.Groups[1].Value).Distinct()];
        // Four known names prove that the search still works. If it found nothing, the last check
        // would pass on an empty list.
        Assert.Superset(new HashSet<string> { "SetLiftState", "ShowPlatformTopTips", "OnNetRecv", "update" }, names.ToHashSet());
        // The script of these tests has some of its own.
        game.Run("update, OnWindowLoadCallback, OnWindowDisplay, OnWindowClose = nil");
        // Has to run after the clearing, or the clearing would remove what this script defines.
        // The single nil clears all four names, as Lua fills up missing values with nil.
        game.Run(File.ReadAllText(TestFolders.InRepository("tools/Packer/defaults/scripts/core/global.lua")));
        Assert.Equal([], names.Where(name => LuaScriptMgr.Instance.lua.Function(name) is null));
    });

    /// <summary>They often come from a search without a result, from an object that is gone, or from a share of nothing.</summary>
    [Fact]
    public void Nil_and_numbers_that_are_none_stop_no_script_where_they_do_no_harm() => Play(static game =>
    {
        // The Transform is kept while its object is destroyed, which gives a reference to
        // something that is gone. A list set to nil has to read back as an empty one, and 0 / 0
        // gives nan. An error in any line would end the chunk there.
        game.Run("""
            local function add(name) return EbonEngine.GameObject.Create(name):Add(name) end
            local gone = EbonEngine.GameObject.Create("gone").Transform
            gone.GameObject:DestroyNow()
            local grid, tween, list, bar = add "UIGrid", add "TweenAlpha", add "UIPopupList", add "UIProgressBar"
            assert(not grid:RemoveChild(gone) and grid:GetIndex(nil) == -1)
            tween:RemoveOnFinished(nil)
            EbonEngine.Material.Create(nil).Shader = EbonEngine.Shader.Find("typo")
            list.items, bar.onChange = nil, nil
            assert(list.items.Count == 0)
            bar.value = 0 / 0
            bar.Transform.LocalPosition = Vector3.New(0, 0 / 0)
            """);
        // Lets frames work with the values that were set, as nan may do its harm there and not
        // when it is assigned.
        game.Step(2);
    });

    [Fact]
    public void A_check_that_fails_does_not_keep_the_player_from_typing() => Play(static game =>
    {
        // The check gets the character's code and returns the code to insert, where 0 drops it.
        // From "abc", 97 becomes 98, 98 is dropped and 99 becomes 100, which leaves "bd".
        game.Run("""
            local field = EbonEngine.GameObject.Create("field")
            input = field:Add("UIInput")
            input.label = EbonEngine.GameObject.Create("label", field.Transform):Add("UILabel")
            input.onValidate = function(text, place, character) if character == 98 then return 0 end return character + 1 end
            input:Insert("abc")
            """);
        Assert.Equal("bd", game.Eval<string>("input.value"));
        // Indexing the missing field raises an error for each character. The input then takes the
        // characters unchanged, so "abc" is added to "bd".
        game.Run("input.onValidate = function(text) return text.missing.field end input:Insert('abc')");
        Assert.Equal("bdabc", game.Eval<string>("input.value"));
        // Returning nothing drops the character like 0 does: of "wxy", just the x with code 120
        // gets through.
        game.Run("input.onValidate = function(text, place, character) if character == 120 then return character end end input:Insert('wxy')");
        Assert.Equal("bdabcx", game.Eval<string>("input.value"));
    });

    [Fact]
    public void Layers_without_a_distance_are_drawn_up_to_the_far_plane() => Play(static game =>
    {
        // Seen from z = -4, a far distance of 499 ends at z = 495, so the boxes at 490 are in view
        // and those at 500 are not. Layer 1 has the distance 0 and layer 9 lies beyond the end of
        // the list; both must fall back to the far plane.
        game.Run("""
            for _, layer in ipairs { 1, 9 } do
              for _, z in ipairs { 490, 500 } do
                local box = EbonEngine.GameObject.Create("box")
                box.Layer, box.Transform.Position = layer, Vector3.New(0, 1, z)
                box:Add("MeshFilter").Mesh = EbonEngine.Mesh.CreateCube()
                box:Add("MeshRenderer").SharedMaterial = EbonEngine.Material.Create(nil)
              end
            end
            EbonEngine.Camera.Main.Far = 499 -- from z = -4
            EbonEngine.Camera.Main.LayerDistances = { 2, 0 }
            """);
        game.Step(2);
        // Adds up places instead of counting draws, so two boxes that share one draw still count
        // as two.
        Assert.Equal(2, game.Draws.Sum(static draw => draw.Places.Length));
    });
}
