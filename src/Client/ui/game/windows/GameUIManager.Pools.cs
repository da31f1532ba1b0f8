/*
 * Keeps stocks of ready-made buttons, sprites, labels and textures, and hands them out through the
 * ResCommon hooks, which return null when a stock is empty. MakePools must run before RefillPools,
 * because it creates the object under which new widgets are made.
 */
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Prewarmed widget pools, refilled a few per frame, so that windows which scripts build open sooner.
public sealed partial class GameUIManager
{
    const int MadePerFrame = 3, FirstFrame = 60, FramesBetweenChecks = 15;

    /// <summary>The target size of each pool.</summary>
    public int UIPoolSize = 100;

    /// <summary>The inactive parent of all pooled widgets.</summary>
    internal GameObject uiPoolRoot = null!;
    readonly List<UIButton> mUIButtonPool = [];
    readonly List<UISprite> mSpritePool = [];
    readonly Queue<UILabel> mLabelPool = [];
    readonly List<UITexture> mTexturePool = [];
    bool refilling;

    void MakePools()
    {
        uiPoolRoot = new GameObject("UIPoolRoot", Transform) { Active = false };
        uiPoolRoot.Add<UIPanel>();
        var hooks = ResCommon.instance;
        hooks.getButtonFromPool = () => TakeLast(mUIButtonPool);
        hooks.getSpriteFromPool = () => TakeLast(mSpritePool);
        hooks.getUITexturePool = () => TakeLast(mTexturePool);
        hooks.getLabelFromPool = () => mLabelPool.TryDequeue(out var label) ? label : null;
    }

    /// <summary>
    /// Takes from the end, so no remaining element has to shift.
    /// </summary>
    static T? TakeLast<T>(List<T> pool) where T : Component
    {
        if (pool.Count == 0) return null;
        var taken = pool[^1];
        pool.RemoveAt(pool.Count - 1);
        return taken;
    }

    void RefillPools()
    {
        // Textures are not counted: a shortage of them alone starts no refill, and they are topped
        // up only while another pool is short.
        bool isShort = mUIButtonPool.Count < UIPoolSize || mSpritePool.Count < UIPoolSize || mLabelPool.Count < UIPoolSize;
        // A refill starts only on a check frame, at the earliest 75, then continues on every call
        // until nothing is short. An empty label pool with a target of 100 needs 34 calls.
        refilling = isShort && (refilling || Time.Frame > FirstFrame && Time.Frame % FramesBetweenChecks == 0);
        if (!refilling) return;
        for (int i = 0; i < MadePerFrame; i++)
        {
            // If no button is created, the pool stays short and a later pass tries again.
            if (mUIButtonPool.Count < UIPoolSize && UIButton.Create(uiPoolRoot) is { } button)
            {
                button.label!.text = "";
                mUIButtonPool.Add(button);
            }
            if (mTexturePool.Count < UIPoolSize) mTexturePool.Add(UITexture.Create(uiPoolRoot));
            if (mSpritePool.Count < UIPoolSize) mSpritePool.Add(UISprite.Create("sprite", uiPoolRoot));
            if (mLabelPool.Count < UIPoolSize) mLabelPool.Enqueue(UILabel.Create(uiPoolRoot));
        }
    }
}
