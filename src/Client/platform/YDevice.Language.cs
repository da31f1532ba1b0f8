using Client.Core;
using Client.Script;
using EbonEngine;

namespace Client.Platform;

// The player's choice outlasts the program. A script file maps the names of languages to the codes that the game uses.
public partial class YDevice
{
    bool firstGet, readConfig;

    static string LanguageKey => Application.ProductName + "_Language";

    /// <summary>The device's language, its English name in one word.</summary>
    public string getSystemLanguage() => Application.SystemLanguage;

    public void saveLanguage(string lang)
    {
        JLog.Log("Save Language To:" + lang);
        Preferences.SetText(LanguageKey, lang);
    }

    /// <summary>The saved choice, else the device's language: by the game's code, where its map has one.</summary>
    public string getLocalLanguage()
    {
        if (!readConfig)
        {
            readConfig = true;
            if (!RunLanguageMap()) JLog.Log("[KeyPath] Read loading.lua error, reloading from streamingassets");
        }
        string language = Preferences.GetText(LanguageKey);
        if (language.Length == 0) language = getSystemLanguage();
        language = LuaScriptMgr.Instance.GetLuaTable("LanguageMapTable", beLogMiss: true)?.Get<string>(language) ?? language;
        if (!firstGet)
        {
            firstGet = true;
            JLog.Log("Get Local Language :" + language);
        }
        return language;
    }

    static bool RunLanguageMap() =>
        FileHelperEx.ReadAllText("misc/loading.lua") is { Length: > 0 } text && LuaScriptMgr.Instance.DoString(text) is not null;
}
