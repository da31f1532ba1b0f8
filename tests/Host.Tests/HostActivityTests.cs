/*
 * Tests the desktop host's side of the bridge through which the client calls platform functions by
 * name. Most tests call HostBridge or the client's helpers, which reach the activity of the newest
 * TestHost, and then check the answer, the messages queued for the game or the host's record of
 * what it showed the player. Choice sets which option a question gets, counted from 0, so 0 takes
 * the first. The bridge and the application's folders are static state, so a test that replaces
 * them affects whatever runs after it in the same process until a new host is made.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Client.Core;
using Client.Platform;
using Client.Toolbox;
using EbonEngine;

namespace Host.Tests;

/// <summary>
/// Parallel runs are off because the tests share HostBridge.Activity and Application.Folders, which
/// are static: a second host made meanwhile would receive this test's calls.
/// </summary>
[TestClass(DisableParallelization = true)]
public sealed class HostActivityTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new instance of the class for each test, so each starts with a
    /// fresh host, with no messages and nothing shown.
    /// </summary>
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Compares two sets of names: those that the client's source passes to HostBridge.Call, and
    /// those that the host answered when the client's own code made the calls. A name or argument
    /// type on which the two sides differ throws or stays unanswered, and the test fails. When a
    /// new call is added to the client, it must be made here or in CallServices, or be listed in
    /// others.
    /// </summary>
    [Fact]
    public void The_client_and_the_host_agree_on_every_name_and_type_of_their_bridge()
    {
        // Questions get their second option, such as "No" or "Stay".
        host.Choice = 1;
        var bridge = new RecordingBridge(host.Activity);
        HostBridge.Activity = bridge;
        foreach (var operation in typeof(Ebon3DHelper).GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly))
        {
            // A bool parameter gets false and any other gets the text "none". An operation with,
            // say, an int parameter would make Invoke throw, so it would need a value of its own
            // here.
            var arguments = operation.GetParameters().Select(parameter => parameter.ParameterType == typeof(bool) ? false : (object)"none");
            if (operation.Name != nameof(Ebon3DHelper.UpdateLibrary)) operation.Invoke(null, [.. arguments]);
        }
        CallServices();
        // Finds both HostBridge.Call("name" and HostBridge.Call<type>("name", with the name in
        // group 2. A name that is held in a variable is not seen, so calls must spell it out to be
        // covered.
        string[] names = [.. Directory.EnumerateFiles(TestFolders.InRepository("src/Client"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(static file => Regex.Matches(File.ReadAllText(file), @"HostBridge\.Call(<.+?>)?\(""(\w+)"""))
            .Select(static call => call.Groups[2].Value).Distinct()];
        // The last one adds to the user's pictures. Only a running game makes the others, as in StartTests.
        string[] others = ["DoGetRequest", "IsOpenObb", "RebootApplication", "exitDialog", "showFailure", "updatePhoto"];
        // Ordinal order puts capitals before small letters, so "RebootApplication" comes before
        // "exitDialog"; others must be kept in that order. The comparison is exact: a listed name
        // that does get answered fails it too.
        Assert.Equal(others, names.Except(bridge.Answered).Order(StringComparer.Ordinal));
        // No method takes these arguments, so none is run.
        Assert.Equal(["takes (String)", "takes ()", "takes ()", "takes ()", "takes (String)", "takes (String)"], others.Select(name =>
            Regex.Match(Record.Exception(() => host.Activity.Call(name, new object(), new object()))!.Message, @"takes \(.*?\)").Value));
    }

    /// <summary>Every call that the client's services make.</summary>
    void CallServices()
    {
        // The results are not looked at. What counts is that each call reaches the host and
        // returns, which puts its name among the answered ones.
        var platform = new PlatformSDK();
        platform.OpenLogin(null);
        platform.OpenStoreLogin(1, null);
        platform.Logout("name");
        platform.OpenUserPanel();
        platform.OpenPay(1, 2, 3, 4, 5, 6, "id", "name", "server", "gold", 1.5f, "role", "", "", "", "");
        platform.setUserInfo(1, 2, 3, "id", "name", "server", "role", 4, "");
        platform.SendStatistic("type", "text");
        platform.CallPlatformFunc("key", "data", "callback");

        var notices = new NoticePush();
        notices.readyForNotificationService();
        notices.scheduleNotification(1, 5, "title", "text", 0);
        notices.unscheduleNotification(1);
        notices.unscheduleAllNotifications();

        var chat = new ChatVoiceHelper();
        chat.setChatKey("key");
        chat.VoiceStart(null, null);
        chat.VoiceStop();
        chat.VoiceCancel();
        var speech = new SpeechVoiceHelper();
        speech.VoiceSetPath();
        speech.SetVoiceUseCompactCodec(true);
        var recorder = new SoundRecorder();
        recorder.StartRecord(null, null);
        recorder.StopRecord();
        recorder.PlayRecord("none");
        recorder.EndRecord();

        var location = new LocationService();
        location.startUpdatingLocation();
        location.calcGPSDistance(location.getGPSLocation(), default);
        // update runs twice, first with the host's own answer to isPendingUpdate and then with
        // true, so that calls which depend on the answer are made in either case.
        location.update();
        host.Activity.Answer("isPendingUpdate", () => true); // as on a phone
        location.update();
        location.stopUpdatingLocation();

        var pictures = new ImagePicker();
        pictures.OpenPhotoLibrary(null);
        pictures.OpenCamera(null);
        pictures.ResizeJpegImage("/none", "/none", 1, 1, 80);
        VideoTools.openvideo("none");
        // Both values are needed, since the bridge has separate names for pausing and resuming.
        VideoTools.PauseVideo(true);
        VideoTools.PauseVideo(false);
        VideoTools.getVideoState();

        var keyboard = JKeyboard.Open("text", 0, false, false, false, false, "", 0);
        // The += reads the text and sets it, and the interpolation reads three more properties, so
        // this one line uses the keyboard's getters as well as a setter.
        keyboard.text += $"{keyboard.active} {keyboard.done} {keyboard.akeyboardheight}";
        keyboard.active = false;
        Util.GetBatteryLevel();
    }

    /// <summary>Passes the client's calls on, and records the names of those that succeed.</summary>
    sealed class RecordingBridge(IHostActivity host) : IHostActivity
    {
        /// <summary>
        /// A set, as the same name may be called many times.
        /// </summary>
        public HashSet<string> Answered { get; } = [];

        public object? Call(string method, params object?[] arguments)
        {
            // The name is added only after the call has returned. If the host throws, for example
            // because of a wrong argument type, the name stays out and shows up in the comparison
            // with the source.
            object? answer = host.Call(method, arguments);
            Answered.Add(method);
            return answer;
        }

        /// <summary>
        /// Passed on without a record, because the search of the source looks for HostBridge.Call
        /// only.
        /// </summary>
        public object? Get(string field) => host.Get(field);
        public IHostObject Create(string className, params object?[] arguments) => host.Create(className, arguments);
        public void TakeMessages(List<HostMessage> messages) => host.TakeMessages(messages);
    }

    /// <summary>
    /// Each row gives the type of the answer, the method and its arguments. A null type means that
    /// the answer is null. The types of the literals matter, because the host checks them: 1.5f is
    /// a Single and 1 an Int32. The answer's type must match exactly, so an int where a double is
    /// expected fails.
    /// </summary>
    [Theory]
    [InlineData(null, "OpenPay", 1, 2, 3, 4, 5, 6, "id", "name", "server", "gold", 1.5f, "role", "", "", "", "")]
    [InlineData(null, "setUserInfo", 1, 2, 3, "id", "name", "server", "role", 4, "")]
    [InlineData(null, "SendStatistic", "type", "msg")]
    [InlineData(null, "OpenUserPanel")]
    [InlineData(typeof(string), "CallPlatformFunc", "SetLight", "0.2", "")]
    [InlineData(null, "readyForNotificationService")]
    [InlineData(null, "unscheduleAllNotifications")]
    [InlineData(null, "VoiceStop")]
    [InlineData(null, "VoiceCancel")]
    [InlineData(null, "SetVoiceUseCompactCodec", true)]
    [InlineData(null, "startUpdatingLocation")]
    [InlineData(null, "stopUpdatingLocation")]
    [InlineData(null, "setPendingUpdate", false)]
    [InlineData(typeof(bool), "isPendingUpdate")]
    [InlineData(typeof(double), "getLatitude")]
    [InlineData(typeof(double), "getLongitude")]
    [InlineData(null, "PauseVideo")]
    [InlineData(null, "ResumeVideo")]
    [InlineData(typeof(int), "IsOpenObb")]
    [InlineData(typeof(int), "hostKeyboardGetHeight")]
    public void It_answers_what_the_media_and_platform_services_ask(Type? result, string method, params object[] arguments) =>
        Assert.Equal(result, host.Activity.Call(method, arguments)?.GetType());

    /// <summary>
    /// Names are case-sensitive: getDPI exists and getDpi does not. The messages must name the
    /// method and the types, as a mismatch shows up only when the call is made.
    /// </summary>
    [Fact]
    public void A_wrong_name_or_argument_is_an_error_that_says_so()
    {
        Assert.Contains("getDpi", Assert.Throws<MissingMethodException>(() => HostBridge.Call<int>("getDpi")).Message);
        Assert.Contains("scheduleNotification takes (Int32, Int32, String, String, Int32), not (Int32, Single)",
            Assert.Throws<ArgumentException>(() => HostBridge.Call("scheduleNotification", 1, 2f)).Message);
        Assert.Contains("getDPI answers Int32", Assert.Throws<InvalidCastException>(() => HostBridge.Call<string>("getDPI")).Message);
        // An exception from the host's own method must come through unwrapped: Assert.Throws
        // accepts exactly IOException, not one that holds it.
        host.Activity.Answer("getDPI", int () => throw new IOException("no screen"));
        Assert.Throws<IOException>(() => Ebon3DHelper.getDPI());
    }

    [Fact]
    public void Memory_is_reported_in_mebibytes_and_some_values_are_constant()
    {
        // The real value: no machine that runs this has less, or 4 TiB.
        Assert.InRange(Ebon3DHelper.memory_vail, 100, 1 << 22);
        // 1,572,864 bytes divided by 1,048,576 is 1.5, so a result that was rounded to whole
        // mebibytes would fail.
        foreach (string method in (string[])["getNativeHeapAllocateSize", "getNativeHeapSize", "getNativeHeapFreeSize", "getVailMemory"])
            host.Activity.Answer(method, () => 1_572_864L);
        Assert.Equal((1.5f, 1.5f, 1.5f, 1.5f), (Ebon3DHelper.getNativeHeapAllocateSize(), Ebon3DHelper.getNativeHeapSize(),
            Ebon3DHelper.getNativeHeapFreeSize(), Ebon3DHelper.memory_vail));

        // With no activity there is nobody to ask. The network state and the system's name must
        // still have their fixed values, and the helpers below must give empty values instead of
        // throwing.
        HostBridge.Activity = null;
        Assert.Equal((true, false, false, false, "android"), (Ebon3DHelper.isWifiConnected(), Ebon3DHelper.is2GConnected(),
            Ebon3DHelper.is3GConnected(), Ebon3DHelper.is4GConnected(), Ebon3DHelper.getDeviceSystemInfo()));
        Assert.Equal((0, "", null), (Ebon3DHelper.getDPI(), Ebon3DHelper.getPackageName(), Ebon3DHelper.GetPakFiles("x")));
    }

    [Fact]
    public void Packed_files_are_read_listed_and_copied_out_but_nothing_outside_the_two_folders()
    {
        // The files are put in reverse order, so the list expected below is sorted by name and not
        // by creation.
        host.Put("scriptspak/android/b.pak", "two");
        host.Put("scriptspak/android/a.pak", "one");
        // This file exists, so the null for its absolute path below cannot be explained by a
        // missing file.
        File.WriteAllText(Path.Combine(Application.Folders.Data, "secret"), "secret");

        Assert.Equal("two"u8, Ebon3DHelper.readBytesFromAssets("scriptspak/android/b.pak")!);
        Assert.Equal(["a.pak", "b.pak"], Ebon3DHelper.GetPakFiles("scriptspak/android/")!);
        Assert.True(Ebon3DHelper.ExportResourceFile2OtherPath("scriptspak/android/a.pak", "scriptspak_source/android/a.pak", true));
        Assert.Equal("one", File.ReadAllText(Path.Combine(Application.Folders.Writable, "scriptspak_source/android/a.pak")));
        Assert.True(Ebon3DHelper.ExportResourceDirectory("scriptspak", false));
        // The directory is copied with its subfolders, so both packs end up under the same
        // relative path in the writable folder.
        Assert.Equal(2, Directory.GetFiles(Path.Combine(Application.Folders.Writable, "scriptspak/android")).Length);

        // A missing file, a missing folder and a path that leads out of the package all answer
        // null, so callers need only one check.
        Assert.Null(Ebon3DHelper.readBytesFromAssets("none"));
        Assert.Null(Ebon3DHelper.GetPakFiles("none"));
        Assert.Null(Ebon3DHelper.GetPakFiles(".."));
        Assert.Null(Ebon3DHelper.readBytesFromAssets("../secret"));
        Assert.Null(Ebon3DHelper.readBytesFromAssets(Path.Combine(Application.Folders.Data, "secret")));
        // A copy is refused both when its source leaves the package and when its target leaves the
        // writable folder.
        Assert.False(Ebon3DHelper.ExportResourceFile2OtherPath("../secret", "secret", true));
        Assert.False(Ebon3DHelper.ExportResourceFile2OtherPath("scriptspak/android/a.pak", "../data/secret", true));
    }

    /// <summary>
    /// Tries each link in three ways. Choice is still 0, which is "Yes", so the question is shown
    /// for every link, but only an http or https address is then opened. A refused link raises no
    /// error: "example.com; ls" has no scheme and leaves just the question in Shown.
    /// </summary>
    [Theory]
    [InlineData("https://example.com/a?b=1", true)]
    [InlineData("http://127.0.0.1/", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("--help", false)]
    [InlineData("example.com; ls", false)]
    public void Only_web_addresses_are_opened(string link, bool opened)
    {
        Ebon3DHelper.OpenBowser(link);
        Ebon3DHelper.jumpToLink(link);
        Ebon3DHelper.popUpdateAlertView("Update", "Now?", "Yes", "No", link);
        Assert.Equal(opened ? [$"open {link}", $"open {link}", "Now? [Yes|No]", $"open {link}"] : ["Now? [Yes|No]"], host.Shown);
    }

    /// <summary>
    /// The first login takes the first option and gets a local name. The second takes the other
    /// option and gets "error". Both arrive as a LoginResult message, so scripts that wait for one
    /// are answered either way.
    /// </summary>
    [Fact]
    public void A_login_is_local_and_asks_the_player_unless_a_result_is_set()
    {
        HostBridge.Call("OpenLogin");
        host.Choice = 1;
        HostBridge.Call("OpenStoreLogin", 2);
        Assert.Equal(2, host.Shown.Count);
        Assert.Collection(host.Messages(),
            message => { Assert.Equal("LoginResult", message.Operation); Assert.StartsWith("local@", message.Text); },
            message => Assert.Equal(new("LoginResult", "error"), message));

        // Making this host turns the bridge to it, so the next call goes here and not to the host
        // field. A set result skips the question.
        using var settled = new TestHost(new HostSettings { LoginResult = "tester" });
        HostBridge.Call("OpenLogin");
        Assert.Equal([new("LoginResult", "tester")], settled.Messages());
        Assert.Empty(settled.Shown);
    }

    /// <summary>
    /// A null text means that there is no host.json, which gives the same defaults as an empty
    /// object. A null name means that the settings must be refused: for a package name with a path
    /// in it, a null name, a misspelt key or an empty file. All of these surface as JsonException,
    /// so a typing error in a package is not silently ignored.
    /// </summary>
    [Theory]
    [InlineData("""{"PackageName": "game.one", "LoginResult": "tester"}""", "game.one")]
    [InlineData("""{}""", "ebon.sample"), InlineData(null, "ebon.sample")]
    [InlineData("""{"PackageName": "../other"}""", null), InlineData("""{"PackageName": null}""", null)]
    [InlineData("""{"Pakage": "game"}""", null), InlineData("", null)]
    public void A_package_brings_its_own_settings(string? text, string? name)
    {
        // The folder is made even when no file is put, so the case without text tests a package
        // that exists but lacks host.json.
        string package = Directory.CreateDirectory(Application.Folders.Package).FullName;
        if (text is not null) host.Put("host.json", text);
        if (name is null) Assert.Throws<System.Text.Json.JsonException>(() => HostSettings.Of(package));
        else Assert.Equal(name, HostSettings.Of(package).PackageName);
    }

    /// <summary>
    /// Uses an activity with its own settings, while the TestHost still answers its questions and
    /// records them. The first call chooses to stay and must send nothing; the second chooses to
    /// leave.
    /// </summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void The_back_key_ends_the_game_after_a_question_unless_the_package_has_no_such_dialog(bool hasDialog)
    {
        using var activity = new HostActivity(new HostSettings { HasExitDialog = hasDialog }, host);
        var messages = new List<HostMessage>();
        host.Choice = 1; // to stay
        activity.Call("exitDialog");
        activity.TakeMessages(messages);
        Assert.Empty(messages);
        Assert.Equal(hasDialog ? ["Leave the game? [Leave|Stay]"] : [], host.Shown);

        host.Choice = 0;
        activity.Call("exitDialog");
        activity.TakeMessages(messages);
        // Without the dialog the call does nothing at all: no question and no QuitGame message.
        Assert.Equal(hasDialog ? [new("QuitGame", "")] : [], messages);
    }

    /// <summary>
    /// Three calls give four messages, because VoiceStart answers both the chat and the speech
    /// helper. A script that waits for a result would otherwise wait for ever.
    /// </summary>
    [Fact]
    public void Features_that_a_desktop_lacks_answer_with_an_error_when_scripts_wait_for_them()
    {
        HostBridge.Call("OpenPay", 1, 2, 3, 4, 5, 6, "id", "name", "server", "gold", 1f, "role", "", "", "", "");
        HostBridge.Call("VoiceStart");
        HostBridge.Call("openCamera");
        // Only the first two parts between the @ signs are compared, so "error@OpenPay@..."
        // becomes "error@OpenPay". An empty text leaves the operation's name with a space after
        // it.
        Assert.Equal(["CallScriptFunc error@OpenPay", "ChatVoiceHelper_OnVoiceFinish ", "SpeechVoiceHelper_OnVoiceFinish error", "ImagePicker_OnPickFinish "],
            host.Messages().Select(message => $"{message.Operation} {string.Join('@', message.Text.Split('@').Take(2))}"));
        Assert.Contains("Nothing was charged", host.Shown[0]);
    }

    /// <summary>
    /// The state is 0 before a video, 1 as soon as one is opened and 3 at the end. The file is
    /// missing, so the end comes without a picture, and a script that polls the state still gets
    /// there.
    /// </summary>
    [Fact]
    public void The_video_state_reports_playing_and_then_the_result()
    {
        int State() => HostBridge.Call<int>("getVideoState");
        Assert.Equal(0, State());
        HostBridge.Call("openvideo", "missing.mp4");
        Assert.Equal(1, State());
        // Frames are stepped while waiting, as nothing else drives the stage here. After 60
        // seconds SpinUntil gives false and the assertion fails.
        Assert.True(SpinWait.SpinUntil(() => { host.Stage.Step(); return State() == 3; }, 60_000));
    }

    [Fact]
    public void The_window_reports_its_visible_frame_and_the_plug_in_loader_finds_no_class()
    {
        var view = (IHostObject)((IHostObject)host.Activity.Call("getWindow")!).Call("getDecorView")!;
        var area = host.Activity.Create("android.graphics.Rect");
        // The rectangle is an output argument: the call fills the object, and its fields are read
        // afterwards by name.
        view.Call("getWindowVisibleDisplayFrame", area);
        Assert.Equal((Screen.Width, Screen.Height), (view.Call("getWidth"), view.Call("getHeight")));
        Assert.Equal([0, 0, Screen.Width, Screen.Height], ((string[])["left", "top", "right", "bottom"]).Select(area.Get));

        // The loader can be created, and loadClass answers null instead of throwing, so the client
        // can take the plug-in as absent.
        var loader = host.Activity.Create("dalvik.system.DexClassLoader", "plugin", "cache", null, host.Activity.Call("getClassLoader"));
        Assert.Null(loader.Call("loadClass", "com.example.Capture"));
    }

    /// <summary>
    /// The order matters: the restart request closes the window, but the new start comes only when
    /// the activity is disposed, so that two copies of the game do not run side by side.
    /// </summary>
    [Fact]
    public void A_restart_begins_when_the_program_has_ended()
    {
        Ebon3DHelper.restartApp();
        Assert.True(host.Stage.Window.Closed);
        Assert.Empty(host.Shown);
        host.Activity.Dispose();
        Assert.Equal(["start again"], host.Shown);
    }

    /// <summary>
    /// The typed "c" is added to the "ab" that was passed in. The line break is not part of the
    /// text: it ends the input, so done becomes true and active false. The step is needed for the
    /// typed keys to be taken in.
    /// </summary>
    [Fact]
    public void The_system_keyboard_types_into_the_hosts_text()
    {
        HostBridge.Call("showSoftInput", "ab", 0, false, false, false, false, "", 0);
        host.Stage.Window.Type("c\n");
        host.Stage.Step();
        Assert.Equal(("abc", true, false), (HostBridge.Call<string>("hostkeyboardGetText"),
            HostBridge.Call<bool>("hostkeyboardIsDone"), HostBridge.Call<bool>("hostkeyboardIsActive")));
    }

    /// <summary>
    /// Arguments are latitude and longitude in degrees, point by point. The points differ by 3.66
    /// degrees north to south, about 407 km, and by 11.05 degrees east to west, about 778 km at
    /// that latitude, which makes roughly 878 km. Swapped coordinates or a result in kilometres
    /// would fall outside the range.
    /// </summary>
    [Fact]
    public void GPS_distances_are_great_circle_metres()
    {
        double distance = HostBridge.Call<double>("calcGPSDistance", 52.52f, 13.405f, 48.8566f, 2.3522f);
        Assert.InRange(distance, 875_000, 880_000);
    }
}
