using EbonEngine;

namespace Host;

// A desktop has no distribution platform, so no accounts, shop or statistics. A local login replaces the account login.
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

        // Statistics are ignored.
        Answer("setUserInfo", (int pid, int sid, int rid, string platformUserId, string platformUserName,
            string serverName, string roleName, int roleLevel, string extraInfo) => { });
        Answer("SendStatistic", (string type, string msg) => { });

        // The other keys (splash screen, brightness and so on) apply only to phones.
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

    /// <summary>Shows the reason to the player, and sends "error@operation@reason" to the scripts.</summary>
    void Refuse(string operation, string reason)
    {
        desktop.Ask(settings.Title, reason, "OK");
        Send("CallScriptFunc", $"error@{operation}@{reason}");
    }

    const int MaxResponseLength = 16 << 20;

    /// <summary>Sends the response body to the client, or "error" on failure.</summary>
    async Task Fetch(string address)
    {
        string answer;
        try
        {
            using var request = HttpReply.Request(address);
            using var reply = await HttpReply.OpenAsync(request, timeout: 30_000);
            var body = new MemoryStream();
            await reply.CopyBodyAsync(body, MaxResponseLength);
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
