using System.Globalization;
using Client.Core;
using Client.Res;
using Scripting;

namespace Client.Update;

/// <summary>The Lua part of a configuration server's reply: versions, addresses and switches. Scripts read the same table later.</summary>
static class MobileTable
{
    /// <summary>
    /// Runs the chunk in a sandbox and makes its table a global for the scripts. False, with the cause,
    /// when the chunk defines no table with a version.
    /// </summary>
    public static bool Publish(LuaState lua, string text, out string cause)
    {
        using var globals = lua.RunSandboxed(text, "MobileTable", out string? error);
        using var table = globals?.Get<LuaTable>("MobileTable");
        cause = error ?? "it defines no MobileTable";
        if (table is null) return false;
        if (NumberOf(table, "remote_version") is not (>= 0 and < int.MaxValue))
        {
            cause = "it names no remote_version";
            return false;
        }
        lua.SetGlobal("MobileTable", table);
        return true;
    }

    /// <summary>A missing number counts as 0, but without "ignore_remain_json" that setting stays as it is.</summary>
    public static void ApplySettings(LuaTable table)
    {
        ClientInfo.remoteResVersion = Number("remote_version");
        ClientInfo.resRoot = Text("res_root");
        ClientInfo.resRootBak = Text("res_root_bak");
        ClientInfo.UpdateOption = (ForceUpdateOption)Number("force_update");
        ClientInfo.forceUpdateUrl = Text(ClientInfo.GetOsType() + "_update_url");
        ClientInfo.error_url = Text("error_url");
        ClientInfo.upLoad_clientLog_url = Text("upLoad_clientLog_url") ?? "";
        ClientInfo.upLoad_last_clientLog_flag = Number("upLoad_last_clientLog_flag") != 0;
        ClientInfo.bOpenUrlRewrite = Number("open_urlrewrite") == 1;
        ClientInfo.IsOpenDllUpdate = Number("open_dllupdate") == 1;
        ClientInfo.IsUpdateAfterLogin = Number("update_after_login") == 1;
        ClientInfo.IsCheckServer = JLog.m_log_isConfusion = Number("is_shenhe") == 1;
        if (ClientInfo.login_in_loading) ClientInfo.login_in_loading = Number("login_in_loading") == 1;
        if (table["ignore_remain_json"] is not null) ResService.Instance.ignoreRemainJson = Number("ignore_remain_json") == 1;

        string? Text(string key) => TextOf(table, key);
        int Number(string key) => (int)(NumberOf(table, key) ?? 0);
    }

    static string? TextOf(LuaTable table, string key) => Convert.ToString(table[key], CultureInfo.InvariantCulture) is { Length: > 0 } text ? text : null;

    static double? NumberOf(LuaTable table, string key) =>
        double.TryParse(TextOf(table, key), NumberStyles.Float, CultureInfo.InvariantCulture, out double number) ? number : null;
}
