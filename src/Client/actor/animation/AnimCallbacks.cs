namespace Client.Actor;

/// <summary>
/// The animation callbacks of one model, by animation. A callback runs script code, which may play another animation,
/// register and unregister callbacks or destroy the model.
/// </summary>
sealed class AnimCallbacks
{
    Dictionary<string, List<AnimCBObject>>? mAnimCallBackDic;
    List<AnimCBObject>? mCurAnimCallBackList;
    /// <summary>Incremented whenever a list is selected or all are dropped, which ends an iteration in progress.</summary>
    int selection;

    /// <summary>Makes an animation's list the current one and re-arms its callbacks.</summary>
    public void Select(string? animName)
    {
        if (mAnimCallBackDic is null || string.IsNullOrEmpty(animName)) return;
        selection++;
        mCurAnimCallBackList = mAnimCallBackDic.GetValueOrDefault(animName);
        if (mCurAnimCallBackList is null) return;
        foreach (var record in mCurAnimCallBackList) record.have_already_called = false;
    }

    /// <returns>True when the animation had no list before.</returns>
    public bool Add(AnimCBObject record, bool removeOld)
    {
        mAnimCallBackDic ??= [];
        bool isFirst = !mAnimCallBackDic.TryGetValue(record.anim_name, out var list);
        if (list is null) mAnimCallBackDic.Add(record.anim_name, list = []);
        else if (removeOld) ReleaseAll(list);
        list.Add(record);
        return isFirst;
    }

    public void Remove(string? key)
    {
        if (mAnimCallBackDic is null) return;
        foreach (var list in mAnimCallBackDic.Values)
            if (Remove(list, key)) return;
    }

    public void Clear()
    {
        if (mAnimCallBackDic is not null)
            foreach (var list in mAnimCallBackDic.Values) ReleaseAll(list);
        mAnimCallBackDic = null;
        mCurAnimCallBackList = null;
        selection++;
    }

    /// <summary>Fires the current list's callbacks that are due, the newest first.</summary>
    public void Fire(AnimManager animation)
    {
        if (mCurAnimCallBackList is not { } list) return;
        int walked = selection;
        for (int i = list.Count - 1; i >= 0 && selection == walked; i = Math.Min(i, list.Count) - 1)
        {
            var record = list[i];
            if (record.have_already_called || !animation.IsPlayingState(record.anim_name)) continue;
            if (!animation.HasReached(record.anim_time)) continue;
            record.have_already_called = true;
            bool stays = record.anim_mode == AnimCBMode.AnimCBLoop && record.lua_callback is not null;
            // Remove it by key: the callback may release the record, and the pool may reuse it at once.
            string key = record.key;
            record.lua_callback?.Call();
            if (!stays) Remove(list, key);
        }
    }

    static bool Remove(List<AnimCBObject> list, string? key)
    {
        for (int i = 0; i < list.Count; i++)
        {
            var record = list[i];
            if (record.key != key) continue;
            list.RemoveAt(i);
            record.Release();
            return true;
        }
        return false;
    }

    static void ReleaseAll(List<AnimCBObject> list)
    {
        foreach (var record in list) record.Release();
        list.Clear();
    }
}
