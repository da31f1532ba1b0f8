/*
 * Checks how messages from the host platform reach the SDK and the game's scripts, and how calls
 * go back to the host. Tell sends messages through the simulated activity and steps the stage; the
 * tests then read what the scripts heard, what the host showed and what was logged. The SDK
 * instance and several flags are static and outlive a test, so the constructor resets some and
 * tests set the others they depend on.
 */
using Client.Core;
using Client.Platform;
using Client.Start;
using EbonEngine;

namespace Platform.Tests;

public sealed class HostMessageTests : IDisposable
{
    readonly Scripts scripts = new();
    readonly PlatformSDK sdk = new();

    public HostMessageTests()
    {
        // Dropping the old instance first makes Instance return a fresh one without callbacks from
        // an earlier test.
        PlatformSDK.DestroyInstance();
        sdk = PlatformSDK.Instance;
        PlatformSDK.login_result = "";
        PlatformMsgHandler.is_open_hostcrash = false;
        // CallScriptFunc records its text as "script,text", which is how the tests see that a
        // message reached the scripts.
        scripts.Run("PlatformTable = {common = {}} PlatformInterface = {CallScriptFunc = function(text) hear('script', text) end}");
        _ = new GameObject("GameMain");
        PlatformMsgHandler.Init();
    }

    public void Dispose() => scripts.Dispose();

    /// <summary>
    /// Sends all the messages before a single Step, so a test can check their order within one
    /// frame.
    /// </summary>
    void Tell(params (string Operation, string Text)[] messages)
    {
        foreach (var (operation, text) in messages) scripts.Host.Activity.Send(operation, text);
        scripts.Host.Stage.Step();
    }

    [Fact]
    public void Known_host_messages_run_in_order_and_unknown_ones_are_skipped()
    {
        // DYJBHS and CallScriptFunc end in the same script function. The last message has no text,
        // and the scripts hear nothing of it.
        Tell(("DYJBHS", "b"), ("Init", ""), ("CallScriptFunc", "a"), ("DYJBHS", ""));
        Assert.Equal(["script,b", "script,a"], scripts.Heard);
        Assert.Contains("the host sent the unknown message Init", scripts.Log);
    }

    [Fact]
    public void An_early_login_result_is_kept_for_the_next_callback()
    {
        Tell(("LoginResult", "early"));
        // The stored result answers the callback at once, so the host's login is not shown.
        sdk.OpenLogin(scripts.Hearing("login"));
        Assert.Equal(["login,early"], scripts.Heard);
        Assert.Empty(scripts.Host.Shown);

        // The early result has been used up, so this login goes to the host and is answered after
        // a Step.
        sdk.OpenLogin(scripts.Hearing("again"));
        Assert.Single(scripts.Host.Shown);
        scripts.Host.Stage.Step();
        // Expects a single entry although "login,early" was heard before: Heard holds what arrived
        // since it was last read.
        Assert.StartsWith("again,local@", Assert.Single(scripts.Heard));

        sdk.OpenLogin(null);
        Tell(("LoginResult", "late"), ("CallScriptFunc", "logout"));
        // After a logout no stored result may remain, or the next login would receive the old one.
        Assert.Equal("", PlatformSDK.login_result);
    }

    [Fact]
    public void A_logout_while_the_client_loads_opens_the_login_again()
    {
        ClientInfo.login_in_loading = true;
        // With both flags set this way, a logout opens the host's login and the scripts are not
        // told.
        yClientProxy.mLoadMainLua = false;
        Tell(("DYJBHS", "logout"));
        Assert.Single(scripts.Host.Shown);
        yClientProxy.mLoadMainLua = true;
        Tell(("DYJBHS", "logout"));
        // Shown keeps its entries, so a count still at one means that the second logout opened no
        // login. It went to the scripts instead, which are loaded by now.
        Assert.Single(scripts.Host.Shown);
        Assert.Equal(["script,logout"], scripts.Heard);

        // A login that opens with the game is the scripts' own.
        ClientInfo.login_in_loading = false;
        yClientProxy.mLoadMainLua = false;
        Tell(("DYJBHS", "logout"));
        Assert.Single(scripts.Host.Shown);
        Assert.Equal(["script,logout"], scripts.Heard);
    }

    [Fact]
    public void Only_the_length_of_player_data_is_logged()
    {
        Tell(("LoginResult", "secret"), ("CallScriptFunc", "secret"), ("HttpGetResponse", "secret"));
        // The word must not appear in any line; its length, 6, is what the log may show.
        Assert.DoesNotContain(scripts.Log, line => line.Contains("secret"));
        Assert.Contains("CallBack LoginResult, Data:6 characters", scripts.Log);
        Assert.Contains("DYJBHS message = 6 characters", scripts.Log);
    }

    [Fact]
    public void Scripts_are_notified_of_pause_and_resume()
    {
        sdk.SetPauseCallback(scripts.Hearing("pause"));
        sdk.SetRebackCallback(scripts.Hearing("back"));
        // Registers a listener under the name the client calls itself, so the returned callback is
        // not needed.
        scripts.Hearing("OnBackstageFlag");
        scripts.Host.Stage.Window.SetVisible(false);
        // A Step after each change gives the pause and the resume a frame of their own. The flag
        // is heard before the callback in both.
        scripts.Host.Stage.Step();
        scripts.Host.Stage.Window.SetVisible(true);
        scripts.Host.Stage.Step();
        Assert.Equal(["OnBackstageFlag,true", "pause", "OnBackstageFlag,false", "back"], scripts.Heard);
    }

    /// <summary>
    /// In the readable rows the value before differs from the result, which proves that it was
    /// written. A nil entry counts as readable and gives false; 'x' and {} leave the value alone.
    /// </summary>
    [Theory]
    [InlineData("1", false, true)]
    [InlineData("0", true, false)]
    [InlineData("nil", true, false)]
    [InlineData("'2'", false, true)]
    [InlineData("'x'", true, true)]
    [InlineData("{}", false, false)]
    public void An_unreadable_platform_flag_keeps_its_value(string value, bool before, bool after)
    {
        scripts.Run($"PlatformTable.common.key = {value}");
        PlatformMsgHandler.ReadPlatformConfigBool("key", ref before);
        Assert.Equal(after, before);

        // Without the whole table the value is kept, unlike a nil entry inside the table, which
        // turns it to false.
        scripts.Run("PlatformTable = nil");
        PlatformMsgHandler.ReadPlatformConfigBool("key", ref before);
        Assert.Equal(after, before);
    }

    [Fact]
    public void Payment_and_role_data_reach_the_host_in_their_order()
    {
        // Every argument has its own digit or letter, so two swapped arguments would change the
        // joined string.
        string? heard = null;
        scripts.Host.Activity.Answer("OpenPay", (int a, int b, int c, int d, int e, int f, string g, string h, string i, string j,
            float k, string l, string m, string n, string o, string p) => { heard = $"{a}{b}{c}{d}{e}{f}{g}{h}{i}{j}{k}{l}{m}{n}{o}{p}"; });
        sdk.OpenPay(1, 2, 3, 4, 5, 6, "g", "h", "i", "j", 1.5f, "l", "m", "n", "o", "p");
        Assert.Equal("123456ghij1.5lmnop", heard);
        scripts.Host.Activity.Answer("setUserInfo", (int a, int b, int c, string d, string e, string f, string g, int h, string i) =>
            { heard = $"{a}{b}{c}{d}{e}{f}{g}{h}{i}"; });
        // The 8 is a number between strings, so its type and place are checked as well.
        sdk.setUserInfo(1, 2, 3, "d", "e", "f", "g", 8, "i");
        Assert.Equal("123defg8i", heard);
    }

    [Fact]
    public void A_host_that_quits_the_game_closes_the_window()
    {
        Tell(("QuitGame", "x"));
        Assert.True(scripts.Host.Stage.Window.Closed);
    }
}
