using System.Collections.Concurrent;
using EbonEngine;

namespace Client.Core;

/// <summary>
/// Writes settings files on worker threads: different files in parallel, saves of the same file one after the other. Call from the main
/// thread.
/// </summary>
static class CookieSaves
{
    /// <summary>The last save of each file, by its full path.</summary>
    static readonly Dictionary<string, Task> last = [];
    /// <summary>The newest text of each file that waits for a save. The next one writes it, and those behind that have nothing left to do.</summary>
    static readonly ConcurrentDictionary<string, byte[]> waiting = [];

    /// <param name="file">Full path, without an extension.</param>
    public static void Start(string file, byte[] text)
    {
        waiting[file] = text;
        last[file] = last.GetValueOrDefault(file, Task.CompletedTask).ContinueWith(_ => SaveNewest(file), TaskScheduler.Default);
    }

    static void SaveNewest(string file)
    {
        if (waiting.TryRemove(file, out byte[]? text)) SaveToFile(file, text);
    }

    public static void WaitFor(string file) => last.GetValueOrDefault(file)?.Wait();
    public static void WaitForAll() => Task.WaitAll(last.Values);

    /// <summary>Keeps the previous file as "_bak" until the new one is in place. Never throws.</summary>
    internal static void SaveToFile(string file, byte[] text)
    {
        if (CookieFile.Encode(text) is not { } content)
        {
            JLog.LogError("Compress Table {0} Error!", Path.GetFileName(file));
            return;
        }
        string source = file + ".cfg", backup = file + "_bak.cfg";
        try
        {
            if (File.Exists(source)) File.Copy(source, backup, overwrite: true);
        }
        catch (Exception)
        {
            JLog.LogWarningOrError("CookieHandler copy file failed");
        }

        bool saved = TryWrite(source, content, "CookieHandler write file failed , error :  {0}\n try save again.")
            || TryWrite(source, content, "CookieHandler write file failed , error :  {0}\n Copy back file to source file  ");
        try
        {
            if (!File.Exists(backup)) return;
            if (File.Exists(source)) File.Delete(backup); // a full disk may have cut it off
            else File.Move(backup, source, overwrite: true);
        }
        catch (Exception)
        {
            if (saved) JLog.LogWarningOrError("Cookie handler delete file failed. ");
        }
    }

    static bool TryWrite(string path, byte[] content, string failure)
    {
        try
        {
            FileHelperEx.MakeFolderOf(path);
            using var file = new ReplacingFile(path);
            file.Stream.Write(content);
            file.Stream.Flush(flushToDisk: true);
            file.Commit();
            return true;
        }
        catch (Exception e)
        {
            JLog.LogError(failure, e.Message);
            return false;
        }
    }
}
