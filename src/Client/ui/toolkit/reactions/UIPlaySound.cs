using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Plays a sound on a UI event. Its volume is also that of <see cref="PentoTools.soundVolume"/>; soundManager's settings do not apply.
/// </summary>
public sealed partial class UIPlaySound : ScriptBehaviour
{
    public enum Trigger { OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease, Custom, OnEnable, OnDisable }

    /// <summary>For a script to set, with SyncResLoader.LoadBundle: a window does not load the clip that its layout names.</summary>
    [Stored] public AudioClip? audioClip;
    [Stored] public Trigger trigger;
    [Stored] public float volume = 1, pitch = 1;

    bool mIsOver;

    /// <summary>A disabled button is silent.</summary>
    public bool canPlay => Running && GameObject.Get<UIButton>() is not { isEnabled: false };

    protected override void OnEnabled() => PlayOn(Trigger.OnEnable);
    protected override void OnDisabled()
    {
        mIsOver = false;
        if (trigger == Trigger.OnDisable) Play();   // canPlay is false by now
    }

    void OnHover(bool isOver)
    {
        if (isOver == mIsOver) return;
        mIsOver = isOver;
        PlayOn(isOver ? Trigger.OnMouseOver : Trigger.OnMouseOut);
    }

    void OnPress(bool isPressed) => PlayOn(isPressed ? Trigger.OnPress : Trigger.OnRelease);
    void OnClick() => PlayOn(Trigger.OnClick);

    void OnSelect(bool isSelected)
    {
        if (!isSelected || UICamera.currentScheme == UICamera.ControlScheme.Controller) OnHover(isSelected);
    }

    void PlayOn(Trigger happened) { if (happened == trigger && canPlay) Play(); }

    public void Play() => PentoTools.PlaySound(audioClip, volume, pitch);
}
