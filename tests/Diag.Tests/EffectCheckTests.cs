/*
 * Covers two tools for effects: the statistics of creation times, which are posted to a server,
 * and the check that goes through the effect files and writes faulty ones to text files. The
 * statistics test reads the posted form back from a local server. The check is started by Begin
 * and advances only when OnUpdate is called, so the tests drive it themselves until mIsUpdate
 * turns false.
 */
using System.Text.Json.Nodes;
using Actor.Tests;
using Client.Core;
using Client.Diag;
using EbonEngine;
using TestServer;
using static Diag.Tests.Steps;

namespace Diag.Tests;

public sealed class EffectCheckTests
{
    /// <summary>
    /// The fourth form part holds the data as JSON. The result is null as long as nothing has been
    /// recorded.
    /// </summary>
    static JsonNode? Statistics(TestServer.WebRequest request) => JsonNode.Parse(request.Parts[3].Text)!["itemDic"]!["EffectInitInfo"];

    [Fact]
    public void Creation_times_are_posted_and_stay_for_the_next_report() => Play(static game =>
    {
        const string Posted = "[keyPath] EffectInitInfo upload profier data success";
        using var server = new WebServer();
        server.Answer("/effects", WebReply.Text(""));
        CollectEffectDataManager.instance.CollectEffectInitInfo(server.Url + "/effects");
        game.AwaitLog(Posted);
        Assert.Null(Statistics(server.Requests[0]));

        // The overload with a name and a time records; the one with an address sends. These three
        // give count 3, total 5 + 3 + 8 = 16, maximum 8 and minimum 3.
        foreach (int time in new[] { 5, 3, 8 }) CollectEffectDataManager.CollectEffectInitInfo("earlier", time);
        game.Run($"FxManager.Instance:SendEffectInitMessage('{server.Url}/effects')");
        // The first report has already logged this line, so its occurrences are counted.
        game.StepUntil(() => game.CountLog(Posted) == 2);
        var request = server.Requests[1];
        Assert.Equal(["deviceName", "time", "type", "data"], request.Parts.Select(static part => part.Name));
        Assert.Matches(@"^\d{8}T\d{6}$", request.Parts[1].Text);
        var items = Statistics(request)!.AsArray();
        Assert.Equal("""{"name":"earlier","count":3,"totalTime":16,"maxTime":8,"minTime":3}""", items[0]!.ToJsonString());
        Assert.Equal(10, (int)items.Single(static item => (string?)item!["name"] == "spark")!["count"]!);

        CollectEffectDataManager.instance.CollectEffectInitInfo(server.Url + "/nowhere");
        game.AwaitLog("[keyPath] EffectInitInfo upload profier data failed : 404");
        // The entry is still there after a successful report and a failed one: sending doesn't
        // clear the statistics.
        Assert.Equal("earlier", (string?)Statistics(server.Requests[2])![0]!["name"]);
    });

    [Fact]
    public void The_check_lists_faulty_and_unreadable_effects() => Play(static game =>
    {
        // The same effect now exists under two file names, and must still be logged once.
        File.Copy(ModelGame.FileOf("effect/spark_prefab"), ModelGame.FileOf("effect/spark.prefab"));
        File.WriteAllText(ModelGame.FileOf("effect/torn (1)_prefab"), "no bundle");
        // The torn file can't be loaded and causes errors, which would otherwise fail the test.
        game.ErrorsFail = false;
        var check = Begin();
        game.StepUntil(() =>
        {
            check.OnUpdate();
            return !check.mIsUpdate;
        });
        // Names are listed without the suffix and without a copy number: "torn (1)_prefab" becomes
        // "torn".
        Assert.Equal("blank   丢失了材质或贴图\ntorn   丢失了材质或贴图\nui/bare   丢失了材质或贴图\n", File.ReadAllText("effect_check_file/playing_miss_mat_prefab.log"));
        Assert.Equal("blank   存在active为false\n", File.ReadAllText("effect_check_file/playing_active_prefab.log"));
        Assert.Single(game.LogLines, "spark");
        Assert.Equal(2, GameObject.Find("Checked effects")!.Transform.Children.Count);
    });

    [Fact]
    public void An_effect_that_never_calls_back_is_recorded_after_the_time_out() => Play(static game =>
    {
        var check = Begin();
        check.OnUpdate();
        // One frame of 29 seconds stays just below the time-out, so the check must still be
        // waiting for the first effect.
        game.Step(1, 29);
        for (int i = 0; i < 2; i++) check.OnUpdate();
        Assert.DoesNotContain("spark", game.LogLines); // it comes second
        // The limit of 20 rounds ends the loop if the check hangs; the assertion after it then
        // fails.
        for (int step = 0; step < 20 && check.mIsUpdate; step++)
        {
            check.OnUpdate();
            // A load takes several frames, so a single frame longer than the time-out makes it time out.
            game.Step(1, 31);
        }
        Assert.False(check.mIsUpdate);
        Assert.Contains("spark ", File.ReadAllText("effect_check_file/playing_miss_mat_prefab.log"));
        // Further frames let loads that finish after their time-out call back while the game still
        // runs.
        game.Step(30);
    });

    static EffectCheckTest Begin()
    {
        // The check writes to a relative path, so the current folder must be set before it starts.
        Environment.CurrentDirectory = Locations.WritableFolder;
        EffectCheckTest.Instance.checkMissEffect();
        return EffectCheckTest.Instance;
    }
}
