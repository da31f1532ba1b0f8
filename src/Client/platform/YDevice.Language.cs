using Client.Core;
using Client.Script;
using EbonEngine;

namespace Client.Platform;

// The language setting, which is saved across runs. A script file maps language names to the game's codes.
public partial class YDevice
{
    /// <summary>The first answer has been logged; the script file has been run.</summary>
    bool firstGet, readConfig;

    static string LanguageKey => Application.ProductName + "_Language";

    /// <summary>The device's language, as a one-word English name.</summary>
    public string getSystemLanguage() => Application.SystemLanguage;

    /// <summary>Chooses the player's language, also for later runs. An empty text returns to the device's.</summary>
    /// <param name="lang">A name or a code, such as "English" or "en".</param>
    public void saveLanguage(string lang)
    {
        JLog.Log("Save Language To:" + lang);
        Preferences.SetText(LanguageKey, lang);
    }

    /// <summary>
    /// The saved language, or else the device's: its code in the table LanguageMapTable of "misc/loading.lua", or its name if it has none
    /// there.
    /// </summary>
    public string getLocalLanguage()
    {
        if (!readConfig)
        {
            readConfig = true;
            // Despite the message, nothing is read again.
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
