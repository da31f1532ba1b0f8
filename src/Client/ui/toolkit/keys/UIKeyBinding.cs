using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Lets a key press and click the object or, with the action Select, select a text field. It is ignored while the object's collider is
/// disabled, and while a text field or an open list has the keys. All objects with the key react, also those behind another window: if Escape
/// closes both, disable the binding of the lower one while the other is open. Escape also asks whether to leave the game, unless the package
/// has "exitdialog no".
/// </summary>
public sealed partial class UIKeyBinding : ScriptBehaviour
{
    public enum Action { PressAndClick, Select, All }
    public enum Modifier { Any, Shift, Control, Alt, None }

    static readonly List<UIKeyBinding> mList = [];

    /// <summary>If the player chooses the key by pressing it, set it when the key goes up, or the same press clicks the button.</summary>
    [Stored] public KeyCode keyCode;
    [Stored] public Modifier modifier;
    [Stored] public Action action;

    bool mPress, mIsInput, mIgnoreUp;

    /// <summary>Whether an enabled object has a binding for this key.</summary>
    public static bool IsBound(KeyCode key) => mList.Exists(binding => binding.keyCode == key);

    protected override void OnEnabled() => mList.Add(this);

    protected override void OnDisabled()
    {
        mList.Remove(this);
        CutOff();
    }

    protected override void OnStart()
    {
        if (GameObject.Get<UIInput>() is not { } input) return;
        mIsInput = true;
        EventDelegate.Add(input.onSubmit, OnSubmit);
    }

    /// <summary>Releasing the key that submitted the field must not select the field again.</summary>
    void OnSubmit() { if (UICamera.currentKey == keyCode && IsModifierActive()) mIgnoreUp = true; }

    bool IsModifierActive()
    {
        bool shift = Held(KeyCode.LeftShift, KeyCode.RightShift), control = Held(KeyCode.LeftControl, KeyCode.RightControl),
            alt = Held(KeyCode.LeftAlt, KeyCode.RightAlt);
        return modifier switch
        {
            Modifier.Shift => shift,
            Modifier.Control => control,
            Modifier.Alt => alt,
            Modifier.None => !shift && !control && !alt,
            _ => true,
        };

        static bool Held(KeyCode left, KeyCode right) => UICamera.GetKey(left) || UICamera.GetKey(right);
    }

    protected override void OnUpdate()
    {
        if (keyCode == KeyCode.None) return;
        bool released = UICamera.GetKeyUp(keyCode), held = UICamera.GetKey(keyCode), isNew = !released && UICamera.GetKeyDown(keyCode);
        bool isCutOff = UICamera.keysAreTaken || Input.WasCutOff && !isNew || !held && !released;
        if (isCutOff) CutOff();
        else
        {
            // Within one frame the key may go up and down again, or down and up.
            if (released) Release();
            // The modifier counts only when the key goes down.
            if (UICamera.GetKeyDown(keyCode) && IsModifierActive() && GameObject.Get<Collider>() is not { Enabled: false }) Press();
            if (!held) Release();
        }
        if (released) mIgnoreUp = false;
    }

    void CutOff()
    {
        if (mPress) GameObject.Get<ButtonPress>()?.CancelClick();
        EndPress();
    }

    void Press()
    {
        mPress = true;
        if (action != Action.Select) OnBindingPress(true);
    }

    void Release()
    {
        if (!EndPress()) return;
        if (action != Action.Select) OnBindingClick();
        if (action == Action.PressAndClick || mIgnoreUp) return;
        if (mIsInput) UICamera.selectedObject = GameObject; else UICamera.hoveredObject = GameObject;
    }

    /// <summary>False when no press was in progress.</summary>
    bool EndPress()
    {
        if (!mPress) return false;
        mPress = false;
        if (action != Action.Select) OnBindingPress(false);
        return true;
    }

    void OnBindingPress(bool pressed)
    {
        int touchID = UICamera.currentTouchID;   // this may run inside a touch callback that disables the binding
        UICamera.currentTouchID = -1;   // the left mouse button
        UICamera.currentKey = keyCode;
        UICamera.Notify(GameObject, "OnPress", pressed);
        UICamera.currentTouchID = touchID;
    }

    void OnBindingClick() => UICamera.Notify(GameObject, "OnClick", null);
}
