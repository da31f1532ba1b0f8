/*
 * Keeps running creation-time statistics per effect name in one static table and uploads them as a
 * form post. Callers feed in measurements through the static overload of CollectEffectInitInfo,
 * which needs no instance. The overload that takes a URL serialises the table and passes the bytes
 * to StartPostFile, whose routine waits for the request and logs the outcome. InitEffectInfoCount
 * empties the table to begin a new series.
 */
using System.Text;
using Client.Core;
using EbonEngine;

namespace Client.Diag;

/// <summary>Collects how long effects take to create, and posts the statistics as JSON.</summary>
sealed partial class CollectEffectDataManager : ScriptBehaviour
{
    /// <summary>The measurements of one effect, in milliseconds. The fields, in their order, are part of the report's format.</summary>
    public sealed class ItemInfo
    {
        public string name = "";
        public double count, totalTime, maxTime, minTime;
    }

    sealed record DataJsonStruct(string machineType, string time, Dictionary<string, List<ItemInfo>?> itemDic);

    /// <summary>
    /// Keeps insertion order, so a report lists effects in the order in which they were first
    /// measured.
    /// </summary>
    static readonly OrderedDictionary<string, ItemInfo> effectInitInfoDic = [];
    static CollectEffectDataManager? _Instance;

    public static CollectEffectDataManager instance => GetInstance();

    public static CollectEffectDataManager GetInstance() =>
        _Instance.OrNull() ?? (_Instance = new GameObject("CollectEffectDataManager") { KeptAcrossScenes = true }.Add<CollectEffectDataManager>());

    public void InitEffectInfoCount() => effectInitInfoDic.Clear();

    public static void CollectEffectInitInfo(string name, double time)
    {
        // The first time seeds both extremes; a minTime left at 0 would win every later Math.Min.
        // Times 8 and then 5 give count 2, totalTime 13, maxTime 8 and minTime 5.
        if (!effectInitInfoDic.TryGetValue(name, out var item)) effectInitInfoDic[name] = item = new() { name = name, maxTime = time, minTime = time };
        item.count++;
        item.totalTime += time;
        item.maxTime = Math.Max(item.maxTime, time);
        item.minTime = Math.Min(item.minTime, time);
    }

    /// <summary>Null when nothing has been measured.</summary>
    public List<ItemInfo>? CalculateEffectInfoCount() => effectInitInfoDic.Count == 0 ? null : [.. effectInitInfoDic.Values];

    /// <summary>Posts the report. The statistics stay, so the next report includes them.</summary>
    public void CollectEffectInitInfo(string url)
    {
        // With nothing measured the entry's value is null, and the report is posted all the same.
        var report = new DataJsonStruct(SystemInfo.DeviceModel, DateTime.Now.ToString("s"), new() { ["EffectInitInfo"] = CalculateEffectInfoCount() });
        StartPostFile(Encoding.UTF8.GetBytes(JsonHelper.ToJson(report)), "EffectInfoReport", url);
    }

    public void StartPostFile(byte[] buffer, string type, string url)
    {
        var form = new WebForm();
        form.Add("deviceName", SystemInfo.DeviceModel);
        form.Add("time", DateTime.Now.ToString("yyyyMMdd'T'HHmmss"));
        form.Add("type", type);
        form.Add("data", buffer);
        StartRoutine(UpPostData(WebRequest.Post(url, form)));
    }

    static IEnumerator<Wait?> UpPostData(WebRequest www)
    {
        // The routine resumes once the request has ended, so Error is read only after this.
        yield return www;
        if (www.Error is { } error) JLog.Log("[keyPath] EffectInitInfo upload profier data failed : {0}", error);
        else JLog.Log("[keyPath] EffectInitInfo upload profier data success");
    }
}
