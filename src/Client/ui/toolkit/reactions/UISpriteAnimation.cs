using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A frame animation of the atlas's sprites whose names have a common prefix. Each frame gives the sprite its own size and a scale of 1, unless
/// the layout says "mSnap no": scale a parent.
/// </summary>
[Requires<UISprite>]
public partial class UISpriteAnimation : ScriptBehaviour
{
    [Stored] protected int mFPS = 30;
    [Stored] protected string mPrefix = "";
    [Stored] protected bool mLoop = true;
    /// <summary>Resizes to each frame's native size.</summary>
    [Stored] protected bool mSnap = true;

    readonly List<string> mSpriteNames = [];
    /// <summary>The atlas of these names.</summary>
    UIAtlas? mAtlas;
    UISprite? mSprite;
    float mDelta;
    int mIndex;
    bool mActive = true;

    public int frames => mSpriteNames.Count;
    public int framesPerSecond { get => mFPS; set => mFPS = value; }
    public string namePrefix
    {
        get => mPrefix;
        set
        {
            if (mPrefix == value) return;
            mPrefix = value;
            BeginAnew();
        }
    }
    public bool loop { get => mLoop; set => mLoop = value; }
    public bool isPlaying => mActive;

    protected override void OnStart() => RebuildSpriteList();

    protected override void OnUpdate()
    {
        if (mSpriteNames.Count == 0 || mSprite!.atlas != mAtlas) BeginAnew();   // the atlas may load later
        if (!mActive || mSpriteNames.Count < 2 || mFPS <= 0) return;
        mDelta += Math.Min(1, RealTime.deltaTime) * mFPS;
        if (mDelta < 1) return;
        int steps = (int)mDelta;
        mDelta -= steps;
        mIndex += steps;
        if (mIndex >= mSpriteNames.Count)
        {
            mIndex = mLoop ? mIndex % mSpriteNames.Count : mSpriteNames.Count - 1;
            mActive = mLoop;
        }
        ShowSprite();
    }

    /// <summary>
    /// Reads the names from the atlas again, sorted. It does so by itself when the atlas arrives or <see cref="namePrefix"/> changes.
    /// </summary>
    public void RebuildSpriteList()
    {
        mSprite ??= GameObject.Get<UISprite>();
        mSpriteNames.Clear();
        mAtlas = mSprite?.atlas;
        if (mAtlas == null) return;
        foreach (var sprite in mAtlas.spriteList)
            if (mPrefix.Length == 0 || sprite.name.StartsWith(mPrefix, StringComparison.Ordinal)) mSpriteNames.Add(sprite.name);
        mSpriteNames.Sort(StringComparer.Ordinal);
    }

    /// <summary>Shows the first of the new sprites. The rhythm goes on, and so does a pause: then only a sprite that is no longer there is replaced.</summary>
    void BeginAnew()
    {
        bool wasOwn = IsOwn();
        RebuildSpriteList();
        mIndex = 0;
        bool plays = mActive && Enabled && mFPS > 0;
        if (mSpriteNames.Count > 0 && (plays || wasOwn && !IsOwn())) ShowSprite();

        bool IsOwn() => mSprite != null && mSpriteNames.Contains(mSprite.spriteName);
    }

    /// <summary>Goes on after <see cref="Pause"/>. When it has ended, <see cref="ResetToBeginning"/> plays it again.</summary>
    public void Play() => mActive = true;
    public void Pause() => mActive = false;

    /// <summary>Plays from the first sprite on. A copy plays by itself, but first shows the sprite that it was copied with.</summary>
    public void ResetToBeginning()
    {
        mActive = true;
        mIndex = 0;
        mDelta = 0;
        if (mSpriteNames.Count == 0) RebuildSpriteList();   // a new copy has not started yet
        if (mSpriteNames.Count > 0) ShowSprite();
        else mSprite?.EndClear();
    }

    void ShowSprite()
    {
        mSprite!.spriteName = mSpriteNames[mIndex];
        if (mSnap) mSprite.MakePixelPerfect();
    }
}
