/*
 * Exercises VideoManager, and the script binding that loads videos, against a scripted host. The
 * constructor answers the host's video calls by running a script function, so host calls and
 * callbacks land in the same list, scripts.Heard, and one comparison checks the order of both.
 * Playback is driven by changing the state field and stepping the stage. Reading Heard also
 * empties it, so a test that reads it repeatedly has to collect what it gets.
 */
using Client.Core;
using Client.Platform;
using Client.Res;
using Client.Script;
using Client.Toolbox;
using EbonEngine;

namespace Platform.Tests;

public sealed class VideoTests : IDisposable
{
    const string Packed = "misc/videos/worldview.xxx";

    readonly Scripts scripts = new();
    readonly VideoManager videos = new();
    readonly GameObject screen = new("screen");
    int state;

    public VideoTests()
    {
        // The answer reads the field at each call, so a test changes what the host reports just by
        // assigning state.
        scripts.Host.Activity.Answer("getVideoState", () => state);
        // The returned callback is dropped on purpose: the call is needed because it makes host a
        // function that the script text below can call.
        scripts.Hearing("host");
        foreach (string method in (string[])["PauseVideo", "ResumeVideo"]) scripts.Host.Activity.Answer(method, () => scripts.Run($"host('{method}')"));
        scripts.Host.Activity.Answer("openvideo", (string file) => scripts.Run($"host('{Path.GetFileName(file)}')"));
    }

    public void Dispose() => scripts.Dispose();

    [Fact]
    public void Video_start_and_end_callbacks_run_once_and_the_error_callback_every_frame()
    {
        videos.StartPlayVideo(screen, "a/b.mp4", scripts.Hearing("open"), scripts.Hearing("ended"), scripts.Hearing("failed"));
        // Each of the states 0, 1 and 2 lasts one frame. The loop leaves state at 3, so the two
        // further steps account for the two "failed" entries.
        for (state = 0; state < 3; state++) scripts.Host.Stage.Step();
        scripts.Host.Stage.Step(2);
        videos.Pause(true);
        videos.Pause(false);
        Assert.Equal(["open", "ended", "host,b.mp4", "failed", "failed", "host,PauseVideo", "host,ResumeVideo"], scripts.Heard);
    }

    [Fact]
    public void An_error_is_only_reported_to_the_one_who_plays_the_video()
    {
        videos.StartPlayVideo(screen, "a.mp4", null, null, scripts.Hearing("first"));
        videos.StartPlayVideo(screen, "b.mp4", null, null, scripts.Hearing("second"));
        // State 3 is reported after both starts, and the second start has replaced the callbacks
        // of the first.
        state = 3;
        scripts.Host.Stage.Step();
        Assert.Equal(["host,a.mp4", "host,b.mp4", "second"], scripts.Heard);
    }

    [Fact]
    public void A_video_without_a_parent_object_only_calls_the_error_callback()
    {
        videos.StartPlayVideo(null, "a.mp4", scripts.Hearing("open"), scripts.Hearing("ended"), scripts.Hearing("failed"));
        Assert.Equal(["failed"], scripts.Heard);
        Assert.Contains("video parent is null", scripts.Log);
    }

    [Fact]
    public void The_packaged_video_is_copied_when_missing_or_forced_but_never_over_a_download()
    {
        string copy = Util.GetWritablePath(Packed);
        // Nothing is packaged yet, so even a forced export creates no file and only logs the
        // missing source.
        videos.InitVideo(mustExport: true);
        Assert.False(File.Exists(copy));
        Assert.Contains("sourceVideo not exit , you can not export：" + Util.GetReadOnlyPath(Packed), scripts.Log);

        // The rows build on each other: "second" is packaged while the copy of "first" exists, so
        // the unforced call keeps "first"; the forced call then replaces it with "third".
        foreach (var (packed, mustExport, copied) in ((string, bool, string)[])[("first", false, "first"), ("second", false, "first"),
            ("third", true, "third")])
        {
            scripts.Host.Put(Packed, packed);
            videos.InitVideo(mustExport);
            Assert.Equal(copied, File.ReadAllText(copy));
        }

        ResService.Instance.Reset();
        // This call puts "downloaded" in the place of "third" and registers it with its digest.
        // The forced export after it must then leave the file alone.
        ResService.Instance.UpdateResData("/" + Packed, 7, Digests.MD5Buffer("downloaded"u8.ToArray()), "downloaded"u8.ToArray());
        videos.InitVideo(mustExport: true);
        ResService.Instance.OnDestroy();
        Assert.Equal("downloaded", File.ReadAllText(copy));
    }

    [Fact]
    public void A_script_plays_a_video_on_a_widget_or_gets_the_error()
    {
        Directory.CreateDirectory(Util.GetWritablePath("videos"));
        File.Copy(Path.Combine(AppContext.BaseDirectory, "bars.mp4"), Util.GetWritablePath("videos/bars.mp4"));
        // The flag is static and keeps its value between tests, so it is cleared before binding to
        // this test's script state.
        LuaBinder.register_over = false;
        LuaBinder.BindFirst(LuaScriptMgr.Instance.GetL());
        LuaBinder.Bind(LuaScriptMgr.Instance.GetL());
        LuaBinder.RegisterAll();
        // player and target are globals because the later script chunks use them again.
        scripts.Run("""
            local parent = EbonEngine.GameObject.Create("videos")
            Util.LoadVideo("videos/bars.mp4", parent, function(widget, prepared)
              player, target = prepared, widget.mainTexture
              hear(player.Width, target == player.Target)
            end)
            Util.LoadVideo("missing", parent, function() hear("prepared") end, function() hear("failed") end)
            """);
        var heard = new List<string>();
        // The two loads may finish in either order, which is why the results are gathered here and
        // sorted before they are compared.
        scripts.StepUntil(() =>
        {
            heard.AddRange(scripts.Heard);
            return heard.Count == 2;
        });
        scripts.Run("player:Play()");
        scripts.Host.Stage.Step(2);
        // Again from the beginning, which needs no second call of the function, unlike what is only prepared.
        scripts.Run("hear(player.Position > 0) player:Stop() player:Play()");
        scripts.StepUntil(() => Find().Position > 0);
        scripts.Run("player:Stop() player:Prepare()");
        scripts.StepUntil(() => Find().IsPrepared);
        // The target texture belongs to the player: destroying the player's object must make
        // target cease to exist, heard as the final "false".
        scripts.Run("EbonEngine.EngineObject.Destroy(player.GameObject)");
        scripts.Host.Stage.Step(2);
        scripts.Run("hear(EbonEngine.EngineObject.Exists(target))");
        Assert.Equal(["64,true", "failed", "true", "64,true", "false"], heard.Order().Concat(scripts.Heard));

        // Single throws unless exactly one player has this file, so it also guards against a
        // leftover or duplicated player.
        static VideoPlayer Find() => GameObject.FindAll<VideoPlayer>().Single(static player => player.File.EndsWith("bars.mp4"));
    }
}
