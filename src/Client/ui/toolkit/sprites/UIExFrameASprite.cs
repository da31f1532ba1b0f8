using EbonEngine;

namespace Client.Toolkit;

/// <summary>A sprite that plays sprites of its atlas as a frame animation.</summary>
public sealed partial class UIExFrameASprite : UISprite
{
    /// <summary>Once stops at the last frame. None does not play.</summary>
    public enum PlayStyle { Once, Loop, None }

    /// <summary>The sprite names of the frames.</summary>
    [Stored] public List<string> mSprites = [];
    [Stored] PlayStyle mPlayStyle = PlayStyle.Loop;
    /// <summary>Seconds per frame.</summary>
    [Stored] public float mIntervalSec = 0.3333f;
    /// <summary>The atlas is loaded from the folder of frame effects.</summary>
    [Stored] public bool frameEffect;
    int currentFrame;
    float mSecTime;
    bool mStopPlaying;

    public int spriteCount => mSprites.Count;
    public PlayStyle playStyle
    {
        get => mPlayStyle;
        set
        {
            mPlayStyle = value;
            Play();
        }
    }

    /// <summary>The current frame's sprite. Setting it replaces the first frame.</summary>
    public string SpriteName
    {
        get => spriteName;
        set
        {
            spriteName = value;
            if (mSprites.Count == 0) mSprites.Add(value);
            else mSprites[0] = value;
        }
    }

    // Setting a size turns off resizing to the sprite.
    public override int width { get => base.width; set { PerfectAfterLoad = false; base.width = value; } }
    public override int height { get => base.height; set { PerfectAfterLoad = false; base.height = value; } }

    /// <summary>
    /// Adds a frame. On the first call, a sprite that is already shown becomes the first frame. The frames repeat until
    /// <see cref="playStyle"/> is changed.
    /// </summary>
    /// <param name="name">A sprite of the same atlas, as large as the others: all frames are drawn in one size.</param>
    public void AddSprite(string name)
    {
        if (mSprites.Count == 0)
        {
            if (spriteName.Length > 0) mSprites.Add(spriteName);
            else spriteName = name;
        }
        mSprites.Add(name);
    }

    /// <summary>Replaces a frame. Does nothing if there is no such frame.</summary>
    /// <param name="index">0 is the first.</param>
    public void ChangeSprite(int index, string name)
    {
        if (index < 0 || index >= mSprites.Count) return;
        mSprites[index] = name;
        if (mSprites.Count == 1) spriteName = name;
    }

    /// <summary>
    /// Removes the first frame with this sprite. If one frame is left, show it with <see cref="ResetToBegin"/>. If none is left, the atlas's
    /// first sprite is shown.
    /// </summary>
    public void RemoveSprite(string name)
    {
        mSprites.Remove(name);
        if (mSprites.Count == 0) spriteName = "";
    }

    /// <summary>Removes all frames and releases the atlas. Set <see cref="UISprite.AtlasName"/> again before you add others.</summary>
    public new void Clear()
    {
        base.Clear();
        mSprites.Clear();
    }

    public void SetIntervalSec(float seconds) => mIntervalSec = seconds;
    /// <summary>
    /// Goes on after <see cref="Stop"/>. The animation starts by itself. One that has ended needs <see cref="ResetToBegin"/> first.
    /// </summary>
    public void Play() => mStopPlaying = false;
    /// <summary>Stops until the object is shown again. To stop it for good, set <see cref="playStyle"/> to 2.</summary>
    public void Stop() => mStopPlaying = true;

    /// <summary>Shows the first frame. An animation that is playing goes on from there.</summary>
    public void ResetToBegin()
    {
        currentFrame = 0;
        if (mSprites.Count > 0) spriteName = mSprites[0];
    }

    /// <summary>The atlas is always loaded by name, so a stored one is dropped.</summary>
    protected override void OnCreated()
    {
        ForgetAtlas();
        base.OnCreated();
    }

    protected override void OnInit()
    {
        base.OnInit();
        if (mSprites.Count > 0) Play();
    }

    internal override bool usesFrameAtlas => frameEffect;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (mStopPlaying || mPlayStyle == PlayStyle.None || mSprites.Count < 2) return;
        mSecTime += Time.Delta;
        if (mSecTime <= mIntervalSec) return;
        mSecTime = 0;
        ShowNext();
    }

    void ShowNext()
    {
        currentFrame++;
        if (currentFrame >= mSprites.Count)
        {
            if (mPlayStyle == PlayStyle.Loop) currentFrame = 0;
            else Stop();
        }
        if (currentFrame < mSprites.Count) spriteName = mSprites[currentFrame];
    }

    /// <summary>
    /// Shows one frame, above the parent's other widgets, until <see cref="AddSprite"/> adds more. Each lasts 0.3 seconds.
    /// </summary>
    /// <param name="name">The object's name.</param>
    /// <param name="atlas">Its name in "gui/Atlas".</param>
    public static new UIExFrameASprite? Create(string name, GameObject? parent, string atlas, string sprite) =>
        Create(name, parent, atlas, sprite, effect: false, interval: 0.3f);

    /// <summary>Plays the sprites "001", "002" and so on of an atlas, for 0.15 seconds each.</summary>
    /// <param name="name">The object's name.</param>
    /// <param name="atlas">Its name in "effect/UIFrame".</param>
    /// <param name="spriteLength">The number of frames.</param>
    public static UIExFrameASprite? CreateFrameEffect(string name, GameObject? parent, string atlas, int spriteLength)
    {
        var made = Create(name, parent, atlas, "", effect: true, interval: 0.15f);
        for (int i = 1; i <= spriteLength; i++) made?.AddSprite($"{i:000}");
        return made;
    }

    static UIExFrameASprite? Create(string name, GameObject? parent, string atlas, string sprite, bool effect, float interval)
    {
        if (parent == null) return null;
        int depth = PentoTools.CalculateNextDepth(parent);
        var made = PentoTools.AddChild(parent).Add<UIExFrameASprite>();
        made.Name = name;
        made.PerfectAfterLoad = made.ignoreBatch = true;
        made.frameEffect = effect;
        made.AtlasName = atlas;
        made.spriteName = sprite;
        made.depth = depth;
        made.mIntervalSec = interval;
        return made;
    }
}
