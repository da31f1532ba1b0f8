using System.Numerics;
using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Platform;

/// <summary>Device, installation and language queries for scripts and the client.</summary>
public partial class YDevice : Singleton<YDevice>
{
    /// <summary>The values of <see cref="getTargetPlatform"/>.</summary>
    public enum Platform { WINDOWS = 0, ANDROID = 3, IPHONE = 4, IPAD = 5, UNKNOW = 6 }

    /// <summary>Overrides the platform name unless empty.</summary>
    internal static string m_Platform { get => ClientInfo.PlatformName; set => ClientInfo.PlatformName = value; }

    /// <summary>Redeclared for scripts: the loading view runs before the base class is registered.</summary>
    public static new YDevice GetInstance() => Instance;

    /// <summary>The cached result of <see cref="IsIos512M"/>: 0 for unknown, 1 for yes, 3 for no.</summary>
    int touchFunCnt;

    // The platform. Paths and protocols carry its name, so it is the same on a desktop.
    public Platform getTargetPlatform() => Platform.ANDROID;
    public string GetPlatForm() => ClientInfo.GetOsType();
    public string getDeviceSystemInfo() => Ebon3DHelper.getDeviceSystemInfo();
    public string? getSdkVersion() => Ebon3DHelper.getSdkVersion();
    public bool isWifiConnected() => Ebon3DHelper.isWifiConnected();
    public bool is2GConnected() => Ebon3DHelper.is2GConnected();
    public bool is3GConnected() => Ebon3DHelper.is3GConnected();
    public bool is4GConnected() => Ebon3DHelper.is4GConnected();

    // The device.
    public string? getDeviceId() => Ebon3DHelper.getDeviceId();
    public string? getStaticDeviceid() => Ebon3DHelper.getStaticDeviceid();
    public string getDeviceModel() => SystemInfo.DeviceModel;
    public string? GetManufacturer() => Ebon3DHelper.getManufacturer();
    public string? getMacAddress() => Ebon3DHelper.getMacAddress();
    public int GetBatteryLevel() => Ebon3DHelper.getBatteryLevel();
    public Vector2 getScreenSize() => Ebon3DHelper.getScreenSize();
    public Vector2 getScreenPhysicsSize() => Ebon3DHelper.getScreenPhysicsSize();
    public double getScreenInches() => Ebon3DHelper.getScreenInches();
    public int getDPI() => Ebon3DHelper.getDPI();

    // Memory, in MiB.
    public float getNativeHeapAllocateSize() => Ebon3DHelper.getNativeHeapAllocateSize();
    public float getNativeHeapSize() => Ebon3DHelper.getNativeHeapSize();
    public float getNativeHeapFreeSize() => Ebon3DHelper.getNativeHeapFreeSize();
    internal float getNativeVirtualSize() => Ebon3DHelper.getNativeVirtualSize();
    public int GetUsedMemory() => (int)Ebon3DHelper.getNativeHeapAllocateSize();

    // The installation.
    public string? GetPackageName() => Ebon3DHelper.getPackageName();
    internal string? getChannelId() => PlatformSDK.Instance.CallPlatformFunc("GetChanelId", "", "");
    public int GetLocalResVersion() => ClientInfo.localResVersion;
    public int GetResLevel() => ClientInfo.ResLevel;
    public string getCachePath() => Application.Folders.Cache + "/";
    public string getWriteablePath(string url) => Locations.Writable(url);
    public bool IsFileExist(string fileName) => File.Exists(Locations.Full(fileName));

    /// <summary>Makes the folder that will hold a file of the writable folder, and every missing one above it.</summary>
    public bool CreateDictionary(string file)
    {
        string path = Locations.Writable(file);
        try
        {
            FileHelperEx.MakeFolderOf(path);
            return true;
        }
        catch (Exception e)
        {
            JLog.LogError("CreateDirectory error   file[{0}]    error[{1}]", path, e.Message);
            return false;
        }
    }

    // Report uploads.
    public void PostUploadLog(string platUserName) => PlatformMsgHandler.GetInstance()?.StartPostUpload(platUserName);
    public void PostProfilerData(string url) => PlatformMsgHandler.GetInstance()?.StartPostUIProfilerFile(url);
    public void PostNetProfilerData() => PlatformMsgHandler.GetInstance()?.StartPostNetProfilerFile();

    // Device actions.
    public void CopyToClipBoard(string text) => Ebon3DHelper.copyToClipBoard(text);
    public string? GetTextFormClipBoard() => Ebon3DHelper.getTextFormClipBoard();
    public void jumpToLink(string url) => Ebon3DHelper.jumpToLink(url);
    public void restartApp() => Ebon3DHelper.restartApp();
    public void Vibrate() => Application.Vibrate();
    /// <summary>Does nothing: this platform has no vibration types.</summary>
    public void VibrateV(int type) { }

    /// <summary>Plays a video full screen; the game continues afterwards. The path is absolute or relative to the package.</summary>
    public void PlayMovie(string path, Color bgColor, int controlMode, int scalingMode) =>
        _ = new FullScreenVideo(Path.Combine(Application.Folders.Package, path), bgColor, (VideoControls)controlMode, (VideoFit)scalingMode);

    public void OpenBowser(string url)
    {
        JLog.Log("OpenBowser begin");
        Ebon3DHelper.OpenBowser(url);
    }

    public void UpdateLibrary(string fileName)
    {
        JLog.Log("UpdatePhoto begin " + fileName);
        Ebon3DHelper.UpdateLibrary(fileName);
    }

    /// <summary>Whether this is an iOS device with at most 512 MB of memory. The result is cached.</summary>
    public bool IsIos512M()
    {
        if (touchFunCnt == 0)
        {
            touchFunCnt = GetPlatForm() == "ios" && HardWareQuality.systemMemorySize <= 512 ? 1 : 3;
            if (touchFunCnt == 1)
                JLog.Log("Device is iOS 512M ,platform = {0}, systemMemorySize = {1}", GetPlatForm(), HardWareQuality.systemMemorySize);
        }
        return touchFunCnt == 1;
    }
}
