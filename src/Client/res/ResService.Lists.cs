using Client.Core;

namespace Client.Res;

// The file lists: what the package holds, what the server offers, and what is missing for a full package.
sealed partial class ResService
{
    /// <summary>One file of a list.</summary>
    internal sealed class ResInfo
    {
        /// <summary>Bytes.</summary>
        public int size;
        public int version;
        /// <summary>32 hexadecimal digits.</summary>
        public string? md5;
    }

    internal ServerLists Lists { get; } = new();

    /// <inheritdoc cref="ServerLists.Remaining"/>
    public string[] remainFileList { get => Lists.Remaining; set => Lists.Remaining = value; }
    public bool ignoreRemainJson { get => Lists.IgnoresRemainList; set => Lists.IgnoresRemainList = value; }

    public IReadOnlyCollection<string> GetLocalResList() => packaged.Paths;

    public void CheckRemoteFileList()
    {
        if (!Lists.IsRemoteListRead) Lists.ReadRemoteList();
    }

    public void ReloadRemoteVersionJson() => Lists.ReadRemoteList();
    public void ReloadRemainFileJson() => Lists.ReadRemainList();

    /// <summary>Reloads the file lists after an update.</summary>
    public void OnUpdateFinish()
    {
        JLog.Log("ResService.OnUpdateFinish");
        if (!ClientInfo.IsFullPackage)
        {
            Lists.ReadRemoteList();
            Lists.ReadRemainList();
        }
        written["never_download_sqlite"] = 1; // later update requests do not ask for the data database
    }

    /// <summary>Frees the lists of a full package, which has no stale files.</summary>
    public void ClearList()
    {
        if (!ClientInfo.IsFullPackage) return;
        JLog.Log("ResService clear  local res md5 and remote_res_list");
        packaged.ForgetDigests();
        Lists.ForgetRemoteList();
    }
}
