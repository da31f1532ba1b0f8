using System.Text;
using Client.Core;
using Client.Res;

namespace Client.Update;

/// <summary>
/// Notes what an update still lacks, for a start after this one is cut off. The list may be long, so a thread of its own
/// writes it; the version that it is for is noted when the list is on the disk.
/// </summary>
sealed class ResumeNotes
{
    Task<bool>? writing;
    int version;

    /// <summary>While an earlier list is being written this one is left out: the next one tells more.</summary>
    public void Save(DiffFileList unfinished, int remoteVersion)
    {
        if (writing is not null) return;
        var copy = new DiffFileList(unfinished);
        version = remoteVersion;
        writing = Task.Run(() => FileHelperEx.WriteFile(Encoding.UTF8.GetBytes(JsonHelper.ToJson(copy)),
            Locations.Writable(DownloadManager.ResumeFile), needEncrypt: false));
    }

    /// <summary>Once per frame.</summary>
    public void Settle()
    {
        if (writing is not { IsCompleted: true }) return;
        if (writing is { IsCompletedSuccessfully: true, Result: true }) ResService.Instance.SetTempVersion(version);
        writing = null;
    }
}
