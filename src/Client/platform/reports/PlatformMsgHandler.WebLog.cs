using Client.Core;
using Client.Net;

namespace Client.Platform;

// The steps of the start and the update, as the game's makers count them
public sealed partial class PlatformMsgHandler
{
    /// <summary>Tells the statistics address and the platform of a step. Nobody waits for an answer.</summary>
    /// <param name="errcode">0 when all is well.</param>
    public static void WebLog(string ac, int errcode)
    {
        if (!string.IsNullOrEmpty(ClientInfo.StaticUrl))
        {
            var request = new HttpManager();
            request.SetUrl(ClientInfo.StaticUrl);
            request.SetConnectTimeOut(10);
            request.SetRetryCount(3);
            request.SetParams("ditch_name", ClientInfo.DitchName);
            request.SetParams("client_uid", YDevice.Instance.getDeviceId());
            request.SetParams("static_deviceid", YDevice.Instance.getStaticDeviceid());
            request.SetParams("client_type", YDevice.Instance.getDeviceModel());
            request.SetParams("package_name", YDevice.Instance.GetPackageName());
            request.SetParams("version", Ebon3DHelper.getPackageVersion());
            request.SetParams("ac", ac);
            request.SetParams("errcode", errcode.ToString());
            request.AsyncHttpRequest();
        }
        PlatformSDK.Instance.CallPlatformFunc("SendGameStatic", ac, "");
    }

    /// <summary>The kind of network that the player is on.</summary>
    public static string GetNetType()
    {
        var device = YDevice.Instance;
        if (device.is2GConnected()) return "2g";
        if (device.is3GConnected()) return "3g";
        if (device.is4GConnected()) return "4g";
        return device.isWifiConnected() ? "wifi" : "default";
    }
}
