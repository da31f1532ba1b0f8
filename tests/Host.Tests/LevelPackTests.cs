/*
 * Tests the zip packs that Lua scripts download and extract through LevelZipManager during play. A
 * test puts files on the test server and starts the game with a job, which runs in a child process
 * and shares no variables with the test; what it finds comes back as reported text, and the test
 * then checks files and request counts. The jobs first call RunToEnd, then start work from Lua.
 * Callbacks leave their results in the Lua globals answer or answers, which the job polls while it
 * steps frames.
 */
using System.Text.Json;
using Client.Core;
using Client.Res;
using Client.Script;
using EbonEngine;
using TestServer;
using static Host.Tests.UpdatedGame;

namespace Host.Tests;

/// <summary>The packs that scripts fetch while the game runs.</summary>
public sealed class LevelPackTests(Releases releases) : IClassFixture<Releases>, IDisposable
{
    /// <summary>
    /// Each test gets its own game, while the Releases fixture is made once and shared by the tests
    /// of this class.
    /// </summary>
    readonly UpdatedGame game = new(releases);

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_script_lists_and_downloads_a_pack_and_extracts_it_once_the_remote_list_is_readable()
    {
        byte[] pack = Zip(("misc/new.txt", "new"));
        string md5 = Describe(pack).md5;
        game.Server.Put("/pack/10.zip", pack);
        game.Server.Answer("/control/level_pack.php", WebReply.Text(md5));
        // The first entry is reported before the scripts run; the others follow the nine uses of
        // Call in FetchPacks, one each and in the same order. In the last one, 3 is the number of
        // bytes unpacked, the length of "new".
        Assert.Equal(
        [
            "version 2, scripts 1", $"{md5} true", $"{md5} true", "pack/10.zip 0 false", "false", "pack/gone.zip 0 false",
            $"pack/10.zip {pack.Length} true", "false", "true", "[] [10] 3",
        ], game.Start(FetchPacks).Split("; "));
        Assert.Equal("new", File.ReadAllText(game.Writable + "/misc/new.txt"));
        // The list was asked for twice but fetched once, so the second answer did not need the
        // server.
        Assert.Equal(1, game.RequestsFor("/control/level_pack.php"));
    }

    static void FetchPacks(GameRun run)
    {
        RunToEnd(run);
        ClientInfo.IsFullPackage = false;
        // Leaves the remote list as broken JSON, so that extraction fails even when the pack is
        // there. It is replaced by a valid list before the last attempt.
        FileHelperEx.WriteAllText(RemoteList[1..], "{ \"/misc");
        var lua = LuaScriptMgr.Instance;
        lua.DoString("""
            packs = LevelZipManager.GetInstance()
            function listed(text, ok) md5, answer = text, text .. ' ' .. tostring(ok) end
            function downloaded(id, name, size, ok) answer = name .. ' ' .. size .. ' ' .. tostring(ok) end
            function extracted(ok) answer = tostring(ok) end
            """);
        Call("packs:GetAvailableZip(listed)");
        Call("packs:SaveAvailableJson('') packs:GetAvailableZip(listed)");
        // A wrong digest gives size 0 and false, and the pack must not count as downloaded: the
        // extraction after it fails. Further down, the right digest in capitals is accepted.
        Call("packs:DownloadLevelZip('pack/10.zip', 'another digest', downloaded)");
        Call("packs:ExtractZip({ 'pack/10.zip' }, extracted)");
        Call("packs:DownloadLevelZip('pack/gone.zip', md5, downloaded)");
        Call("packs:DownloadLevelZip('pack/10.zip', md5:upper(), downloaded)");
        Call("packs:ExtractZip({ 'pack/10.zip' }, extracted)");
        FileHelperEx.WriteAllText(RemoteList[1..], ListOf("/misc/new.txt", "new"));
        Call("packs:ExtractZip({ 'pack/10.zip' }, extracted)");
        Call("""
            local before = packs:GetLocalPackInfo()
            packs:SaveLocalPackInfo('10')
            answer = ('[%s] [%s] %d'):format(before, packs:GetLocalPackInfo(), packs:GetUnzipBytes(0))
            """);

        // Clears answer before the script runs, as otherwise the wait would end at once with the
        // previous result. The callback may come in a later frame, so frames are stepped until
        // answer is set.
        void Call(string script)
        {
            lua.DoString("answer = nil " + script);
            run.StepUntil(() => Answer() is not null, script + " is answered");
            run.Report(Answer());
        }

        object? Answer() => lua.DoString("return answer")![0];
    }

    [Fact]
    public void A_pack_may_be_larger_than_other_replies()
    {
        // One byte more than the limit for other replies, the smallest size that shows packs are
        // exempt from it.
        byte[] pack = new byte[HttpReply.MaxBodyLength + 1];
        game.Server.Put("/pack/large.zip", pack);
        Assert.EndsWith($"{pack.Length} true", game.Start(FetchLargePack));
    }

    static void FetchLargePack(GameRun run)
    {
        RunToEnd(run);
        // The digest is worked out again from equal bytes, because the job cannot use the test's
        // pack array.
        LuaScriptMgr.Instance.DoString($"""
            LevelZipManager.GetInstance():DownloadLevelZip('pack/large.zip', '{Describe(new byte[HttpReply.MaxBodyLength + 1]).md5}',
              function(id, name, size, ok) answer = size .. ' ' .. tostring(ok) end)
            """);
        run.StepUntil(static () => LuaScriptMgr.Instance.DoString("return answer")![0] is not null, "the pack is stored");
        run.Report(LuaScriptMgr.Instance.DoString("return answer")![0]);
    }

    [Fact]
    public void A_pack_that_is_requested_again_during_its_download_arrives_once_for_both()
    {
        game.Server.Put("/pack/10.zip", Bytes("a pack"));
        Assert.EndsWith("true true", game.Start(FetchPackTwice));
        Assert.Equal("a pack", File.ReadAllText(game.Writable + "/pack/10.zip"));
        Assert.Equal(1, game.RequestsFor("/pack/10.zip"));
    }

    /// <summary>
    /// Lua declares request on a line of its own so that the callback can see it; in a single
    /// "local request = ..." statement the name inside the function would mean a global. Comparing
    /// id with request checks that each callback gets the id of its own request.
    /// </summary>
    static void FetchPackTwice(GameRun run)
    {
        RunToEnd(run);
        LuaScriptMgr.Instance.DoString($"""
            answers = ''
            for i = 1, 2 do
              local request
              request = LevelZipManager.GetInstance():DownloadLevelZip('pack/10.zip', '{Describe(Bytes("a pack")).md5}',
                function(id, name, size, ok) answers = answers .. ' ' .. tostring(ok and id == request) end)
            end
            """);
        // " true true" has 10 characters. One answer has at most 6, as in " false", so the wait
        // cannot end before both have come, whatever they say.
        run.StepUntil(static () => Answers().Length >= " true true".Length, "both requests are answered");
        run.Report(Answers());
    }

    /// <summary>
    /// The result must not be nil when Length is read from it, which is why FetchPackTwice sets
    /// answers to an empty text first.
    /// </summary>
    static string Answers() => (string)LuaScriptMgr.Instance.DoString("return answers")![0]!;

    [Fact]
    public void A_pack_is_extracted_while_the_game_downloads_the_same_files()
    {
        // The number of files is repeated in ExtractDuringDownloads, so change both together. The
        // index at the end of each text makes the contents differ, so a mix-up of files would be
        // noticed.
        const int Files = 40;
        (string Name, string Content)[] files = [.. Enumerable.Range(0, Files).Select(static i => ($"misc/{i}.txt", new string('n', 30_000) + i))];
        File.WriteAllText(game.Package + "/version/level.txt", "0");
        game.Server.Put("/pack/10.zip", Zip(files));
        foreach (var (name, content) in files) game.Server.Put("/" + name, Bytes(content));
        game.OfferForLater("/misc/0.txt", files[0].Content, version: 2);
        game.OfferRemoteList(JsonSerializer.Serialize(files.ToDictionary(static file => "/" + file.Name, static file => Describe(Bytes(file.Content)))));
        Assert.EndsWith("true", game.Start(ExtractDuringDownloads));
        Assert.All(files, file => Assert.Equal(file.Content, File.ReadAllText($"{game.Writable}/{file.Name}")));
    }

    /// <summary>
    /// The pack is stored directly, before any quest starts, so only the extraction and the single
    /// downloads compete for the same files.
    /// </summary>
    static void ExtractDuringDownloads(GameRun run)
    {
        RunToEnd(run);
        int arrived = 0;
        FileHelperEx.WriteFile(new HttpClient().GetByteArrayAsync(Locations.DownloadUrl("/pack/10.zip", false)).Result, Locations.Writable("pack/10.zip"), false);
        // Counts callbacks whatever they bring; the test checks the contents afterwards.
        for (int i = 0; i < 40; i++) ResService.Instance.CreateNewLoadQuest($"/misc/{i}.txt", AssetPRI.DownloadPRI_Common, _ => arrived++);
        // Five frames give the downloads a head start, so that the extraction begins while they
        // are under way.
        run.Stage.Step(5);
        LuaScriptMgr.Instance.DoString("LevelZipManager.GetInstance():ExtractZip({ 'pack/10.zip' }, function(ok) answers = tostring(ok) end)");
        // Waits for both sides, as the files may still be written to until the last of them has
        // ended.
        run.StepUntil(() => arrived == 40 && LuaScriptMgr.Instance.DoString("return answers")![0] is not null, "both have ended");
        run.Report(Answers());
    }
}
