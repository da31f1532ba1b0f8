using System.Numerics;
using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Platform;

/// <summary>What scripts and the client ask about the device, the installation and the player's language.</summary>
public partial class YDevice : Singleton<YDevice>
{
    /// <summary>As <see cref="getTargetPlatform"/> tells them to scripts.</summary>
    public enum Platform { WINDOWS = 0, ANDROID = 3, IPHONE = 4, IPAD = 5, UNKNOW = 6 }

    /// <summary>Takes the place of the platform's name when it is set.</summary>
    internal static string m_Platform { get => ClientInfo.PlatformName; set => ClientInfo.PlatformName = value; }

    /// <summary>Scripts need it here: the loading view runs before the base class is registered.</summary>
    public static new YDevice GetInstance() => Instance;

    /// <summary>The answer of <see cref="IsIos512M"/>: 0 while nobody has asked, 1 for yes, 3 for no.</summary>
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
    public bool IsFileExist(string fileName) => File.Exists(fileName);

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

    // Reports to the game's makers.
    public void PostUploadLog(string platUserName) => PlatformMsgHandler.GetInstance()?.StartPostUpload(platUserName);
    public void PostProfilerData(string url) => PlatformMsgHandler.GetInstance()?.StartPostUIProfilerFile(url);
    public void PostNetProfilerData() => PlatformMsgHandler.GetInstance()?.StartPostNetProfilerFile();

    // What the device does.
    public void CopyToClipBoard(string text) => Ebon3DHelper.copyToClipBoard(text);
    public string? GetTextFormClipBoard() => Ebon3DHelper.getTextFormClipBoard();
    public void jumpToLink(string url) => Ebon3DHelper.jumpToLink(url);
    public void restartApp() => Ebon3DHelper.restartApp();
    public void Vibrate() => Application.Vibrate();
    /// <summary>Vibration by kinds belongs to the other mobile platform.</summary>
    public void VibrateV(int type) { }

    /// <summary>Shows a movie of the package, or one with a full path, in place of the game. The game goes on after it.</summary>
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

    /// <summary>Whether this is a device of the other mobile platform with little memory. Decided once.</summary>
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
