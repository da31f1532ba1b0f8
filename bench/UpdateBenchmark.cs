/*
 * Times a whole update, including filling the local server and starting the client. The client is
 * pointed at the server's configuration after its first step, then stepped frame by frame until
 * its local resource version equals the served one. An error reported by the update ends the run
 * with an exception.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text.Json;
using BenchmarkDotNet.Attributes;
using Client.Core;
using Client.Update;
using EbonEngine;
using TestServer;

namespace Bench;

/// <summary>
/// The sample game downloads an update of 20,000 small files from a local server at 30 frames per second.
/// Target: less than 70 seconds.
/// </summary>
[SimpleJob(BenchmarkDotNet.Engines.RunStrategy.Monitoring, launchCount: 1, warmupCount: 0, iterationCount: 1)]
public class UpdateBenchmark
{
    const int Files = 20_000, Version = 1000;
    static readonly TimeSpan frameTime = TimeSpan.FromSeconds(1 / 30.0);

    [Benchmark]
    public void Update()
    {
        using var server = Serve();
        using var client = new HeadlessClient(PackedGame.Sample());
        var stage = client.Stage;
        stage.Step();
        ClientInfo.bSkipUpdate = false;
        ClientInfo.ConfigUrl = server.Url + "/config";

        while (ClientInfo.localResVersion != Version)
        {
            if (UpdateControllerEx.Instance.IsUpdateError()) throw new InvalidOperationException("the update has failed");
            long frameStart = Stopwatch.GetTimestamp();
            stage.Step(delta: frameTime.TotalSeconds);
            // A frame that took 10 ms sleeps for about 23 ms. One that overran is followed at once
            // by the next, and the stage is still told 1/30 second.
            var rest = frameTime - Stopwatch.GetElapsedTime(frameStart);
            if (rest > TimeSpan.Zero) Thread.Sleep(rest);
        }
    }

    static WebServer Serve()
    {
        var server = new WebServer();
        byte[] content = new byte[2000];
        var entry = new { size = content.Length, version = Version, md5 = Convert.ToHexStringLower(MD5.HashData(content)) };
        // A hundred files share a folder: file 12345 is /misc/many/123/12345.bin. All have the
        // same content, so one entry with one hash serves the whole list.
        var list = Enumerable.Range(0, Files).ToDictionary(static i => $"/misc/many/{i / 100}/{i}.bin", _ => entry);
        foreach (string path in list.Keys) server.Put(path, content);
        server.Answer("/config", WebReply.Configuration(JsonSerializer.Serialize(new { diff_file_list = new { list } }),
            $"MobileTable = {{ remote_version = {Version}, res_root = '{server.Url}' }}"));
        return server;
    }
}
