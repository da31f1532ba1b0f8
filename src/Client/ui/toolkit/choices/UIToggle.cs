using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>A check box, or a radio button if it has a group.</summary>
public sealed partial class UIToggle : UIWidgetContainer
{
    /// <summary>Returns false to reject the new state.</summary>
    /// <summary>False keeps the old state. A script that fails changes nothing about the choice.</summary>
    public delegate bool? Validate(bool choice);

    const float FadeTime = 0.15f;

    /// <summary>The enabled toggles.</summary>
    public static readonly BetterList<UIToggle> list = new();
    /// <summary>The one whose callbacks are running.</summary>
    public static UIToggle? current;

    /// <summary>0 for no group.</summary>
    [Stored] public int group;
    /// <summary>Visible while the toggle is on.</summary>
    [Stored] public UIWidget? activeSprite;
    /// <summary>Played forward when the toggle turns on, and in reverse when it turns off.</summary>
    [Stored] public Animation? activeAnimation;
    /// <summary>Plays in place of <see cref="activeAnimation"/>.</summary>
    [Stored] public Animator? animator;
    [Stored] public bool startsActive;
    /// <summary>The sprite appears without a fade.</summary>
    [Stored] public bool instantTween;
    /// <summary>Allows all toggles of the group to be off.</summary>
    [Stored] public bool optionCanBeNone;
    [Stored] public List<EventDelegate>? onChange = [];
    public Validate? validator;

    // Legacy fields of older layouts.
    [Stored] public UISprite? checkSprite;
    [Stored] public Animation? checkAnimation;
    [Stored] public GameObject? eventReceiver;
    [Stored] public string functionName = "OnActivate";
    [Stored] public bool startsChecked;

    /// <summary>Called with the new state, before <see cref="onChange"/>. The toggle owns the reference.</summary>
    public LuaFunction? onValueChange;

    bool mIsActive = true, mStarted;

    public bool value
    {
        get => mStarted ? mIsActive : startsActive;
        set
        {
            if (!mStarted) startsActive = value;
            else if (group == 0 || value || optionCanBeNone) Set(value);
        }
    }

    public bool isChecked { get => value; set => this.value = value; }
    public bool isColliderEnabled => UICamera.HasCollider(GameObject);

    public static UIToggle? GetActiveToggle(int group)
    {
        for (int i = 0; i < list.size; i++)
            if (list.buffer![i] is { mIsActive: true } toggle && toggle.group == group) return toggle;
        return null;
    }

    protected override void OnEnabled() => list.Add(this);
    protected override void OnDisabled() => list.Remove(this);

    protected override void OnStart()
    {
        if (startsChecked)
        {
            startsChecked = false;
            startsActive = true;
        }
        if (checkSprite != null && activeSprite == null)
        {
            activeSprite = checkSprite;
            checkSprite = null;
        }
        if (checkAnimation != null && activeAnimation == null)
        {
            activeAnimation = checkAnimation;
            checkAnimation = null;
        }
        // Report the initial state as a change, so that listeners start in sync.
        mIsActive = !startsActive;
        mStarted = true;
        Take(startsActive, instant: true);
    }

    protected override void OnDestroyed()
    {
        onValueChange?.Dispose();
        onValueChange = null;
    }

    void OnClick() { if (Running && isColliderEnabled && UICamera.currentTouchID != -2) value = !value; }

    public void Set(bool state)
    {
        if (validator != null && validator(state) == false) return;
        if (!mStarted)
        {
            startsActive = mIsActive = state;
            if (activeSprite != null) activeSprite.alpha = state ? 1 : 0;
            return;
        }
        if (mIsActive != state) Take(state, instantTween);
    }

    void Take(bool state, bool instant)
    {
        if (state && group != 0) SwitchOthersOff();
        mIsActive = state;
        Show(instant || !Running);
        Notify();
        PlayChange(instant);
    }

    void SwitchOthersOff()
    {
        foreach (var other in list.ToArray())
            if (other != this && other.group == group) other.Set(false);
    }

    void Show(bool instant)
    {
        if (activeSprite == null) return;
        float alpha = mIsActive ? 1 : 0;
        if (!instant) TweenAlpha.Begin(activeSprite.GameObject, FadeTime, alpha);
        else if (activeSprite.Get<TweenAlpha>() is { Enabled: true }) TweenAlpha.Begin(activeSprite.GameObject, 0, alpha);
        else activeSprite.alpha = alpha;
    }

    void PlayChange(bool instant)
    {
        var direction = mIsActive ? AnimationOrTween.Direction.Forward : AnimationOrTween.Direction.Reverse;
        var active = animator != null ? ActiveAnimation.Play(animator, "", direction, AnimationOrTween.EnableCondition.IgnoreDisabledState)
            : ActiveAnimation.Play(activeAnimation, "", direction, AnimationOrTween.EnableCondition.IgnoreDisabledState);
        if (active != null && (instant || !Running)) active.Finish();
    }

    void Notify()
    {
        using (CurrentScope.Enter(ref current, this))
        {
            onValueChange?.Call(mIsActive);
            if (EventDelegate.IsValid(onChange)) EventDelegate.Execute(onChange);
            else if (eventReceiver != null && functionName.Length > 0) eventReceiver.Send(functionName, mIsActive);
        }
    }
}
