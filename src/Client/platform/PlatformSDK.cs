using System.Net.NetworkInformation;
using System.Net.Sockets;
using Client.Core;
using Client.Script;
using Scripting;

namespace Client.Platform;

/// <summary>
/// The distribution platform's services for scripts: login, payment, statistics and channel functions by key. The host's other messages,
/// such as "logout" and "error@OpenPay@REASON", go to the game's function PlatformInterface.CallScriptFunc(message).
/// </summary>
public class PlatformSDK : Singleton<PlatformSDK>
{
    LuaFunction? mCallback, PauseCallback, RebackCallback;

    // Callbacks into the main component, bound at start-up.
    internal static Action? restartUpdate;
    internal static Func<bool>? hasMainLuaRun;

    /// <summary>A login result that arrived before a callback was set.</summary>
    internal static string login_result = "";
    /// <summary>Kept so that error reports can redact it.</summary>
    internal static string LastLoginResult { get; private set; } = "";

    /// <summary>
    /// The callback receives the login result, immediately if one has already arrived. On a desktop that is "local@ID@NAME", or "error"
    /// when the player declines.
    /// </summary>
    public void OpenLogin(LuaFunction? callback)
    {
        mCallback = callback;
        if (string.IsNullOrEmpty(login_result))
        {
            HostBridge.Call("OpenLogin");
            return;
        }
        JLog.Log(" OpenLogin  login_result!= null");
        string result = login_result;
        login_result = "";
        nativeLoginCallback(result);
    }

    /// <summary>As <see cref="OpenLogin"/>, for the platform's other ways to log in. On a desktop there is only one.</summary>
    public void OpenStoreLogin(int type, LuaFunction? callback)
    {
        JLog.Log("OpenStoreLogin type = {0}", type);
        mCallback = callback;
        HostBridge.Call("OpenStoreLogin", type);
    }

    /// <summary>Called with the host's login result.</summary>
    public void nativeLoginCallback(string? message)
    {
        if (!string.IsNullOrEmpty(message)) LastLoginResult = message;
        if (mCallback != null)
        {
            JLog.Log("Login callback is not null, start callback");
            mCallback.Call(message);
        }
        else if (message is not null)
        {
            JLog.Log("nativeLoginCallback={0}", LengthOf(message));
            login_result = message;
        }
        if (ClientInfo.login_in_loading) PlatformMsgHandler.WebLog("sdk_success", 0);
    }

    /// <summary>The game then gets the message "logout".</summary>
    public void Logout(string username) => HostBridge.Call("Logout", username);
    /// <summary>Not possible on a desktop: the player is told so, and the game gets an error message.</summary>
    public void OpenUserPanel() => HostBridge.Call("OpenUserPanel");

    /// <summary>Not possible on a desktop: the player is told so, and the game gets an error message.</summary>
    public void OpenPay(int chargeId, int amount, int price, int pid, int sid, int rid, string platformUserId,
        string platformUserName, string serverName, string moneyName, float exchange, string roleName,
        string extra, string ext1, string ext2, string ext3) =>
        HostBridge.Call("OpenPay", chargeId, amount, price, pid, sid, rid, platformUserId,
            platformUserName, serverName, moneyName, exchange, roleName, extra, ext1, ext2, ext3);

    /// <summary>Tells the platform who plays. A desktop ignores it.</summary>
    public void setUserInfo(int pid, int sid, int rid, string platformUserId, string platformUserName,
        string serverName, string roleName, int roleLevel, string extraInfo) =>
        HostBridge.Call("setUserInfo", pid, sid, rid, platformUserId, platformUserName, serverName, roleName, roleLevel, extraInfo);

    /// <summary>A desktop ignores it.</summary>
    public void SendStatistic(string type, string msg) => HostBridge.Call("SendStatistic", type, msg);

    /// <summary>A function of the distribution channel. A desktop only knows the key "GetChanelId"; for others the result is "".</summary>
    /// <param name="lua_callback">The name of the Lua function that receives the host's asynchronous result.</param>
    public string? CallPlatformFunc(string key, string data, string lua_callback) =>
        HostBridge.Call<string>("CallPlatformFunc", key, data, lua_callback);

    /// <summary>
    /// Called without arguments when the game pauses. On a desktop that is when a full-screen video begins, and when the window is minimised
    /// if Application.RunInBackground is false.
    /// </summary>
    public void SetPauseCallback(LuaFunction? callback) => PauseCallback = callback;
    /// <summary>Called without arguments when the game goes on after a pause: see <see cref="SetPauseCallback"/>.</summary>
    public void SetRebackCallback(LuaFunction? callback) => RebackCallback = callback;
    internal void CallPauseEvent() => PauseCallback?.Call();
    internal void CallReBackEvent() => RebackCallback?.Call();

    /// <summary>Shows or hides the host's sign that the game is busy.</summary>
    public void ShowLoadCircle(bool show)
    {
        if (show) Ebon3DHelper.showProgress("Loading...");
        else Ebon3DHelper.closeProgress();
    }

    /// <summary>Always true.</summary>
    public bool GetPlatForm() => true;

    /// <summary>Call after login: prompts the player if there is a new client, and returns true if the update is mandatory.</summary>
    public bool CheckClientUpdate() => ClientInfo.IsUpdateAfterLogin && ClientUpdate.CheckClientNeedUpdate();

    /// <summary>
    /// Looks for an update while the game runs. The game pauses, and goes on if there is none. Otherwise the program starts again, unless
    /// the game has a script "reload".
    /// </summary>
    public void ReStartResourceUpdate() => restartUpdate?.Invoke();

    /// <summary>The last IPv4 address of this device's network interfaces.</summary>
    public string GetUserIPAddress() =>
        NetworkInterface.GetAllNetworkInterfaces()
            .Where(card => card.Supports(NetworkInterfaceComponent.IPv4))
            .SelectMany(card => card.GetIPProperties().UnicastAddresses)
            .LastOrDefault(address => address.Address.AddressFamily == AddressFamily.InterNetwork)?.Address.ToString() ?? "";

    /// <summary>Does nothing.</summary>
    public void Free() { }

    /// <summary>Forwards a host message to the scripts. A logout during loading reopens the login instead.</summary>
    internal void DYJBHS(string? message)
    {
        if (string.IsNullOrEmpty(message)) return;
        JLog.Log("DYJBHS message = {0}", LengthOf(message));
        if (message.Contains("logout"))
        {
            login_result = "";
            if (ClientInfo.login_in_loading && hasMainLuaRun?.Invoke() != true)
            {
                JLog.Log("DYJBHS openlogin");
                OpenLogin(callback: null);   // the result waits for the scripts' own call
                return;
            }
        }
        LuaScriptMgr.Instance.CallLuaFunction("PlatformInterface.CallScriptFunc", message);
    }

    internal static string LengthOf(string text) => $"{text.Length} characters";
}
