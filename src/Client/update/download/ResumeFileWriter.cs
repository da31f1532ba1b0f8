using System.Text;
using Client.Core;
using Client.Res;

namespace Client.Update;

/// <summary>
/// Writes the resume file, the list of an update's unfinished files. The list may be long, so it is written in the
/// background; its version is stored once it is on the disk.
/// </summary>
sealed class ResumeFileWriter
{
    Task<bool>? writing;
    int version;

    /// <summary>Skipped while an earlier list is still being written.</summary>
    public void Save(DiffFileList unfinished, int remoteVersion)
    {
        if (writing is not null) return;
        var copy = new DiffFileList(unfinished);
        version = remoteVersion;
        writing = Task.Run(() => FileHelperEx.WriteFile(Encoding.UTF8.GetBytes(JsonHelper.ToJson(copy)),
            Locations.Writable(DownloadManager.ResumeFile), needEncrypt: false));
    }

    /// <summary>Once per frame.</summary>
    public void Update()
    {
        if (writing is not { IsCompleted: true }) return;
        if (writing is { IsCompletedSuccessfully: true, Result: true }) ResService.Instance.SetTempVersion(version);
        writing = null;
    }
}
