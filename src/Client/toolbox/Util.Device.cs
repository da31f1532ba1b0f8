using Client.Core;
using Client.GameUI;
using Client.Platform;
using EbonEngine;

namespace Client.Toolbox;

public partial class Util
{
    /// <summary>Pixels.</summary>
    public static void GetScreenSize(out float w, out float h) => (w, h) = (Screen.Width, Screen.Height);
    public static void SetScreenResolution(int width, int height)
    {
        Screen.SetResolution(width, height);
        UIScrollViewSystem.ScreenSizeDirty = true;
    }

    /// <summary>The diagonal in inches.</summary>
    public static float GetDeviceScreenSize() => HardWareQuality.ScreenDiagonal;

    /// <summary>What the device has left, in megabytes.</summary>
    public static float GetMemoryVail() => Ebon3DHelper.memory_vail;
    public static long GetSDCardAvailaleSize() => Ebon3DHelper.getSDCardAvailaleSize();
    internal static string GetLocalIp() => PlatformSDK.Instance.GetUserIPAddress();

    /// <summary>The charge in percent, from the system's last notice of it.</summary>
    public static float GetBatteryLevel()
    {
        try
        {
            var notices = HostBridge.Activity!.Create("android.content.IntentFilter", "android.intent.action.BATTERY_CHANGED");
            var last = HostBridge.Call<IHostObject>("registerReceiver", null, notices)!;
            int level = (int)last.Call("getIntExtra", "level", -1)!, scale = (int)last.Call("getIntExtra", "scale", -1)!;
            return level == -1 || scale == -1 ? 50 : (float)level / scale * 100;
        }
        catch (Exception)
        {
            return 100;
        }
    }
}
