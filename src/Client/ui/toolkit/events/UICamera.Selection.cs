using EbonEngine;

namespace Client.Toolkit;

// Hover, selection and the active control scheme.
partial class UICamera
{
    static KeyCode mCurrentKey = KeyCode.Mouse0;
    static GameObject? mHover, mSelected;
    static bool mInputFocus, mDisableController;
    /// <summary>The selection changes because of a touch or a key, not because a script's update has set it.</summary>
    internal static bool selectsByEvent { get; private set; }

    /// <summary>
    /// Mouse0 or another button after the mouse was used, None after a touch, JoystickButton0 after a <see cref="UIKeyNavigation"/> has moved the
    /// selection. Other keys change it only through a <see cref="UIKeyBinding"/>.
    /// </summary>
    public static KeyCode currentKey
    {
        get => mCurrentKey;
        set
        {
            var before = currentScheme;
            mCurrentKey = value;
            if (currentScheme == before) return;
            HideTooltip();
            if (currentScheme == ControlScheme.Touch) hoveredObject = null;   // touch input has no hover
            Listeners.Notify(onSchemeChange);
        }
    }

    /// <summary>
    /// Whether the mouse or a touch was used last, or Controller after a <see cref="UIKeyNavigation"/> has moved the selection. For other uses of
    /// a controller, a script must set it.
    /// </summary>
    public static ControlScheme currentScheme
    {
        get => mCurrentKey == KeyCode.None ? ControlScheme.Touch : mCurrentKey >= KeyCode.JoystickButton0 ? ControlScheme.Controller : ControlScheme.Mouse;
        set => currentKey = value switch
        {
            ControlScheme.Mouse => KeyCode.Mouse0,
            ControlScheme.Touch => KeyCode.None,
            _ => KeyCode.JoystickButton0,
        };
    }

    /// <summary>Turns off keyboard and controller handling, except while a popup list is open.</summary>
    public static bool disableController { get => mDisableController && !UIPopupList.isOpen; set => mDisableController = value; }

    /// <summary>A text field is selected.</summary>
    public static bool inputHasFocus => mInputFocus && selectedObject is not null;

    /// <summary>The object under the mouse.</summary>
    public static GameObject? hoveredObject
    {
        get => PentoTools.GetActive(mHover) ? mHover : null;
        set
        {
            if (value == mHover) return;
            HideTooltip();
            var left = mHover.OrNull();
            mHover = value;
            if (left is not null) Hover(left, false);
            if (value != null) Hover(value, true);
        }
    }

    static void Hover(GameObject go, bool isOver)
    {
        Listeners.Notify(onHover, go, isOver);
        Notify(go, "OnHover", isOver);
    }

    /// <summary>Whether the object is hovered.</summary>
    public static bool IsHighlighted(GameObject? go) => hoveredObject == go;

    /// <summary>The object that the controller is on.</summary>
    public static GameObject? controllerNavigationObject
    {
        get => PentoTools.GetActive(controller.current) ? controller.current : null;
        set
        {
            controller.current = value;
            if (currentScheme == ControlScheme.Controller) hoveredObject = value;
        }
    }

    /// <summary>Set by the last press or by a script. A text field receives typed text while it is selected.</summary>
    public static GameObject? selectedObject
    {
        get
        {
            if (mSelected is null || PentoTools.GetActive(mSelected)) return mSelected;
            mInputFocus = false;
            return mSelected = null;
        }
        set
        {
            if (selectedObject == value) return;
            HideTooltip();
            var camera = current;
            var touch = currentTouch;
            if (currentScheme == ControlScheme.Controller)
            {
                currentTouch = controller;
                if (value != null) current = FindCameraForLayer(value.Layer) ?? (list.size > 0 ? list[0] : null);
            }
            try
            {
                Select(value, touch);
                if (currentTouch is not null) currentTouch.clickNotification = ClickNotification.None;
            }
            finally
            {
                current = camera;
                currentTouch = touch;
            }
        }
    }

    /// <param name="by">The pointer whose event selects it, if any.</param>
    static void Select(GameObject? go, MouseOrTouch? by)
    {
        if (by != controller) mNextEvent = float.PositiveInfinity;   // a held arrow key was pressed for what was selected before
        selectsByEvent = by is not null;
        var left = mSelected.OrNull();
        mSelected = go.OrNull();
        mInputFocus = PentoTools.GetActive(mSelected) && mSelected!.Get<UIInput>() is { Enabled: true };
        if (mSelected?.Get<UIKeyNavigation>() is not null) controllerNavigationObject = mSelected;
        if (left is not null) NotifySelected(left, false);
        if (ReferenceEquals(go, mSelected) && go != null) NotifySelected(go, true);   // the deselected object may have selected another
    }

    static void NotifySelected(GameObject go, bool selected)
    {
        Listeners.Notify(onSelect, go, selected);
        Notify(go, "OnSelect", selected);
    }
}
