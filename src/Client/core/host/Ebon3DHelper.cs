using System.Numerics;

namespace Client.Core;

/// <summary>
/// Device and installation queries. Each is one call to the host, or a constant where this platform has no equivalent. Scripts
/// use them through <see cref="YDevice"/>.
/// </summary>
public static class Ebon3DHelper
{
    const float PerKiB = 1 / 1024f;

    public static int getNumberOfCPUCores() => HostBridge.Call<int>("getNumberOfCPUCores");
    public static int getCPUMaxFreqKHz() => HostBridge.Call<int>("getCPUMaxFreqKHz");

    // Memory, in MiB.
    public static float getNativeHeapAllocateSize() => MiB("getNativeHeapAllocateSize");
    public static float getNativeHeapFreeSize() => MiB("getNativeHeapFreeSize");
    public static float getNativeHeapSize() => MiB("getNativeHeapSize");
    public static float getNativeVirtualSize() => 0;
    /// <summary>The device's available memory.</summary>
    public static float memory_vail => MiB("getVailMemory");

    public static string? getSdcardRootPath() => HostBridge.Call<string>("getSdcardRootPath");
    /// <summary>Bytes.</summary>
    public static long getSDCardAvailaleSize() => HostBridge.Call<long>("getSDCardAvailaleSize");
    public static bool checkSDCardUsable() => HostBridge.Call<bool>("checkSDCardUsable");

    // Packaged files, by paths without a leading slash. A missing file gives null.
    public static byte[]? readBytesFromAssets(string path) => HostBridge.Call<byte[]>("readBytesFromAssets", path);
    /// <summary>Reads from the application's expansion file: the whole file, despite the name.</summary>
    public static byte[]? readObbBytesFromAssets4K(string path) => HostBridge.Call<byte[]>("readObbBytesFromAssets4K", path);
    public static string[]? GetPakFiles(string directoryName) => HostBridge.Call<string[]>("getPakFiles", directoryName);
    public static bool IsFileExist(string fileName) => HostBridge.Call<bool>("IsFileExist", fileName);
    public static bool ExportResourceFile(string filename, bool overwrite) =>
        HostBridge.Call<bool>("exportResourceFile", filename, overwrite);
    public static bool ExportResourceDirectory(string directoryName, bool overwrite) =>
        HostBridge.Call<bool>("exportResourceDirectory", directoryName, overwrite);
    public static bool ExportResourceFile2OtherPath(string sourceFileName, string desFileName, bool overwrite) =>
        HostBridge.Call<bool>("exportResourceFile2OtherPath", sourceFileName, desFileName, overwrite);

    public static void jumpToLink(string url) => HostBridge.Call("openLink", url);
    public static void OpenBowser(string url) => HostBridge.Call("OpenBowser", url);
    /// <summary>Registers an image file with the device's photo library.</summary>
    public static void UpdateLibrary(string fileName) => HostBridge.Call("updatePhoto", fileName);

    public static float getScreenWidth() => HostBridge.Call<float>("getScreenWidth");
    public static float getScreenHeight() => HostBridge.Call<float>("getScreenHeight");
    public static Vector2 getScreenSize() => new(getScreenWidth(), getScreenHeight());
    public static float getScreenMetricsWidth() => HostBridge.Call<float>("getScreenMetricsWidth");
    public static float getScreenMetricsHeight() => HostBridge.Call<float>("getScreenMetricsHeight");
    public static Vector2 getScreenPhysicsSize() => new(getScreenMetricsWidth(), getScreenMetricsHeight());
    /// <summary>The diagonal.</summary>
    public static float getScreenInches() => HostBridge.Call<float>("getScreenInches");
    public static int getDPI() => HostBridge.Call<int>("getDPI");

    public static string? getMacAddress() => HostBridge.Call<string>("getMacAddress");
    public static string? getSdkVersion() => HostBridge.Call<string>("getSdkVersion");
    public static string? getAndroidVersion() => HostBridge.Call<string>("getAndroidVersion");
    public static string getDeviceSystemInfo() => "android";
    public static string? getDeviceModel() => HostBridge.Call<string>("getDeviceModel");
    /// <summary>The host answers "getOsType" with the device's identifier.</summary>
    public static string? getDeviceId() => HostBridge.Call<string>("getOsType");
    /// <summary>A device identifier that survives reinstallation.</summary>
    public static string? getStaticDeviceid() => HostBridge.Call<string>("GetSignalId");
    public static string? getPackageName() => HostBridge.Call<string>("getPkgName");
    public static string? getPackageVersion() => HostBridge.Call<string>("getPackageVersion");
    public static string? getManufacturer() => HostBridge.Call<string>("getManufacturer");
    public static int getBatteryLevel() => HostBridge.Call<int>("GetBatteryLevel");

    public static void copyToClipBoard(string text) => HostBridge.Call("copyToClipBoard", text);
    public static string? getTextFormClipBoard() => HostBridge.Call<string>("getTextFormClipBoard");

    public static void showProgress(string msg) => HostBridge.Call("showProgress", msg);
    public static void closeProgress() => HostBridge.Call("closeProgress");
    public static void popUpdateAlertView(string title, string message, string okString, string cancelString, string url) =>
        HostBridge.Call("popUpdateAlertView", title, message, okString, cancelString, url);

    public static void openCrashReport() => HostBridge.Call("openCrashReport");
    public static void restartApp() => HostBridge.Call("restartApp");

    public static bool isWifiConnected() => true;
    public static bool is2GConnected() => false;
    public static bool is3GConnected() => false;
    public static bool is4GConnected() => false;

    static float MiB(string method) => HostBridge.Call<long>(method) * PerKiB * PerKiB;
}
