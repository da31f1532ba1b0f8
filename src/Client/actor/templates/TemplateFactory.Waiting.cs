using System.Diagnostics;
using Client.Core;
using Client.Res;

namespace Client.Actor;

// The models that wait for the template. They are notified only from the manager's step, never from inside a load, because
// their handlers run scripts.
partial class TemplateFactory
{
    /// <summary>Model ids in request order. A model that shows the dummy for missing assets stays here until a load succeeds.</summary>
    readonly List<int> mWaitingEntityIdList = [];
    /// <summary>The spawn whose parts make up the template, until they have been combined.</summary>
    ObjectSpawn? builder;
    /// <summary>The last load has failed or waits for a download.</summary>
    bool assetsMissing;

    public void AddRequestEntityID(int id)
    {
        if (!mWaitingEntityIdList.Contains(id)) mWaitingEntityIdList.Add(id);
    }

    /// <summary>Makes the spawn the builder of an empty factory.</summary>
    public void BeginLoad(ObjectSpawn spawn)
    {
        mStatus = FactoryStatus.LOADING;
        builder = spawn;
        assetsMissing = false;
    }

    /// <summary>From the next step on, those who wait have the dummy.</summary>
    public void NoteAssetsMissing() => assetsMissing = true;

    /// <summary>The next model that asks for this look loads it again, and so do those that wait, after a while.</summary>
    /// <param name="notDownloaded">A bundle whose download has failed; null after another failure.</param>
    public void FailLoad(string? notDownloaded = null)
    {
        ResetStatus();
        NoteAssetsMissing();
        ResService.Instance.FailedDownloads.RequestLater(this, notDownloaded, LoadAgain, () => IsEmpty() && mWaitingEntityIdList.Count > 0);
    }

    /// <summary>Those who wait and have no dummy yet still get it.</summary>
    void LoadAgain()
    {
        Restart();
        NoteAssetsMissing();
    }

    /// <summary>Called once per frame.</summary>
    /// <param name="timeLeft">For combining parts in this frame.</param>
    public void UpdateWaitingList(ref TimeSpan timeLeft)
    {
        if (builder is { mAlreadyDestroyed: true }) Restart();
        if (IsReady() && timeLeft > TimeSpan.Zero)
        {
            long start = Stopwatch.GetTimestamp();
            Combine();
            timeLeft -= Stopwatch.GetElapsedTime(start);
        }
        if (mWaitingEntityIdList.Count == 0) return;
        if (IsCreated()) Announce();
        else if (assetsMissing) OfferDummies();
    }

    /// <summary>Makes the builder combine the parts of a ready template in place.</summary>
    void Combine()
    {
        if (builder?.CombineGameObject(GetTemplateGameObject(), changeElement: false) == null)
        {
            JLog.LogWarningOrError("TemplateFactory create template failed, templateKey = {0}, templateObject = {1}", templateKey, mGameObject);
            FailLoad();
            return;
        }
        mStatus = FactoryStatus.Created;
        builder = null;
    }

    /// <summary>Gives up the load, or the template. Those who wait go on waiting for the next load.</summary>
    public void ResetStatus()
    {
        builder?.CancelLoad();
        TemplateFactoryManager.GetInstance().ClearInstancePoolByKey(templateKey);
        Destroy();
        Assets = new();
        mStatus = FactoryStatus.EMPTY;
        builder = null;
    }

    /// <summary>The first waiting model loads the look anew, and shares the bundle loads that are in progress.</summary>
    public void Restart()
    {
        ResetStatus();
        foreach (int id in mWaitingEntityIdList)
            if (ModelRegistry.RestartBuild(id)) return;
    }

    /// <summary>Gives all waiting models their objects. Those that their scripts create meanwhile wait for the next step.</summary>
    void Announce()
    {
        int[] waiting = [.. mWaitingEntityIdList];
        mWaitingEntityIdList.Clear();
        foreach (int id in waiting) ModelRegistry.GiveRealObject(id);
    }

    /// <summary>A model that has the dummy keeps it. Those that scripts add or remove meanwhile are offered it in the next step.</summary>
    void OfferDummies()
    {
        int due = mWaitingEntityIdList.Count;
        for (int i = 0; i < Math.Min(due, mWaitingEntityIdList.Count); i++) ModelRegistry.GiveDummy(mWaitingEntityIdList[i]);
    }
}
