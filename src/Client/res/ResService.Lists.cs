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

    /// <summary>Null until it is first read.</summary>
    Dictionary<string, ResInfo?>? remote_res_list;
    bool remoteListIsValid, remainListIsValid;

    /// <summary>The files still needed for a full package.</summary>
    public string[] remainFileList
    {
        get;
        set
        {
            field = value;
            remainListIsValid = true;
        }
    } = [];
    internal bool RemoteListIsValid => remoteListIsValid;
    /// <summary>Both server lists were read successfully. Only then can they prove that no file is missing.</summary>
    internal bool ListsAreValid => remoteListIsValid && remainListIsValid;
    /// <summary>Uses the server's complete file list instead of the separate list of remaining files.</summary>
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
        remoteListIsValid = remote_res_list is not null;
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
            remainListIsValid = paths is not null;
        }
        JLog.Log("ResService.ReloadRemainFileJson\tremainFileList.Length[{0}]", remainFileList.Length);
    }

    /// <summary>Reloads the file lists after an update.</summary>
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

    /// <summary>Frees the lists of a full package, which has no stale files.</summary>
    public void ClearList()
    {
        if (!ClientInfo.IsFullPackage) return;
        JLog.Log("ResService clear  local res md5 and remote_res_list");
        packaged.ForgetDigests();
        remote_res_list = [];
        remoteListIsValid = false;
    }

    /// <summary>Lists can come from servers: an invalid one is logged and treated as missing.</summary>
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
