using System.Text;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Localised strings by key. They come from the CSV file "Localization", whose first row names the languages, or from one file per
/// language.
/// </summary>
public static class Localization
{
    const string Preference = "Language", AllLanguages = "Localization";

    /// <summary>An optional loader that returns a text file's bytes by name, instead of reading it from the package.</summary>
    public static Func<string, byte[]?>? loadFunction;
    /// <summary>Raised when the language or the strings have changed.</summary>
    public static event Action? onLocalize;
    public static bool localizationHasBeenSet { get; private set; }

    static string[]? mLanguages;
    /// <summary>From the file of a single language.</summary>
    static readonly Dictionary<string, string> mOldDictionary = [];
    /// <summary>From the CSV file, with one string for each language.</summary>
    static readonly Dictionary<string, string[]> mDictionary = [];
    static readonly Dictionary<string, string> mReplacement = [];
    /// <summary>The language's column; -1 until first queried.</summary>
    static int mLanguageIndex = -1;
    static string mLanguage = "";

    /// <summary>Saved in the preferences.</summary>
    public static string language
    {
        get => mLanguage.Length > 0 ? mLanguage : mLanguage = Preferences.GetText(Preference, "English");
        set
        {
            if (value == mLanguage && localizationHasBeenSet) return;
            Preferences.SetText(Preference, value);
            Clear();
            mLanguage = value;
            Load();
            Notify();
        }
    }

    public static IReadOnlyList<string>? knownLanguages
    {
        get
        {
            if (!localizationHasBeenSet) Load();
            return mLanguages;
        }
    }

    /// <summary>The string for a key; the key itself if it has none, and null if no strings are loaded at all.</summary>
    public static string? Get(string key)
    {
        if (!localizationHasBeenSet) Load();
        if (mDictionary.Count == 0 && mOldDictionary.Count == 0 && mReplacement.Count == 0)
        {
            JLog.LogMistake("No localization data present");
            return null;
        }
        string? suffix = UICamera.currentScheme switch
        {
            UICamera.ControlScheme.Touch => " Mobile",
            UICamera.ControlScheme.Controller => " Controller",
            _ => null,
        };
        return (suffix is null ? null : Find(key + suffix)) ?? Find(key) ?? key;
    }

    public static string? Localize(string key) => Get(key);
    public static string Format(string key, params object?[] parameters) => string.Format(Get(key) ?? key, parameters);

    public static bool Exists(string key)
    {
        if (!localizationHasBeenSet) Load();
        return Find(key) is not null;
    }

    /// <summary>Overrides a key in every language.</summary>
    public static void ReplaceKey(string key, string? value)
    {
        if (string.IsNullOrEmpty(value)) mReplacement.Remove(key);
        else mReplacement[key] = value;
    }
    public static void ClearReplacements() => mReplacement.Clear();

    static string? Find(string key)
    {
        if (mReplacement.TryGetValue(key, out string? replaced)) return replaced;
        if (mDictionary.TryGetValue(key, out string[]? texts))
        {
            int column = Column();
            if (column < texts.Length && texts[column] is { Length: > 0 } text) return text;
            if (texts.Length > 0) return texts[0];
        }
        return mOldDictionary.GetValueOrDefault(key);
    }

    static int Column()
    {
        if (mLanguageIndex >= 0) return mLanguageIndex;
        mLanguageIndex = Array.IndexOf(mLanguages ?? [], language);
        if (mLanguageIndex >= 0) return mLanguageIndex;
        JLog.LogMistake("Language not found: " + language);
        return mLanguageIndex = 0;
    }

    static void Load()
    {
        localizationHasBeenSet = true;
        if (Read(AllLanguages) is { } table && TakeTable(table)) return;
        if (Read(language) is { } texts) TakeLanguage(texts);
    }

    static byte[]? Read(string name) => loadFunction is { } load ? load(name) : FileHelperEx.ReadAllBytes($"{name}.txt");

    static bool TakeTable(byte[] bytes)
    {
        var rows = CsvReader.Read(TextOf(bytes));
        if (rows.Count == 0 || rows[0].Length < 2) return false;
        mLanguages = rows[0][1..];
        foreach (string[] row in rows.Skip(1)) mDictionary[row[0]] = row[1..];
        return true;
    }

    /// <summary>Lines of "key = text"; those that begin with "//" are comments.</summary>
    static void TakeLanguage(byte[] bytes)
    {
        foreach (string line in TextOf(bytes).Split('\n'))
        {
            int equals = line.IndexOf('=');
            if (equals > 0 && !line.StartsWith("//", StringComparison.Ordinal))
                mOldDictionary[line[..equals].Trim()] = line[(equals + 1)..].Trim().Replace("\\n", "\n");
        }
    }

    static string TextOf(byte[] bytes) => Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');

    static void Clear()
    {
        mLanguages = null;
        mLanguageIndex = -1;
        mOldDictionary.Clear();
        mDictionary.Clear();
    }

    static void Notify()
    {
        onLocalize?.Invoke();
        UIRoot.Broadcast("OnLocalize");
    }
}
