using EbonEngine;

namespace Host;

// A desktop has no distribution platform: no accounts, no shop, no statistics. A local login stands in for the first.
public sealed partial class HostActivity
{
    void AnswerForPlatform()
    {
        Answer("OpenLogin", Login);
        Answer("OpenStoreLogin", (int _) => Login());
        Answer("Logout", (string _) => Send("CallScriptFunc", "logout"));
        Answer("OpenUserPanel", () => Refuse("OpenUserPanel", "There is no account to show: this login exists on this computer only."));
        Answer("OpenPay", (int chargeId, int amount, int price, int pid, int sid, int rid,
            string platformUserId, string platformUserName, string serverName, string moneyName, float exchange,
            string roleName, string extra, string ext1, string ext2, string ext3) =>
            Refuse("OpenPay", "Payments are not possible on this computer. Nothing was charged."));

        // Nobody here collects these.
        Answer("setUserInfo", (int pid, int sid, int rid, string platformUserId, string platformUserName,
            string serverName, string roleName, int roleLevel, string extraInfo) => { });
        Answer("SendStatistic", (string type, string msg) => { });

        // No splash covers the window, the desktop dims its own screen, and other keys belong to phone platforms.
        Answer("CallPlatformFunc", (string key, string data, string callback) => key == "GetChanelId" ? settings.ChannelId : "");

        Answer("DoGetRequest", (string address) => { _ = Fetch(address); });
    }

    /// <summary>The result is "local", an identifier and a name, joined by "@"; or "error" when the player declines.</summary>
    void Login()
    {
        string name = Environment.UserName;
        string result = settings.LoginResult ?? (desktop.Ask("Local login", $"Play as \"{name}\", on this computer only?", "Play", "Cancel") == 0
            ? $"local@{Machine.Id(settings.PackageName)}@{name}" : "error");
        Send("LoginResult", result);
    }

    /// <summary>The player reads why, and the scripts hear "error", the operation and the reason, joined by "@".</summary>
    void Refuse(string operation, string reason)
    {
        desktop.Ask(settings.Title, reason, "OK");
        Send("CallScriptFunc", $"error@{operation}@{reason}");
    }

    const int LongestAnswer = 16 << 20;

    /// <summary>Whatever goes wrong, the client hears "error".</summary>
    async Task Fetch(string address)
    {
        string answer;
        try
        {
            using var request = HttpReply.Request(address);
            using var reply = await HttpReply.OpenAsync(request, timeout: 30_000);
            var body = new MemoryStream();
            await reply.CopyBodyAsync(body, LongestAnswer);
            body.Position = 0;
            using var text = new StreamReader(body);
            answer = text.ReadToEnd();
        }
        catch (Exception e) when (e is IOException or InvalidDataException or InvalidOperationException or UriFormatException or NotSupportedException)
        {
            answer = "error";
        }
        Send("HttpGetResponse", answer);
    }
}
