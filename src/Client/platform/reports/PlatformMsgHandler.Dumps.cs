using System.Globalization;
using System.Text;
using Client.Core;
using EbonEngine;

namespace Client.Platform;

sealed record CrashReport(DateTime Time, string? Text);

// Crash dump files
public sealed partial class PlatformMsgHandler
{
    /// <summary>
    /// Saves the text to a file such as "dump/dump12_18_2026_01_46_30.crash". Never overwrites a dump from the same second.
    /// </summary>
    internal static void BackUpDumpFile(CrashReport? report)
    {
        if (report?.Text is not { } text) return;
        string time = report.Time.ToString(CultureInfo.InvariantCulture).Replace('/', '_').Replace(' ', '_').Replace(':', '_');
        string folder = Locations.Writable("dump");
        Directory.CreateDirectory(folder);
        using var file = new FileStream(Path.Combine(folder, $"dump{time}.crash"), FileMode.CreateNew);
        file.Write(Encoding.UTF8.GetBytes(text));
    }

    /// <summary>Deletes a folder's contents. Throws unless the folder is inside the writable folder.</summary>
    internal static void DeleteDir(string path)
    {
        if (!Paths.IsBelow(Locations.WritableFolder, path)) throw new IOException($"{path} lies outside of the writable folder");
        foreach (string folder in Directory.GetDirectories(path)) Directory.Delete(folder, recursive: true);
        foreach (string file in Directory.GetFiles(path)) File.Delete(file);
    }
}
