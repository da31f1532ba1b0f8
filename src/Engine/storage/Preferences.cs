using System.Globalization;

namespace EbonEngine;

/// <summary>
/// Small persistent settings by key. Each change is saved at once in the background, and the file stays intact if the process
/// dies.
/// </summary>
public static class Preferences
{
    static PreferenceFile File => Engine.Current.Preferences;

    public static bool Has(string key) => File.Get(key) is not null;
    public static string GetText(string key, string otherwise = "") => File.Get(key) ?? otherwise;
    public static int GetInt(string key, int otherwise = 0) =>
        int.TryParse(File.Get(key), CultureInfo.InvariantCulture, out int value) ? value : otherwise;
    public static float GetFloat(string key, float otherwise = 0) =>
        float.TryParse(File.Get(key), CultureInfo.InvariantCulture, out float value) ? value : otherwise;

    public static void SetText(string key, string value) => File.Set(key, value);
    public static void SetInt(string key, int value) => File.Set(key, value.ToString(CultureInfo.InvariantCulture));
    public static void SetFloat(string key, float value) => File.Set(key, value.ToString(CultureInfo.InvariantCulture));
    public static void Delete(string key) => File.Set(key, null);

    /// <summary>Blocks until all changes are on disk. Throws <see cref="IOException"/> if they cannot be written.</summary>
    public static void Save() => File.Save();
}
