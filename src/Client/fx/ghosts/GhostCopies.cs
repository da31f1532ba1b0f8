using Client.Core;

namespace Client.Fx;

/// <summary>The copies of one trail or row: those that are shown, the oldest first, and those that wait to be reused.</summary>
/// <param name="owner">Names the component in the log.</param>
sealed class GhostCopies(string owner)
{
    readonly List<GhostCopy> mGhostObj = [], mGhostObjCache = [];

    public int Count => mGhostObj.Count;

    /// <summary>Adds a copy for the caller to show: a cached one, a clone of the oldest, or a fresh one. Null when there is none.</summary>
    public GhostCopy? Add(IGhostModel model)
    {
        // Older copies may lack a clip or have other parts.
        bool olderOnesFit = model.GetAllAnimationLoadCompleted() && !model.HaveChangedFashion();
        if (!olderOnesFit) DestroyAll(mGhostObjCache);
        var copy = TakeCached() ?? (olderOnesFit && mGhostObj is [var oldest, ..] && oldest.Object != null ? oldest.Clone() : GhostCopy.Of(model));
        if (copy is not null) mGhostObj.Add(copy);
        return copy;
    }

    GhostCopy? TakeCached()
    {
        while (mGhostObjCache is [var copy, ..])
        {
            mGhostObjCache.RemoveAt(0);
            if (copy.Object != null) return copy;
            copy.Destroy();
        }
        return null;
    }

    /// <summary>Lowers the alpha of every copy, and returns the number of those that are at or below the limit now.</summary>
    public int Fade(float step, float limit = 0)
    {
        int faded = 0;
        foreach (var copy in mGhostObj)
        {
            try { faded += copy.Fade(step) <= limit ? 1 : 0; }
            catch (Exception e) { JLog.LogWarning("{0} Update Exception: {1}", owner, e); }
        }
        return faded;
    }

    /// <summary>Hides that many of the oldest copies and keeps them for reuse.</summary>
    public void ShrinkOldGhostByCount(int count)
    {
        count = Math.Clamp(count, 0, mGhostObj.Count);
        for (int i = 0; i < count; i++)
        {
            mGhostObj[i].Hide();
            mGhostObjCache.Add(mGhostObj[i]);
        }
        mGhostObj.RemoveRange(0, count);
    }

    public void CacheGameObject() => ShrinkOldGhostByCount(mGhostObj.Count);

    public void Destroy()
    {
        DestroyAll(mGhostObj);
        DestroyAll(mGhostObjCache);
    }

    static void DestroyAll(List<GhostCopy> copies)
    {
        foreach (var copy in copies) copy.Destroy();
        copies.Clear();
    }
}
