/*
 * Turns a language code into the name that Application.SystemLanguage reports: the part before the
 * first separator is looked up in a table, except for Chinese, whose name also depends on the
 * later parts.
 */
namespace EbonEngine;

/// <summary>English one-word names of languages by their ISO codes.</summary>
static class Languages
{
    /// <summary>
    /// Lookup is case-sensitive, so keys stay lower case. Several codes may share a name, as nb, nn
    /// and no do, so a name does not identify one code.
    /// </summary>
    static readonly Dictionary<string, string> names = new()
    {
        ["af"] = "Afrikaans", ["ar"] = "Arabic", ["be"] = "Belarusian", ["bg"] = "Bulgarian", ["ca"] = "Catalan", ["cs"] = "Czech",
        ["da"] = "Danish", ["de"] = "German", ["el"] = "Greek", ["en"] = "English", ["es"] = "Spanish", ["et"] = "Estonian",
        ["eu"] = "Basque", ["fi"] = "Finnish", ["fo"] = "Faroese", ["fr"] = "French", ["he"] = "Hebrew", ["hi"] = "Hindi",
        ["hr"] = "Croatian", ["hu"] = "Hungarian", ["id"] = "Indonesian", ["is"] = "Icelandic", ["it"] = "Italian", ["ja"] = "Japanese",
        ["ko"] = "Korean", ["lt"] = "Lithuanian", ["lv"] = "Latvian", ["ms"] = "Malay", ["nb"] = "Norwegian", ["nl"] = "Dutch",
        ["nn"] = "Norwegian", ["no"] = "Norwegian", ["pl"] = "Polish", ["pt"] = "Portuguese", ["ro"] = "Romanian", ["ru"] = "Russian",
        ["sk"] = "Slovak", ["sl"] = "Slovenian", ["sr"] = "Serbian", ["sv"] = "Swedish", ["th"] = "Thai", ["tr"] = "Turkish",
        ["uk"] = "Ukrainian", ["vi"] = "Vietnamese",
    };

    /// <param name="code">Such as "en", "en-GB" or "zh-Hant-HK".</param>
    public static string NameOf(string code)
    {
        // Split returns at least one part, even for an empty code, so parts[0] exists.
        string[] parts = code.Split('-', '_');
        // Any later part can decide: "zh-Hant-HK" and "zh_TW" give ChineseTraditional, while "zh"
        // alone or "zh-CN" falls to ChineseSimplified.
        if (parts[0] == "zh")
            return parts.Any(part => part is "Hant" or "TW" or "HK" or "MO") ? "ChineseTraditional" : "ChineseSimplified";
        // The region is ignored here: "pt-BR" gives Portuguese.
        return names.GetValueOrDefault(parts[0], "Unknown");
    }
}
