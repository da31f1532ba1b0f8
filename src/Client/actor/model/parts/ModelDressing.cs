using Client.Core;
using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.Actor;

/// <summary>
/// Changes a model's parts. A change starts at once, or waits until those before it have ended. While one with a callback waits or is in
/// progress, others are refused. A change ends when the model wears it, or fails and leaves the look as it was. If a file could not be
/// downloaded, it comes late: it starts again with what later changes have left of it, and then refuses none.
/// </summary>
sealed class ModelDressing(ModelData model)
{
    /// <summary>A story that has paused may wait for a late change's callback, so the change is put off only so often, for five seconds each time.</summary>
    const int MaxDelaysInPause = 2;

    /// <summary>Whether a model's object stands in a story that has begun; with true, one that has paused does not count.</summary>
    public static Func<Transform?, bool, bool> isInStory = static (_, _) => false;

    /// <summary>Changes that were asked for during another, in order.</summary>
    readonly Queue<VisualPropertyInfo> mWaitingChanges = [];
    PendingCallback mChangeElementCallBack;
    /// <summary>Changes whose files could not be downloaded. The callback is that of the last one, and waits until the model wears it.</summary>
    VisualPropertyInfo? mLateChange;
    PendingCallback mLateChangeCallBack;
    /// <summary>How often the late change has been put off since the story around the model paused.</summary>
    int mDelaysInPause;

    public void ChangeElement(VisualPropertyInfo? vpi, LuaFunction? callBack)
    {
        if (!CanChangeElement(vpi))
        {
            callBack?.Dispose();
            return;
        }
        mChangeElementCallBack.Set(callBack);
        // Any other look has no parts to change, and the change never ends.
        if (model.ObjectSpawn is not MultiSkinObjectSpawn) return;
        try
        {
            mWaitingChanges.Enqueue(vpi!.CopyFor(model.GetEntityType()));
            if (model.Look == LookState.Real) StartNextChange();
        }
        catch (Exception e)
        {
            JLog.LogWarning("Error: ModelData ChangeElement failed: error = {0}, info={1}", e, model.GetVisualInfo());
            OnChangeElementFailed();
        }
    }

    void StartNextChange()
    {
        var spawn = (MultiSkinObjectSpawn)model.ObjectSpawn!;
        var change = mWaitingChanges.Dequeue();
        if (mLateChange is { } late)
        {
            change.CompleteParts(late, worn: model.VisualInfo!);   // such as a new colour for a hat that has not come yet
            mLateChange = late.Without(change);
            if (mLateChange is null) mLateChangeCallBack.Drop();
        }
        var look = model.VisualInfo!.ChangedBy(change);
        model.Look = LookState.Changing;
        spawn.ChangeElement(look, newSkeleton: change.boneName.Length > 0, () => OnChangeElementComplete(look), notDownloaded =>
        {
            if (notDownloaded is not null) ChangeLater(change, notDownloaded);
            OnChangeElementFailed();
        });
    }

    /// <summary>The model gets the parts of a change when the bundle has been downloaded, except for those that are changed again before.</summary>
    void ChangeLater(VisualPropertyInfo change, string bundle)
    {
        change.Include(mLateChange);
        mLateChange = change;
        bool isLast = mWaitingChanges.Count == 0;
        if (isLast && mChangeElementCallBack.IsPending) mLateChangeCallBack.Take(ref mChangeElementCallBack);
        AwaitLateChange(bundle);
    }

    void AwaitLateChange(string? bundle) =>
        ResService.Instance.FailedDownloads.RequestLater(this, bundle, StartLateChange, () => model.Dressing == this && mLateChange is not null);

    void PutOffLateChange() => AwaitLateChange(bundle: null);

    /// <summary>Starts it before the changes that wait, which were asked for later, unless a story or the change in progress puts it off.</summary>
    void StartLateChange()
    {
        // Another skeleton is another object, which would not stand in the story.
        bool wouldLeaveStory = mLateChange!.boneName.Length > 0 && !model.Mounts.IsSeated && isInStory(model.GetTransform(), false);
        bool mayStoryWait = mLateChangeCallBack.IsPending && !isInStory(model.GetTransform(), true);
        mDelaysInPause = wouldLeaveStory && mayStoryWait ? mDelaysInPause + 1 : 0;
        if (wouldLeaveStory && mDelaysInPause <= MaxDelaysInPause)
        {
            PutOffLateChange();
            return;
        }
        bool isLastInProgress = model.Look == LookState.Changing && mWaitingChanges.Count == 0;
        if (isLastInProgress)
        {
            PutOffLateChange();   // the callback of the change in progress must not wait for this one
            return;
        }
        VisualPropertyInfo[] changes = [mLateChange!, .. mWaitingChanges];
        mWaitingChanges.Clear();
        foreach (var change in changes) mWaitingChanges.Enqueue(change);
        mLateChange = null;
        if (model.Look == LookState.Real) StartNextChange();
    }

    bool CanChangeElement(VisualPropertyInfo? vpi)
    {
        if (!model.IsInstanceObjValid())
            JLog.LogWarning("Model resources not load complete yet, can't start changeElement!!!, "
                + "scenekey={0}, mCreateSucced = {1}, IsUsingDummy= {2}, mUseDummyResInit={3}",
                model.GetSceneKey(), !model.GetInstance().Empty(), model.IsUsingDummy(), model.Look == LookState.AskedDummy);
        else if (mChangeElementCallBack.IsPending)
            JLog.LogWarning("The previous changeElement not finish yet, can't start another changeElement!!!, scenekey={0}", model.GetSceneKey());
        else if (vpi?.CheckIsValidChangeElementVPI() != true)
            JLog.LogWarningOrError("ChangeElement failed:invalid VisualPropertyInfo, scenekey={0}, templateKey = {1}", model.GetSceneKey(), model.TemplateKey);
        else return true;
        return false;
    }

    void OnChangeElementComplete(VisualPropertyInfo look)
    {
        model.ApplyLook(look);
        if (model.Dressing != this) return;   // a script that heard of the old object's end has destroyed the model
        // The callback belongs to the last change.
        if (mWaitingChanges.Count > 0)
        {
            StartNextChange();
            return;
        }
        PendingCallback late = default, last = default;
        if (mLateChange is null) late.Take(ref mLateChangeCallBack);
        last.Take(ref mChangeElementCallBack);
        late.Run();   // it may begin the next change, or destroy the model
        if (model.Dressing == this) last.Run();
        else last.Drop();
    }

    void OnChangeElementFailed()
    {
        model.Look = LookState.Real;
        if (mWaitingChanges.Count > 0)
        {
            StartNextChange();
            return;
        }
        if (mLateChange is null) mLateChangeCallBack.Drop();
        mChangeElementCallBack.Drop();
    }

    /// <summary>Releases the callbacks when the model ends.</summary>
    public void Reset()
    {
        mChangeElementCallBack.Drop();
        mLateChangeCallBack.Drop();
    }
}
