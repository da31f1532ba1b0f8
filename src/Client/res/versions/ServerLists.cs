using System.Text.Json;
using Client.Core;

namespace Client.Res;

/// <summary>
/// The server's file lists as the last update has stored them: every file with its newest version, and the files that a package
/// lacks until it is full.
/// </summary>
sealed class ServerLists
{
    static string RemoteList => $"version/remote/{Locations.Platform}_remote_file.json";
    static string RemainList => $"version/remote/{Locations.Platform}_remain_file.json";
    /// <summary>Where an update stores them. Those that come with archives are not recorded.</summary>
    public static string[] Paths => ["/" + RemoteList, "/" + RemainList];

    /// <summary>Null until it is first read.</summary>
    Dictionary<string, ResService.ResInfo?>? remote_res_list;
    bool remainListIsValid;

    /// <summary>False also while the list is unread: it then proves nothing about any file.</summary>
    public bool RemoteListIsValid { get; private set; }
    /// <summary>Only when both lists were read can they prove that no file is missing.</summary>
    public bool AreValid => RemoteListIsValid && remainListIsValid;
    public bool IsRemoteListRead => remote_res_list is not null;

    /// <summary>
    /// The files that the package lacks, by the server's list; with <see cref="IgnoresRemainList"/> all files of the server. Downloaded ones stay
    /// in it.
    /// </summary>
    public string[] Remaining
    {
        get;
        set
        {
            field = value;
            remainListIsValid = true;
        }
    } = [];

    /// <summary>The server has no separate list of remaining files: all its files count.</summary>
    public bool IgnoresRemainList { get; set; }

    public IEnumerable<string> Files => remote_res_list?.Keys ?? Enumerable.Empty<string>();
    public ResService.ResInfo? this[string path] => remote_res_list?.GetValueOrDefault(path);

    public void ReadRemoteList()
    {
        remote_res_list = Parse<Dictionary<string, ResService.ResInfo?>>(RemoteList, FileHelperEx.ReadAllText(RemoteList));
        RemoteListIsValid = remote_res_list is not null;
        remote_res_list ??= [];
        JLog.Log("reload remote version json finish: {0}", remote_res_list.Count);
    }

    public void ReadRemainList()
    {
        if (IgnoresRemainList)
        {
            if (remote_res_list is not { Count: > 0 })
            {
                JLog.LogWarning("ReloadRemainFileJson   loading remain.json from remote.json,but remote.json is empty.");
                ReadRemoteList();
            }
            Remaining = [.. Files];
        }
        else
        {
            string?[]? paths = Parse<string?[]>(RemainList, FileHelperEx.ReadAllText(RemainList));
            Remaining = [.. (paths ?? []).OfType<string>()];
            remainListIsValid = paths is not null;
        }
        JLog.Log("ResService.ReloadRemainFileJson\tremainFileList.Length[{0}]", Remaining.Length);
    }

    /// <summary>Without a list no file is stale.</summary>
    public void ForgetRemoteList()
    {
        remote_res_list = [];   // with null it would be read again
        RemoteListIsValid = false;
    }

    /// <summary>Lists can come from servers: an invalid one is logged and treated as missing.</summary>
    public static T? Parse<T>(string name, string json) where T : class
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
