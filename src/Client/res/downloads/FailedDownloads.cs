using Client.Core;
using Client.Net;
using EbonEngine;

namespace Client.Res;

/// <summary>
/// What the game wants although its download has failed. The files are downloaded again every few seconds, and each thing is then requested
/// once more. While a file is unavailable (the server does not have it as listed, or it cannot be stored), the pauses between its
/// downloads grow.
/// </summary>
sealed class FailedDownloads(ResService service, ResDownloads downloads)
{
    const float SecondsBetweenAttempts = 5, LongestPause = 300;
    /// <summary>Each attempt downloads a replaced file whole. A server that only lags behind looks the same, so the attempts never end.</summary>
    const float LongestPauseOfReplaced = 3600;
    /// <summary>The unavailable files that are requested at a time. It leaves download threads free for what the game requests.</summary>
    const int MaxUnavailableRequests = 3;

    sealed record Want(string File, Action Request, Func<bool>? Condition);

    readonly Dictionary<object, Want> wants = [];
    float nextAttempt;
    /// <summary>For each unavailable file that has failed here again: the time of the last failure, and the pause after it in seconds.</summary>
    readonly Dictionary<string, (float Failed, float Seconds)> pauses = [];
    bool pausesEnd;
    /// <summary>The unavailable files that are being downloaded.</summary>
    readonly HashSet<string> requested = [];

    /// <summary>Call when a load has failed. False when its bundle is damaged or the server does not list it: nothing more will come.</summary>
    /// <param name="thing">What the bundle is for. Its request ends when it is destroyed or forgotten, and replaces its earlier one.</param>
    /// <param name="request">Called once, when the bundle has been downloaded.</param>
    /// <param name="isWanted">Ends the request when it returns false.</param>
    public bool TryRequestLater(object thing, string bundle, Action request, Func<bool>? isWanted = null)
    {
        string file = Locations.Normalize(bundle);
        if (service.GetRemoteResVersion(file) == 0 || BatchManager.instance.HasFailed(file)) return false;
        RequestLater(thing, bundle, request, isWanted);
        return true;
    }

    /// <summary>The same for whatever a load has failed.</summary>
    /// <param name="bundle">Null when no download has failed: the thing is only requested again.</param>
    public void RequestLater(object thing, string? bundle, Action request, Func<bool>? isWanted = null)
    {
        if (wants.Count == 0) nextAttempt = Time.RealNow + SecondsBetweenAttempts;
        wants[thing] = new(bundle is null ? "" : Locations.Normalize(bundle), request, isWanted);
    }

    public void Forget(object thing) => wants.Remove(thing);

    /// <summary>Call when the server may have what it lacked: in the next frame every file is due.</summary>
    public void EndPauses() => pausesEnd = true;

    /// <summary>Once per frame, except during an update.</summary>
    public void Update()
    {
        if (wants.Count == 0) return;
        if (pausesEnd)
        {
            pausesEnd = false;
            foreach (var (file, pause) in pauses) pauses[file] = (pause.Failed, 0);
            RequestUnavailable();
        }
        if (Time.RealNow < nextAttempt) return;
        nextAttempt = Time.RealNow + SecondsBetweenAttempts;
        foreach (var (thing, want) in wants)
            if (!IsWanted(thing, want)) wants.Remove(thing);
        // The game itself may have requested one again.
        foreach (string file in pauses.Keys.Where(file => !service.CheckIsNeedUpdate(file)).ToArray()) NoteArrival(file);
        foreach (string file in wants.Values.Select(static want => want.File).Distinct().ToArray())
        {
            // Something else may have brought it.
            if (file.Length == 0 || !service.CheckIsNeedUpdate(file)) Request(file);
            else if (!downloads.IsUnavailable(file)) service.CreateNewLoadQuest(file, AssetPRI.DownloadPRI_Low, OnDownloaded);
        }
        RequestUnavailable();
    }

    /// <summary>Those that failed last come last, so that a file that is missing for good does not hold up the others.</summary>
    void RequestUnavailable()
    {
        string[] due = [.. wants.Values.Select(static want => want.File).Distinct()
            .Where(file => downloads.IsUnavailable(file) && !requested.Contains(file) && IsDue(file))
            .OrderBy(file => pauses.GetValueOrDefault(file).Failed)
            .Where(file => service.CheckIsNeedUpdate(file)).Take(MaxUnavailableRequests - requested.Count)];
        foreach (string file in due)
        {
            requested.Add(file);
            service.CreateNewLoadQuest(file, AssetPRI.DownloadPRI_Low, OnUnavailableFinished);
        }
    }

    /// <summary>Rounded to the next call of <see cref="Update"/>.</summary>
    bool IsDue(string file) => pauses.GetValueOrDefault(file) is var (failed, seconds) && failed + seconds < Time.RealNow + SecondsBetweenAttempts / 2;

    void OnUnavailableFinished(DownResInfo finished)
    {
        requested.Remove(finished.Path);
        float longest = finished.IsReplaced ? LongestPauseOfReplaced : LongestPause;
        pauses[finished.Path] = (Time.RealNow, Math.Clamp(2 * pauses.GetValueOrDefault(finished.Path).Seconds, 2 * SecondsBetweenAttempts, longest));
        OnDownloaded(finished);
    }

    void NoteArrival(string file)
    {
        if (pauses.Remove(file)) EndPauses();
    }

    void OnDownloaded(DownResInfo finished)
    {
        if (finished.Result == DownloadResult.SUCCESS) Request(finished.Path);
    }

    void Request(string file)
    {
        NoteArrival(file);
        foreach (var (thing, want) in wants.Where(want => want.Value.File == file).ToArray())
        {
            bool isCurrent = wants.GetValueOrDefault(thing) == want && IsWanted(thing, want);   // an earlier request may have changed it
            if (!isCurrent) continue;
            wants.Remove(thing);
            try { want.Request(); }
            catch (Exception e) { JLog.LogError("what wanted {0} failed: {1}", file, e); }
        }
    }

    static bool IsWanted(object thing, Want want) => (thing is not EngineObject owner || owner != null) && want.Condition?.Invoke() != false;
}
