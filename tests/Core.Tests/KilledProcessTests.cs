using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Client.Core;
using Client.Toolbox;
using Client.Update;
using EbonEngine;

namespace Core.Tests;

public sealed class KilledProcessTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("killed").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Settings_saved_before_a_kill_are_whole()
    {
        Kill(SaveSettings, static (folder, saved) =>
        {
            string text = Encoding.UTF8.GetString(CookieFile.Read(folder + "/common.cfg"));
            Assert.True(text == Settings(saved) || text == Settings(saved + 1), text);
            IsReplaced(folder + "/common.cfg", () => CookieSaves.SaveToFile(folder + "/common", Encoding.UTF8.GetBytes(Settings(0))));
        });
    }

    static void SaveSettings(string folder, Action<int> report)
    {
        for (int i = 1; ; i++)
        {
            CookieSaves.SaveToFile(folder + "/common", Encoding.UTF8.GetBytes(Settings(i)));
            report(i);
        }
    }

    static string Settings(int number) => string.Concat(Enumerable.Repeat($"value {number}\n", 5000));

    [Fact]
    public void The_previous_log_survives_a_kill_during_the_next_start()
    {
        Kill(StartLogs, static (folder, run) =>
        {
            string kept = string.Concat(Directory.GetFiles(folder, "*.log").Select(File.ReadAllText));
            Assert.Contains($"run {run}!", kept);
        });
    }

    static void StartLogs(string folder, Action<int> report)
    {
        for (int i = 1; ; i++)
        {
            using var files = new LogFiles(folder, DateTime.Now);
            files.WriteEngine(Travix.LogManagerInterface.LogLevel.LL_INFO, $"run {i}!");
            report(i);
        }
    }

    [Fact]
    public void A_kill_during_database_repair_keeps_the_corrupt_file_and_the_next_start_gets_a_valid_one()
    {
        Kill(RepairDatabases, static (folder, round) =>
        {
            string[] places = [folder + "/res.jwdb", folder + "/res.jwdb.broken"];
            Assert.Contains(places, place => File.Exists(place) && File.ReadAllText(place).StartsWith($"damage {round} ", StringComparison.Ordinal));

            Util.m_persistent_data_path = folder;
            Assert.True(SQLTools.OpenOrCreateDB(out var db, "res.jwdb", true));
            Assert.Empty(SQLTools.ExecuteQuery(db, "SELECT * FROM client_info")!.Rows);
            SQLTools.CloseDB(db);
        });
    }

    static void RepairDatabases(string folder, Action<int> report)
    {
        Util.m_persistent_data_path = folder;
        for (int i = 1; ; i++)
        {
            File.WriteAllText(folder + "/new", $"damage {i} " + new string('x', 4096));
            File.Move(folder + "/new", folder + "/res.jwdb", overwrite: true);
            report(i);
            SQLTools.OpenOrCreateDB(out var db, "res.jwdb", true);
            SQLTools.CloseDB(db);
        }
    }

    [Fact]
    public void A_kill_while_staging_leaves_the_module_and_its_status_file_intact()
    {
        Kill(StageModules, static (folder, staged) =>
        {
            using var client = new Installation();
            string modules = folder + "/" + LogicModule.Folder;
            Installation.Put(client.Package, LogicModule.Folder + LogicModule.KeyName, File.ReadAllText(modules + LogicModule.KeyName));
            byte[] module = LogicModule.Decode(LogicModule.Verify(File.ReadAllBytes(modules + LogicModule.StagedName)))!;
            Assert.InRange(int.Parse(Encoding.UTF8.GetString(module)), staged, staged + 1);
            Assert.True(JsonHelper.ToObjectByPath<DllStatus>(folder + "/dll_status.txt") is { Replace: true, Update: false });
            DllStatus.SetDllStatus(replace: true, update: false);
            IsReplaced(client.Writable + "/dll_status.txt", static () => DllStatus.SetDllStatus(replace: false, update: true));
        });
    }

    static void StageModules(string folder, Action<int> report)
    {
        using var client = new Installation();
        Application.Folders = Application.Folders with { Writable = folder };
        Util.Initpath();
        ClientInfo.IsOpenDllUpdate = true;
        var stageModule = typeof(UpdateFinishState).GetMethod("StageModule", BindingFlags.NonPublic | BindingFlags.Static)!.CreateDelegate<Action>();
        using var publisher = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        string modules = folder + "/" + LogicModule.Folder;
        Directory.CreateDirectory(modules);
        string key = publisher.ExportSubjectPublicKeyInfoPem();
        File.WriteAllText(modules + LogicModule.KeyName, key);
        Installation.Put(client.Package, LogicModule.Folder + LogicModule.KeyName, key);
        for (int i = 1; ; i++)
        {
            File.WriteAllBytes(folder + "/download", LogicModule.Sign(LogicModule.Encode(Encoding.UTF8.GetBytes(i.ToString())), publisher));
            File.Move(folder + "/download", modules + LogicModule.DownloadedName, overwrite: true);
            stageModule();
            report(i);
        }
    }

    /// <summary>Runs several processes in parallel, each in its own folder, and kills them at different moments.</summary>
    void Kill(Action<string, Action<int>> job, Action<string, int> check)
    {
        string[] folders = [.. Enumerable.Range(0, 8).Select(i => Directory.CreateDirectory(Path.Combine(folder, i.ToString())).FullName)];
        int[] last = new int[folders.Length];
        Parallel.For(0, folders.Length, new ParallelOptions { MaxDegreeOfParallelism = 4 },
            i => last[i] = ChildProcess.KillDuring(job, folders[i], 10 + 17 * i));
        for (int i = 0; i < folders.Length; i++) check(folders[i], last[i]);
    }

    /// <summary>Few kills hit the moment in which a small file is written. One that is never changed in place is whole at all times.</summary>
    static void IsReplaced(string file, Action save)
    {
        byte[] before = File.ReadAllBytes(file), after = new byte[before.Length];
        using var old = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        save();
        Assert.NotEqual(before, File.ReadAllBytes(file));
        old.ReadAtLeast(after, after.Length, throwOnEndOfStream: false);
        Assert.Equal(before, after);
    }
}
