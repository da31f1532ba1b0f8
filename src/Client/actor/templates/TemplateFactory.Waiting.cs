using Client.Core;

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
    /// <summary>Some waiting model may not have been offered the dummy yet.</summary>
    bool dummiesDue;

    public void AddRequestEntityID(int id)
    {
        if (!mWaitingEntityIdList.Contains(id)) mWaitingEntityIdList.Add(id);
        dummiesDue = true;
    }

    /// <summary>Discards what an earlier load has left, and makes the spawn the builder.</summary>
    public void BeginLoad(ObjectSpawn spawn)
    {
        Discard();
        mStatus = FactoryStatus.LOADING;
        builder = spawn;
    }

    /// <summary>Makes the next step give the waiting models the dummy.</summary>
    public void NoteAssetsMissing()
    {
        assetsMissing = true;
        dummiesDue = true;
    }

    /// <summary>The next model that asks for this look loads it again.</summary>
    public void FailLoad()
    {
        Discard();
        NoteAssetsMissing();
    }

    /// <summary>True when waiting models have been given their objects.</summary>
    public bool UpdateWaitingList()
    {
        if (builder is { IsDestroyed: true }) Restart();
        if (IsReady()) Combine();
        if (mWaitingEntityIdList.Count == 0) return false;
        if (IsCreated())
        {
            Announce();
            return true;
        }
        if (assetsMissing && dummiesDue) OfferDummies();
        return false;
    }

    /// <summary>Makes the builder combine the parts of a ready template in place.</summary>
    public void Combine()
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

    void Discard()
    {
        builder?.CancelLoad();
        TemplateFactoryManager.GetInstance().ClearInstancePoolByKey(templateKey);
        ResetStatus();
        mStatus = FactoryStatus.EMPTY;
        builder = null;
        assetsMissing = false;
    }

    /// <summary>The builder's model is gone. The first waiting model takes over, and shares the bundle loads that are in progress.</summary>
    void Restart()
    {
        foreach (int id in mWaitingEntityIdList)
        {
            if (ModelRegistry.SpawnOf(id) is null) continue;
            Discard();
            ModelRegistry.RestartBuild(id);
            return;
        }
        // Models that were created inside the registry's pass are not registered before its end.
        if (mWaitingEntityIdList.Count == 0) Discard();
    }

    /// <summary>Models that the handlers add wait for the next step.</summary>
    void Announce()
    {
        int[] waiting = [.. mWaitingEntityIdList];
        mWaitingEntityIdList.Clear();
        foreach (int id in waiting)
        {
            if (ModelRegistry.SpawnOf(id) is { } spawn) spawn.AnnounceTemplate();
            else if (mRefEntityIdList.Contains(id)) AddRequestEntityID(id);
        }
    }

    void OfferDummies()
    {
        dummiesDue = false;
        foreach (int id in mWaitingEntityIdList.ToArray())
        {
            if (ModelRegistry.SpawnOf(id) is { } spawn) spawn.FallBackToDummy();
            else dummiesDue |= mRefEntityIdList.Contains(id);
        }
    }
}
