using System.Globalization;
using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Platform;

/// <summary>
/// Voice messages. The host records and plays them; this class moves and deletes the files. Paths are relative to the folder "record" in
/// the writable one, and may not escape it.
/// </summary>
public sealed class SoundRecorder : Singleton<SoundRecorder>
{
    /// <summary>The callbacks of the last <see cref="StartRecord"/>.</summary>
    public static LuaFunction? m_record_finish_handler, m_volume_change_handler;

    static string RecordFolder => Path.Combine(Application.Folders.Writable, "record");

    /// <summary>Records until <see cref="StopRecord"/>, for a minute at most.</summary>
    /// <param name="record_finish_handler">
    /// Gets true, the recording's path and its seconds, or false if there is none. Without a microphone it gets false in the next frame.
    /// </param>
    /// <param name="volume_change_handler">Gets the input level, 0 to 100, while it records.</param>
    /// <returns>Always true.</returns>
    public bool StartRecord(LuaFunction? record_finish_handler, LuaFunction? volume_change_handler)
    {
        m_record_finish_handler = record_finish_handler;
        m_volume_change_handler = volume_change_handler;
        Directory.CreateDirectory(Path.Combine(RecordFolder, "local"));
        HostBridge.Call("startRecord", Application.Folders.Writable);
        return true;
    }

    /// <summary>The first callback of <see cref="StartRecord"/> follows.</summary>
    /// <returns>Always true.</returns>
    public bool StopRecord()
    {
        HostBridge.Call("stopRecord");
        return true;
    }

    /// <summary>
    /// Stops playing, and discards a recording that is not finished. No callback follows, except for one that has already ended, as it does at
    /// once without a microphone.
    /// </summary>
    public void EndRecord() => HostBridge.Call("endRecord");
    /// <param name="recordPath">As the callback of <see cref="StartRecord"/> got it.</param>
    public void PlayRecord(string recordPath) => HostBridge.Call("playRecord", recordPath, Application.Folders.Writable);

    public void RemoveRecord(string record)
    {
        if (Paths.Below(RecordFolder, record) is { } file && File.Exists(file)) File.Delete(file);
    }

    /// <summary>Overwrites an existing target. Throws if the source is missing.</summary>
    public void MoveRecord(string src_record, string dst_record)
    {
        string source = FileOf(src_record), target = FileOf(dst_record);
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        File.Move(source, target, overwrite: true);
    }

    static string FileOf(string record) => Paths.Below(RecordFolder, record) ?? throw new IOException($"{record} lies outside of the record folder");

    internal LuaFunction? GetRecordFinishHandler() => m_record_finish_handler;
    internal LuaFunction? GetVolumeChangeHandler() => m_volume_change_handler;

    /// <summary>The client calls it with the host's result.</summary>
    /// <param name="s_result">The recording's path and a number, joined by "@". Anything else is a failure.</param>
    public void nativeOnRecordFinish(string s_result)
    {
        string[] fields = s_result.Split('@');
        int number = 0;
        bool isWhole = fields.Length > 1 && int.TryParse(fields[1], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out number);
        string record = isWhole ? fields[0] : "error";
        m_record_finish_handler?.Call(record != "error", record, number);
    }

    /// <summary>The client calls it with the host's input level.</summary>
    /// <param name="s_volume">0 to 100.</param>
    public void nativeOnVolumeChanged(string s_volume) => m_volume_change_handler?.Call(int.Parse(s_volume, CultureInfo.InvariantCulture));
}
