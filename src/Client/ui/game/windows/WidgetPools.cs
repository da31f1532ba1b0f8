using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

/// <summary>Prewarmed widgets, made a few per frame, so that windows which scripts build open sooner.</summary>
sealed class WidgetPools
{
    const int MadePerFrame = 3, FirstFrame = 60, FramesBetweenChecks = 15;

    /// <summary>The inactive parent of all pooled widgets.</summary>
    readonly GameObject uiPoolRoot;
    readonly List<UIButton> mUIButtonPool = [];
    readonly List<UISprite> mSpritePool = [];
    readonly Queue<UILabel> mLabelPool = [];
    readonly List<UITexture> mTexturePool = [];
    bool refilling;

    /// <summary>Hands out its widgets through the toolkit's hooks.</summary>
    public WidgetPools(Transform parent)
    {
        uiPoolRoot = new GameObject("UIPoolRoot", parent) { Active = false };
        uiPoolRoot.Add<UIPanel>();
        var hooks = ResCommon.instance;
        hooks.getButtonFromPool = () => TakeLast(mUIButtonPool);
        hooks.getSpriteFromPool = () => TakeLast(mSpritePool);
        hooks.getUITexturePool = () => TakeLast(mTexturePool);
        hooks.getLabelFromPool = () => mLabelPool.TryDequeue(out var label) ? label : null;
    }

    static T? TakeLast<T>(List<T> pool) where T : Component
    {
        if (pool.Count == 0) return null;
        var taken = pool[^1];
        pool.RemoveAt(pool.Count - 1);
        return taken;
    }

    /// <summary>Call it once per frame.</summary>
    public void Refill(int size)
    {
        // Textures are only made along with the others.
        bool isShort = mUIButtonPool.Count < size || mSpritePool.Count < size || mLabelPool.Count < size;
        refilling = isShort && (refilling || Time.Frame > FirstFrame && Time.Frame % FramesBetweenChecks == 0);
        if (!refilling) return;
        for (int i = 0; i < MadePerFrame; i++)
        {
            if (mUIButtonPool.Count < size && UIButton.Create(uiPoolRoot) is { } button)
            {
                button.label!.text = "";
                mUIButtonPool.Add(button);
            }
            if (mTexturePool.Count < size) mTexturePool.Add(UITexture.Create(uiPoolRoot));
            if (mSpritePool.Count < size) mSpritePool.Add(UISprite.Create("sprite", uiPoolRoot));
            if (mLabelPool.Count < size) mLabelPool.Enqueue(UILabel.Create(uiPoolRoot));
        }
    }
}
