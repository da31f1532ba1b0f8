using System.Text.Json;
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

    /// <summary>None until it is first read.</summary>
    Dictionary<string, ResInfo?>? remote_res_list;
    bool remoteListIsWhole, remainListIsWhole;

    /// <summary>What a full package still lacks.</summary>
    public string[] remainFileList
    {
        get;
        set => (field, remainListIsWhole) = (value, true);
    } = [];
    internal bool RemoteListIsWhole => remoteListIsWhole;
    /// <summary>Both of the server's lists could be read. Only then do they tell that nothing is missing.</summary>
    internal bool ListsAreWhole => remoteListIsWhole && remainListIsWhole;
    /// <summary>Everything that the server offers counts as missing, in place of a list of its own.</summary>
    public bool ignoreRemainJson { get; set; }

    public IReadOnlyCollection<string> GetLocalResList() => packaged.Paths;

    public void CheckRemoteFileList()
    {
        if (remote_res_list is null) ReloadRemoteVersionJson();
    }

    public void ReloadRemoteVersionJson()
    {
        string name = $"version/remote/{Locations.Platform}_remote_file.json";
        remote_res_list = Parse<Dictionary<string, ResInfo?>>(name, FileHelperEx.ReadAllText(name));
        remoteListIsWhole = remote_res_list is not null;
        remote_res_list ??= [];
        JLog.Log("reload remote version json finish: {0}", remote_res_list.Count);
    }

    public void ReloadRemainFileJson()
    {
        if (ignoreRemainJson)
        {
            if (remote_res_list is not { Count: > 0 })
            {
                JLog.LogWarning("ReloadRemainFileJson   loading remain.json from remote.json,but remote.json is empty.");
                ReloadRemoteVersionJson();
            }
            remainFileList = [.. remote_res_list!.Keys];
        }
        else
        {
            string name = $"version/remote/{Locations.Platform}_remain_file.json";
            string?[]? paths = Parse<string?[]>(name, FileHelperEx.ReadAllText(name));
            remainFileList = [.. (paths ?? []).OfType<string>()];
            remainListIsWhole = paths is not null;
        }
        JLog.Log("ResService.ReloadRemainFileJson\tremainFileList.Length[{0}]", remainFileList.Length);
    }

    /// <summary>The update is done, and the files that it brought count.</summary>
    public void OnUpdateFinish()
    {
        JLog.Log("ResService.OnUpdateFinish");
        if (!ClientInfo.IsFullPackage)
        {
            ReloadRemoteVersionJson();
            ReloadRemainFileJson();
        }
        Set("never_download_sqlite", 1);
    }

    /// <summary>A full package needs no lists to compare with: nothing is stale from then on.</summary>
    public void ClearList()
    {
        if (!ClientInfo.IsFullPackage) return;
        JLog.Log("ResService clear  local res md5 and remote_res_list");
        packaged.ForgetDigests();
        remote_res_list = [];
        remoteListIsWhole = false;
    }

    /// <summary>Lists come from servers too: one that cannot be read is logged and counts as missing.</summary>
    internal static T? Parse<T>(string name, string json) where T : class
    {
        try
        {
            return JsonHelper.ToObject<T>(json);
        }
        catch (JsonException e)
        {
            JLog.LogWarningOrError("the list {0} cannot be read: {1}", name, e.Message);
            return null;
        }
    }
}
