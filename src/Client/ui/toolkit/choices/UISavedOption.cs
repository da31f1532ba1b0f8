using EbonEngine;

namespace Client.Toolkit;

/// <summary>Saves the value of a popup list, toggle or slider on this object, or the active toggle among its children, in the preferences.</summary>
public sealed partial class UISavedOption : ScriptBehaviour
{
    const string DerivedKey = "PentoTools State: ";

    /// <summary>
    /// The preference key; if empty, it is derived from the object's name. Its value is loaded at the start, when the component is
    /// enabled again, and a frame after a script has replaced a non-empty key name by another. If a script adds this component to a control,
    /// that reports its own value first and then the saved one: better add it in the window's source.
    /// </summary>
    [Stored] public string keyName = "";

    string? loadedKey;
    /// <summary>The value that was last loaded or saved; null while there is no control.</summary>
    object? known;
    /// <summary>The preference as it was then. Another control may change it.</summary>
    string stored = "";

    public string key => string.IsNullOrEmpty(keyName) ? DerivedKey + Name : keyName;
    /// <summary>
    /// False while the derived key is loaded: a window whose key is set only after its start loads the derived one each time, so its value must
    /// be saved there too.
    /// </summary>
    bool HasNewKey => !string.IsNullOrEmpty(keyName) && keyName != loadedKey && loadedKey?.StartsWith(DerivedKey, StringComparison.Ordinal) == false;

    UIPopupList? List => GameObject.Get<UIPopupList>();
    UIProgressBar? Slider => GameObject.Get<UIProgressBar>();
    UIToggle? Check => GameObject.Get<UIToggle>();
    List<UIToggle> Choices => GameObject.GetAllInChildren<UIToggle>(includeInactive: true);

    object? Value => List is { } list ? list.value ?? "" : Check is { } check ? check.value : Slider is { } slider ? slider.value
        : Choices is { Count: > 0 } choices ? choices.Find(static toggle => toggle.value)?.Name ?? "" : null;

    protected override void OnEnabled() => Load();
    /// <summary>A script names the key after it has added the component.</summary>
    protected override void OnStart() => Load();
    /// <summary>A script gives the next player another key.</summary>
    protected override void OnUpdate()
    {
        if (HasNewKey) Load();
    }

    // The control reports no changes while it is hidden.
    protected override void OnDisabled() => Save();
    protected override void OnDestroyed() => Save();

    void Load()
    {
        Save();
        string saved = Preferences.GetText(key);
        if (loadedKey == key && stored == saved && known is not null) return;
        loadedKey = key;
        stored = saved;
        EventDelegate.Add(List?.onChange ?? Check?.onChange ?? Slider?.onChange ?? [], SaveChange);
        if (saved.Length > 0)
        {
            if (List is { } list) list.value = saved;
            else if (Check is { } check) check.value = Preferences.GetInt(key) != 0;
            else if (Slider is { } slider) slider.value = Preferences.GetFloat(key, slider.value);
            else Choices.ForEach(toggle => toggle.value = toggle.Name == saved);
        }
        known = Value;
    }

    /// <summary>A change in the frame of a new key is the script's: it is shown in place of the saved value, but not saved itself.</summary>
    void SaveChange()
    {
        if (HasNewKey)
        {
            loadedKey = keyName;
            stored = "";
            known = Value;
        }
        else Save();
    }

    void Save()
    {
        if (known is null || Value is not { } value || value.Equals(known)) return;
        known = value;
        if (value is bool isOn) Preferences.SetInt(loadedKey!, isOn ? 1 : 0);
        else if (value is float amount) Preferences.SetFloat(loadedKey!, amount);
        else Preferences.SetText(loadedKey!, (string)value);
        stored = Preferences.GetText(loadedKey!);
    }

    /// <summary>Saves the value now. Changes are saved by themselves.</summary>
    public void SaveSelection() => Save();
    /// <inheritdoc cref="SaveSelection"/>
    public void SaveState() => Save();
    /// <inheritdoc cref="SaveSelection"/>
    public void SaveProgress() => Save();
}
