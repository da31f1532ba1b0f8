namespace Client.Toolkit;

/// <summary>What the components that play tweens and animations have in common.</summary>
public static class AnimationOrTween
{
    public enum Direction { Reverse = -1, Toggle = 0, Forward = 1 }

    /// <summary>The event that starts playback. Those ending in True or False react only to the beginning or the end of their event.</summary>
    public enum Trigger
    {
        OnClick, OnHover, OnPress, OnHoverTrue, OnHoverFalse, OnPressTrue, OnPressFalse,
        OnActivate, OnActivateTrue, OnActivateFalse, OnDoubleClick, OnSelect, OnSelectTrue, OnSelectFalse,
    }

    /// <summary>What happens when the target is inactive at the start.</summary>
    public enum EnableCondition { DoNothing, EnableThenPlay, IgnoreDisabledState }

    /// <summary>The play direction after which the target is deactivated.</summary>
    public enum DisableCondition { DisableAfterReverse = -1, DoNotDisable = 0, DisableAfterForward = 1 }
}
