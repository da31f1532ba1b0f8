using EbonEngine;

namespace Client.Toolkit;

/// <summary>The pool. Draw calls in use are children of the object "DC Manager"; free ones are under its inactive child.</summary>
partial class UIDrawCall
{
    static readonly BetterList<UIDrawCall> mActiveList = new(), mInactiveList = new();
    static Transform? dcTransform, inactiveTrans;

    /// <summary>Its index in the active or the inactive list.</summary>
    int poolIndex = -1;
    bool inUse;

    /// <summary>The object "DC Manager", which survives scene changes.</summary>
    internal static Transform Root
    {
        get
        {
            if (dcTransform != null) return dcTransform;
            var root = new GameObject("DC Manager") { KeptAcrossScenes = true };
            inactiveTrans = new GameObject("Inactive", root.Transform) { Active = false }.Transform;
            return dcTransform = root.Transform;
        }
    }

    internal static UIDrawCall Create(UIPanel panel, Material? material, Texture? texture, Shader? shader) => Create(null, panel, material, texture, shader);

    internal static UIDrawCall Create(string? name, UIPanel panel, Material? material, Texture? texture, Shader? shader)
    {
        var made = Create(name);
        made.GameObject.Layer = panel.GameObject.Layer;
        made.baseMaterial = material;
        made.mainTexture = texture;
        made.shader = shader;
        made.renderQueue = panel.startingRenderQueue;
        made.sortingOrder = panel.sortingOrder;
        made.manager = made.panel = panel;
        made.hasSetTrans = false;
        made.rebuildBoundingBox = useConstBounds;   // exact bounds, until the panel makes its own choice
        return made;
    }

    internal static UIDrawCall Create(string? name)
    {
        var root = Root;
        UIDrawCall made;
        if (mInactiveList.size > 0)
        {
            made = mInactiveList[mInactiveList.size - 1];
            made.LeavePool();
            made.cachedTransform.SetParent(root, keepWorld: false);
            made.GameObject.Active = true;
        }
        else made = new GameObject("", root).Add<UIDrawCall>();
        made.Name = name ?? "Draw call";
        made.EnterPool(mActiveList);
        made.mIsHudFollow = made.BatchHide = false;
        made.mRendererEnable = true;
        made.isActive = true;
        return made;
    }

    /// <summary>Returns it to the pool and detaches its widgets.</summary>
    internal static void Destroy(UIDrawCall dc)
    {
        if (dc == null || !dc.inUse) return;
        dc.Clear();
        dc.isActive = false;
        dc.LeavePool();
        dc.EnterPool(mInactiveList);
        dc.GameObject.Active = false;
        dc.cachedTransform.SetParent(inactiveTrans, keepWorld: false);
    }

    void Clear()
    {
        foreach (var widget in widgets) widget.drawCall = null;
        ReleaseStreams();
        // After reuse it may be rendered once before it is filled, and must not show the old quads with the new texture.
        mMesh.OrNull()?.Clear();
        requireUV2 = requireUV3 = requireNormal = false;
        onRender = null;
        onRenderQueueChanged = null;
        onClipChanged = null;
    }

    internal static void ClearAll()
    {
        for (int i = mActiveList.size - 1; i >= 0; i--) Destroy(mActiveList[i]);
    }

    internal static void ReleaseAll()
    {
        ClearAll();
        ReleaseInactive();
    }

    internal static void ReleaseInactive()
    {
        for (int i = mInactiveList.size - 1; i >= 0; i--) DestroyNow(mInactiveList[i].GameObject);
    }

    internal static int Count(UIPanel panel)
    {
        int count = 0;
        foreach (var dc in mActiveList)
            if (ReferenceEquals(dc.manager, panel)) count++;
        return count;
    }

    void EnterPool(BetterList<UIDrawCall> list)
    {
        poolIndex = list.size;
        inUse = ReferenceEquals(list, mActiveList);
        list.Add(this);
    }

    /// <summary>Swaps with the last element to remove it in constant time.</summary>
    void LeavePool()
    {
        if (poolIndex < 0) return;
        var list = inUse ? mActiveList : mInactiveList;
        var last = list.Pop()!;
        if (!ReferenceEquals(last, this))
        {
            list[poolIndex] = last;
            last.poolIndex = poolIndex;
        }
        poolIndex = -1;
        inUse = false;
    }
}
