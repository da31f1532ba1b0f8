using System.Reflection;
using System.Text.RegularExpressions;
using Client.Core;
using EbonEngine;

namespace Host.Tests;

[TestClass(DisableParallelization = true)]
public sealed class HostActivityTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_client_and_the_host_agree_on_every_name_and_type_of_their_bridge()
    {
        host.Choice = 1;
        foreach (var operation in typeof(Ebon3DHelper).GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly))
        {
            var arguments = operation.GetParameters().Select(parameter => parameter.ParameterType == typeof(bool) ? false : (object)"none");
            if (operation.Name != nameof(Ebon3DHelper.UpdateLibrary)) operation.Invoke(null, [.. arguments]);
        }
        string[] names = [.. Directory.EnumerateFiles(TestFolders.InRepository("src/Client"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(static file => Regex.Matches(File.ReadAllText(file), @"HostBridge\.Call(<.+?>)?\(""(\w+)"""))
            .Select(static call => call.Groups[2].Value).Distinct()];
        Assert.Contains("startRecord", names);
        // No method takes these arguments, so none is run.
        Assert.Equal([], names.Where(name => Record.Exception(() => host.Activity.Call(name, new object(), new object())) is MissingMethodException));
    }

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

    [Fact]
    public void A_wrong_name_or_argument_is_an_error_that_says_so()
    {
        Assert.Contains("getDpi", Assert.Throws<MissingMethodException>(() => HostBridge.Call<int>("getDpi")).Message);
        Assert.Contains("scheduleNotification takes (Int32, Int32, String, String, Int32), not (Int32, Single)",
            Assert.Throws<ArgumentException>(() => HostBridge.Call("scheduleNotification", 1, 2f)).Message);
        Assert.Contains("getDPI answers Int32", Assert.Throws<InvalidCastException>(() => HostBridge.Call<string>("getDPI")).Message);
        host.Activity.Answer("getDPI", int () => throw new IOException("no screen"));
        Assert.Throws<IOException>(() => Ebon3DHelper.getDPI());
    }

    [Fact]
    public void Memory_is_reported_in_mebibytes_and_some_values_are_constant()
    {
        host.Activity.Answer("getNativeHeapAllocateSize", () => 1_572_864L);
        Assert.Equal(1.5f, Ebon3DHelper.getNativeHeapAllocateSize());
        Assert.True(Ebon3DHelper.memory_vail > 1);

        HostBridge.Activity = null;
        Assert.Equal((true, false, false, false, "android"), (Ebon3DHelper.isWifiConnected(), Ebon3DHelper.is2GConnected(),
            Ebon3DHelper.is3GConnected(), Ebon3DHelper.is4GConnected(), Ebon3DHelper.getDeviceSystemInfo()));
        Assert.Equal((0, "", null), (Ebon3DHelper.getDPI(), Ebon3DHelper.getPackageName(), Ebon3DHelper.GetPakFiles("x")));
    }

    [Fact]
    public void Packed_files_are_read_listed_and_copied_out_but_nothing_outside_the_two_folders()
    {
        host.Put("scriptspak/android/b.pak", "two");
        host.Put("scriptspak/android/a.pak", "one");
        File.WriteAllText(Path.Combine(Application.Folders.Data, "secret"), "secret");

        Assert.Equal("two"u8, Ebon3DHelper.readBytesFromAssets("scriptspak/android/b.pak")!);
        Assert.Equal(["a.pak", "b.pak"], Ebon3DHelper.GetPakFiles("scriptspak/android/")!);
        Assert.True(Ebon3DHelper.ExportResourceFile2OtherPath("scriptspak/android/a.pak", "scriptspak_source/android/a.pak", true));
        Assert.Equal("one", File.ReadAllText(Path.Combine(Application.Folders.Writable, "scriptspak_source/android/a.pak")));
        Assert.True(Ebon3DHelper.ExportResourceDirectory("scriptspak", false));
        Assert.Equal(2, Directory.GetFiles(Path.Combine(Application.Folders.Writable, "scriptspak/android")).Length);

        Assert.Null(Ebon3DHelper.readBytesFromAssets("none"));
        Assert.Null(Ebon3DHelper.GetPakFiles("none"));
        Assert.Null(Ebon3DHelper.readBytesFromAssets("../secret"));
        Assert.Null(Ebon3DHelper.readBytesFromAssets(Path.Combine(Application.Folders.Data, "secret")));
        Assert.False(Ebon3DHelper.ExportResourceFile2OtherPath("scriptspak/android/a.pak", "../data/secret", true));
    }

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

        using var settled = new TestHost(new HostSettings { LoginResult = "tester" });
        HostBridge.Call("OpenLogin");
        Assert.Equal([new("LoginResult", "tester")], settled.Messages());
        Assert.Empty(settled.Shown);
    }

    [Theory]
    [InlineData("""{"PackageName": "game.one", "LoginResult": "tester"}""", "game.one")]
    [InlineData("""{}""", "ebon.sample"), InlineData(null, "ebon.sample")]
    [InlineData("""{"PackageName": "../other"}""", null), InlineData("""{"PackageName": null}""", null)]
    [InlineData("""{"Pakage": "game"}""", null), InlineData("", null)]
    public void A_package_brings_its_own_settings(string? text, string? name)
    {
        string package = Directory.CreateDirectory(Application.Folders.Package).FullName;
        if (text is not null) host.Put("host.json", text);
        if (name is null) Assert.Throws<System.Text.Json.JsonException>(() => HostSettings.Of(package));
        else Assert.Equal(name, HostSettings.Of(package).PackageName);
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void The_back_key_ends_the_game_after_a_question_unless_the_package_has_no_such_dialog(bool hasDialog)
    {
        using var activity = new HostActivity(new HostSettings { HasExitDialog = hasDialog }, host);
        activity.Call("exitDialog");
        var messages = new List<HostMessage>();
        activity.TakeMessages(messages);
        Assert.Equal(hasDialog ? [new("QuitGame", "")] : [], messages);
        Assert.Equal(hasDialog ? ["Leave the game? [Leave|Stay]"] : [], host.Shown);
    }

    [Fact]
    public void Features_that_a_desktop_lacks_answer_with_an_error_when_scripts_wait_for_them()
    {
        HostBridge.Call("OpenPay", 1, 2, 3, 4, 5, 6, "id", "name", "server", "gold", 1f, "role", "", "", "", "");
        HostBridge.Call("VoiceStart");
        HostBridge.Call("openCamera");
        Assert.Equal(["CallScriptFunc error@OpenPay", "ChatVoiceHelper_OnVoiceFinish ", "SpeechVoiceHelper_OnVoiceFinish error", "ImagePicker_OnPickFinish "],
            host.Messages().Select(message => $"{message.Operation} {string.Join('@', message.Text.Split('@').Take(2))}"));
        Assert.Contains("Nothing was charged", host.Shown[0]);
    }

    [Fact]
    public void The_video_state_reports_playing_and_then_the_result()
    {
        int State() => HostBridge.Call<int>("getVideoState");
        Assert.Equal(0, State());
        HostBridge.Call("openvideo", "missing.mp4");
        Assert.Equal(1, State());
        Assert.True(SpinWait.SpinUntil(() => { host.Stage.Step(); return State() == 3; }, 60_000));
    }

    [Fact]
    public void The_window_reports_its_visible_frame_and_the_plug_in_loader_finds_no_class()
    {
        var view = (IHostObject)((IHostObject)host.Activity.Call("getWindow")!).Call("getDecorView")!;
        var area = host.Activity.Create("android.graphics.Rect");
        view.Call("getWindowVisibleDisplayFrame", area);
        Assert.Equal((view.Call("getWidth"), view.Call("getHeight")), (area.Get("right"), area.Get("bottom")));

        var loader = host.Activity.Create("dalvik.system.DexClassLoader", "plugin", "cache", null, host.Activity.Call("getClassLoader"));
        Assert.Null(loader.Call("loadClass", "com.example.Capture"));
    }

    [Fact]
    public void A_restart_begins_when_the_program_has_ended()
    {
        Ebon3DHelper.restartApp();
        Assert.True(host.Stage.Window.Closed);
        Assert.Empty(host.Shown);
        host.Activity.Dispose();
        Assert.Equal(["start again"], host.Shown);
    }

    [Fact]
    public void The_system_keyboard_types_into_the_hosts_text()
    {
        HostBridge.Call("showSoftInput", "ab", 0, false, false, false, false, "", 0);
        host.Stage.Window.Type("c\n");
        host.Stage.Step();
        Assert.Equal(("abc", true, false), (HostBridge.Call<string>("hostkeyboardGetText"),
            HostBridge.Call<bool>("hostkeyboardIsDone"), HostBridge.Call<bool>("hostkeyboardIsActive")));
    }

    [Fact]
    public void GPS_distances_are_great_circle_metres()
    {
        double distance = HostBridge.Call<double>("calcGPSDistance", 52.52f, 13.405f, 48.8566f, 2.3522f);
        Assert.InRange(distance, 875_000, 880_000);
    }
}
