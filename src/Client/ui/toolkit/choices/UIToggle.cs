using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>A check box, or a radio button if it has a group.</summary>
public sealed partial class UIToggle : UIWidgetContainer
{
    /// <summary>Returns false to reject the new state. Null, the answer of a script that fails, accepts it.</summary>
    public delegate bool? Validate(bool choice);

    const float FadeTime = 0.15f;
    const int RightMouseButton = -2;

    /// <summary>The enabled toggles.</summary>
    public static readonly BetterList<UIToggle> list = new();
    /// <summary>The one whose callbacks are running.</summary>
    public static UIToggle? current;

    /// <summary>
    /// Of the toggles with the same number, one is on. Those of other open windows count too: give each window numbers of its own. 0 for no
    /// group. A later change counts from the next choice on.
    /// </summary>
    [Stored] public int group;
    /// <summary>Visible while the toggle is on. One that is set later is right from the next change on.</summary>
    [Stored] public UIWidget? activeSprite;
    /// <summary>
    /// Played forward when the toggle turns on, and in reverse when it turns off. Turn its PlayAutomatically off, or a clip that does not hold
    /// its end plays again whenever its window is shown.
    /// </summary>
    [Stored] public Animation? activeAnimation;
    /// <summary>Plays in place of <see cref="activeAnimation"/>.</summary>
    [Stored] public Animator? animator;
    /// <summary>Follows the state, so that a copy starts with it.</summary>
    [Stored] public bool startsActive;
    /// <summary>The sprite appears without a fade.</summary>
    [Stored] public bool instantTween;
    /// <summary>Allows all toggles of the group to be off.</summary>
    [Stored] public bool optionCanBeNone;
    [Stored] public List<EventDelegate> onChange = [];
    /// <summary>Called with the new state before a change. False rejects it.</summary>
    public Validate? validator;

    // Legacy fields of older layouts.
    /// <summary>A legacy field of older layouts.</summary>
    [Stored] public UISprite? checkSprite;
    /// <summary>A legacy field of older layouts.</summary>
    [Stored] public Animation? checkAnimation;
    /// <summary>A legacy field of older layouts.</summary>
    [Stored] public GameObject? eventReceiver;
    /// <summary>A legacy field of older layouts.</summary>
    [Stored] public string functionName = "OnActivate";
    /// <summary>A legacy field of older layouts.</summary>
    [Stored] public bool startsChecked;

    /// <summary>Called with the first state and with each new one.</summary>
    public LuaFunction? onValueChange;

    /// <summary>Numbers the choices: of the toggles that one window shows of a group, the one that was chosen last stays on.</summary>
    static int choices;
    readonly int created = ++choices;
    /// <summary>The number of the last choice, which a copy of the toggle shares; 0 until it is chosen or starts.</summary>
    [Stored] int chosen;
    bool mIsActive, mStarted;

    int LastChoice => chosen > 0 ? chosen : created;

    /// <summary>
    /// Whether it is on. In a group, only choosing another toggle turns it off, unless <see cref="optionCanBeNone"/> is set.
    /// </summary>
    public bool value
    {
        get => mStarted ? mIsActive : startsActive || startsChecked;
        set { if (!mStarted || group == 0 || value || optionCanBeNone) Set(value); }
    }

    /// <summary>As <see cref="value"/>.</summary>
    public bool isChecked { get => value; set => this.value = value; }
    public bool isColliderEnabled => UICamera.HasCollider(GameObject);

    /// <summary>The one of this group that is on.</summary>
    public static UIToggle? GetActiveToggle(int group)
    {
        for (int i = 0; i < list.size; i++)
            if (list.buffer![i] is { value: true } toggle && toggle.group == group) return toggle;
        return null;
    }

    protected override void OnEnabled()
    {
        list.Add(this);
        KeepLatestChoice(comparesCopies: mStarted);
    }

    protected override void OnDisabled() => list.Remove(this);

    protected override void OnStart()
    {
        if (activeSprite == null) activeSprite = checkSprite;
        if (activeAnimation == null) activeAnimation = checkAnimation;
        KeepLatestChoice(comparesCopies: true);   // a script may have set the group after it added the toggle
        if (value) SwitchOthersOff(choices + 1);   // in all windows, as with every new choice
        mIsActive = value;
        chosen = LastChoice;
        mStarted = true;
        // Report the initial state as a change, so that listeners start in sync.
        Report(instant: true);
    }

    protected override void OnDestroyed()
    {
        onValueChange?.Dispose();
        onValueChange = null;
    }

    void OnClick() { if (Running && isColliderEnabled && UICamera.currentTouchID != RightMouseButton) value = !value; }

    /// <summary>Sets the state. Unlike <see cref="value"/>, it can turn off the only one of a group that is on.</summary>
    public void Set(bool state)
    {
        if (validator != null && validator(state) == false) return;
        bool changes = value != state;
        int choice = ++choices;
        if (state && !SwitchOthersOff(choice)) return;
        chosen = choice;
        mIsActive = startsActive = state;
        startsChecked = false;
        if (!mStarted) Show(instant: true);
        else if (changes) Report(instantTween);
    }

    /// <summary>
    /// When the toggle appears while another one of its window and group is on, only the latest choice stays on. Windows that share a group
    /// number each keep theirs until the next choice.
    /// </summary>
    /// <param name="comparesCopies">
    /// A copy counts as chosen together with its original, which stays on. False until the copy starts: by then the original may be gone.
    /// </param>
    void KeepLatestChoice(bool comparesCopies)
    {
        if (!value || group == 0) return;
        foreach (var other in list.ToArray())
        {
            bool competes = value && IsRival(other) && other.Window == Window;
            bool isCopy = other.LastChoice == LastChoice;
            if (!competes || isCopy && !comparesCopies) continue;
            var (later, earlier) = other.LastChoice >= LastChoice ? (other, this) : (this, other);
            earlier.Set(false);
            if (earlier.value) later.Set(false);   // its validator refuses
        }
    }

    /// <summary>False if one stays on, because its validator refuses or because a listener has just chosen it.</summary>
    bool SwitchOthersOff(int choice)
    {
        if (group == 0) return true;
        foreach (var other in list.ToArray())
            if (IsRival(other) && other.LastChoice < choice) other.Set(false);
        return !Array.Exists(list.ToArray(), IsRival);
    }

    bool IsRival(UIToggle other) => other != this && other.group == group && other.value;

    /// <summary>The object directly below the UI root.</summary>
    Transform Window
    {
        get
        {
            var at = Transform.Parent ?? Transform;
            while (at.Parent is { } above && above.Get<UIRoot>() is null) at = above;
            return at;
        }
    }

    void Report(bool instant)
    {
        Show(instant || !Running);
        Notify();
        PlayChange(instant);
    }

    void Show(bool instant)
    {
        if (activeSprite == null) return;
        float alpha = value ? 1 : 0;
        if (!instant) TweenAlpha.Begin(activeSprite.GameObject, FadeTime, alpha);
        else if (activeSprite.Get<TweenAlpha>() is { Enabled: true }) TweenAlpha.Begin(activeSprite.GameObject, 0, alpha);
        else activeSprite.alpha = alpha;
    }

    void PlayChange(bool instant)
    {
        var direction = value ? AnimationOrTween.Direction.Forward : AnimationOrTween.Direction.Reverse;
        var active = animator != null ? ActiveAnimation.Play(animator, "", direction, AnimationOrTween.EnableCondition.IgnoreDisabledState)
            : ActiveAnimation.Play(activeAnimation, "", direction, AnimationOrTween.EnableCondition.IgnoreDisabledState);
        if (active != null && (instant || !Running)) active.Finish();
    }

    void Notify()
    {
        using (CurrentScope.Enter(ref current, this))
        {
            onValueChange?.Call(value);
            if (EventDelegate.IsValid(onChange)) EventDelegate.Execute(onChange);
            else if (eventReceiver != null && functionName.Length > 0) eventReceiver.Send(functionName, value);
        }
    }
}
