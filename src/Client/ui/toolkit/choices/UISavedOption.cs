using EbonEngine;

namespace Client.Toolkit;

/// <summary>Saves the value of a popup list, toggle or slider on this object, or the active toggle among its children, in the preferences.</summary>
public sealed partial class UISavedOption : ScriptBehaviour
{
    /// <summary>The preference key; if empty, it is derived from the object's name.</summary>
    [Stored] public string keyName = "";

    UIPopupList? mList;
    UIToggle? mCheck;
    UIProgressBar? mSlider;

    public string key => string.IsNullOrEmpty(keyName) ? "PentoTools State: " + Name : keyName;

    protected override void OnCreated()
    {
        mList = GameObject.Get<UIPopupList>();
        mCheck = GameObject.Get<UIToggle>();
        mSlider = GameObject.Get<UIProgressBar>();
    }

    protected override void OnEnabled()
    {
        if (mList != null)
        {
            EventDelegate.Add(mList.onChange, SaveSelection);
            if (Preferences.GetText(key) is { Length: > 0 } chosen) mList.value = chosen;
        }
        else if (mCheck != null)
        {
            EventDelegate.Add(mCheck.onChange, SaveState);
            mCheck.value = Preferences.GetInt(key, mCheck.startsActive ? 1 : 0) != 0;
        }
        else if (mSlider != null)
        {
            EventDelegate.Add(mSlider.onChange, SaveProgress);
            mSlider.value = Preferences.GetFloat(key, mSlider.value);
        }
        else if (Preferences.GetText(key) is { Length: > 0 } on)
            foreach (var toggle in GameObject.GetAllInChildren<UIToggle>(includeInactive: true)) toggle.value = toggle.Name == on;
    }

    protected override void OnDisabled()
    {
        if (mList != null) EventDelegate.Remove(mList.onChange, SaveSelection);
        else if (mCheck != null) EventDelegate.Remove(mCheck.onChange, SaveState);
        else if (mSlider != null) EventDelegate.Remove(mSlider.onChange, SaveProgress);
        else if (GameObject.GetAllInChildren<UIToggle>(includeInactive: true).Find(static toggle => toggle.value) is { } on)
            Preferences.SetText(key, on.Name);
    }

    public void SaveSelection() { if (mList != null) Preferences.SetText(key, mList.value ?? ""); }
    public void SaveState() { if (mCheck != null) Preferences.SetInt(key, mCheck.value ? 1 : 0); }
    public void SaveProgress() { if (mSlider != null) Preferences.SetFloat(key, mSlider.value); }
}
