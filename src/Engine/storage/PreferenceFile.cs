/*
 * Keeps string settings in a dictionary that the first Get or Set reads from disk. Set changes
 * memory and queues a save on the thread pool, while Save writes on the caller's thread and lets
 * exceptions through. Version numbers tell whether memory is ahead of the file.
 */
using System.Text.Encodings.Web;
using System.Text.Json;

namespace EbonEngine;

/// <summary>The preferences in memory and as a JSON file of strings, which is replaced atomically.</summary>
sealed class PreferenceFile(ApplicationState application)
{
    static readonly JsonSerializerOptions format = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    /// <summary>
    /// Save takes fileLock first and valuesLock inside it; keep that order. The values are locked
    /// only while they are serialised, so Get and Set need not wait for the disk write.
    /// </summary>
    readonly Lock fileLock = new(), valuesLock = new();
    Dictionary<string, string>? values;
    int version, savedVersion;
    bool saveDue;

    string Path => System.IO.Path.Combine(application.Folders.Writable, "preferences.json");

    public string? Get(string key)
    {
        lock (valuesLock) return (values ??= Load()).GetValueOrDefault(key);
    }

    /// <summary>Null removes the key.</summary>
    public void Set(string key, string? value)
    {
        lock (valuesLock)
        {
            values ??= Load();
            if (values.GetValueOrDefault(key) == value) return;
            if (value is null) values.Remove(key); else values[key] = value;
            version++;
            // A queued save that has not yet taken its snapshot will include this change, so three
            // quick calls can share one write.
            if (saveDue) return;
            saveDue = true;
        }
        ThreadPool.UnsafeQueueUserWorkItem(static file => file.SaveOrLog(), this, preferLocal: false);
    }

    public void Save()
    {
        lock (fileLock)
        {
            byte[] text;
            int saving;
            lock (valuesLock)
            {
                // Cleared under the same lock as the snapshot, so that any later change queues a
                // save of its own.
                saveDue = false;
                // This also covers values that were never loaded, since both versions are then 0.
                if (version == savedVersion) return;
                text = JsonSerializer.SerializeToUtf8Bytes(values, format);
                saving = version;
            }
            Directory.CreateDirectory(application.Folders.Writable);
            using var file = new ReplacingFile(Path);
            file.Stream.Write(text);
            file.Stream.Flush(flushToDisk: true);
            file.Commit();
            // Reached only after the commit, so a failed write is tried again by the next save. If
            // version 5 was written while a Set made it 6, the two still differ.
            savedVersion = saving;
        }
    }

    public void SaveOrLog()
    {
        try { Save(); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Error($"The preferences were not saved: {e.Message}"); }
    }

    Dictionary<string, string> Load()
    {
        try { return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(Path)) ?? []; }
        catch (Exception e) when (e is FileNotFoundException or DirectoryNotFoundException) { return []; }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences cannot be read and start anew: {e.Message}");
            KeepUnreadable();
            return [];
        }
    }

    /// <summary>The next save would replace the file.</summary>
    void KeepUnreadable()
    {
        try { File.Move(Path, Path + ".damaged", overwrite: true); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warning($"The unreadable preferences were not kept: {e.Message}"); }
    }
}
