using EbonEngine;

namespace Client.Toolkit;

/// <summary>Saves the value of a popup list, toggle or slider on this object, or the active toggle among its children, in the preferences.</summary>
public sealed partial class UISavedOption : ScriptBehaviour
{
    /// <summary>
    /// The preference key; if empty, it is derived from the object's name. Its value is loaded at the start, and when the component is enabled
    /// again.
    /// </summary>
    [Stored] public string keyName = "";

    /// <summary>The key before a script has given one.</summary>
    string? firstKey;
    string? loadedKey;
    /// <summary>The value that was last loaded or saved; null while there is no control.</summary>
    object? known;
    /// <summary>The preference as it was then. Another control may change it.</summary>
    string stored = "";

    public string key => string.IsNullOrEmpty(keyName) ? "PentoTools State: " + Name : keyName;

    UIPopupList? List => GameObject.Get<UIPopupList>();
    UIProgressBar? Slider => GameObject.Get<UIProgressBar>();
    UIToggle? Check => GameObject.Get<UIToggle>();
    List<UIToggle> Choices => GameObject.GetAllInChildren<UIToggle>(includeInactive: true);

    object? Value => List is { } list ? list.value ?? "" : Check is { } check ? check.value : Slider is { } slider ? slider.value
        : Choices is { Count: > 0 } choices ? choices.Find(static toggle => toggle.value)?.Name ?? "" : null;

    protected override void OnEnabled()
    {
        firstKey ??= key;
        Load();
    }

    /// <summary>A script names the key after it has added the component.</summary>
    protected override void OnStart() => Load();
    /// <summary>
    /// What the next player chooses belongs to the key that a script has given since. If the script names the option only when its window is
    /// shown, the first key stays: the next window loads from that one too.
    /// </summary>
    protected override void OnUpdate()
    {
        if (string.IsNullOrEmpty(keyName) || keyName == loadedKey || loadedKey == firstKey) return;
        Save();
        loadedKey = keyName;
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
        EventDelegate.Add(List?.onChange ?? Check?.onChange ?? Slider?.onChange ?? [], Save);
        if (saved.Length > 0)
        {
            if (List is { } list) list.value = saved;
            else if (Check is { } check) check.value = Preferences.GetInt(key) != 0;
            else if (Slider is { } slider) slider.value = Preferences.GetFloat(key, slider.value);
            else Choices.ForEach(toggle => toggle.value = toggle.Name == saved);
        }
        known = Value;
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
