using Client.Core;
using Client.GameUI;
using Client.Platform;
using EbonEngine;

namespace Client.Toolbox;

public partial class Util
{
    /// <summary>Pixels.</summary>
    public static void GetScreenSize(out float w, out float h) => (w, h) = (Screen.Width, Screen.Height);
    /// <summary>Resizes the window.</summary>
    public static void SetScreenResolution(int width, int height)
    {
        Screen.SetResolution(width, height);
        UIScrollViewSystem.ScreenSizeDirty = true;
    }

    /// <summary>The window's diagonal in inches; an estimate if Screen.Dpi is 0.</summary>
    public static float GetDeviceScreenSize() => HardWareQuality.ScreenDiagonal;

    /// <summary>The device's available memory, in megabytes.</summary>
    public static float GetMemoryVail() => Ebon3DHelper.memory_vail;
    /// <summary>Free space for the writable folder, in bytes.</summary>
    public static long GetSDCardAvailaleSize() => Ebon3DHelper.getSDCardAvailaleSize();
    internal static string GetLocalIp() => PlatformSDK.Instance.GetUserIPAddress();

    /// <summary>The battery charge in percent; 100 without a battery, and 50 if the host does not know it.</summary>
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
            return 100;   // there is no host, or its call has failed
        }
    }
}
