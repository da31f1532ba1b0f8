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

    // Redeclared for scripts: the loading view runs before the base class is registered.
    public static new YDevice GetInstance() => Instance;

    /// <summary>The cached result of <see cref="IsIos512M"/>: 0 for unknown, 1 for yes, 3 for no.</summary>
    int touchFunCnt;

    // The platform. Paths and protocols carry its name, so it is the same on a desktop.
    /// <summary>Always ANDROID.</summary>
    public Platform getTargetPlatform() => Platform.ANDROID;
    /// <summary>The name of the platform's folders, "android" on a desktop too.</summary>
    public string GetPlatForm() => ClientInfo.GetOsType();
    /// <summary>Always "android".</summary>
    public string getDeviceSystemInfo() => Ebon3DHelper.getDeviceSystemInfo();
    /// <summary>The program's version, which the package's "host.json" can set.</summary>
    public string? getSdkVersion() => Ebon3DHelper.getSdkVersion();
    /// <summary>Always true.</summary>
    public bool isWifiConnected() => Ebon3DHelper.isWifiConnected();
    /// <summary>Always false.</summary>
    public bool is2GConnected() => Ebon3DHelper.is2GConnected();
    /// <summary>Always false.</summary>
    public bool is3GConnected() => Ebon3DHelper.is3GConnected();
    /// <summary>Always false.</summary>
    public bool is4GConnected() => Ebon3DHelper.is4GConnected();

    // The device.
    /// <summary>Identifies this game on this computer; the same after a new installation.</summary>
    public string? getDeviceId() => Ebon3DHelper.getDeviceId();
    /// <summary>As <see cref="getDeviceId"/>.</summary>
    public string? getStaticDeviceid() => Ebon3DHelper.getStaticDeviceid();
    public string getDeviceModel() => SystemInfo.DeviceModel;
    public string? GetManufacturer() => Ebon3DHelper.getManufacturer();
    public string? getMacAddress() => Ebon3DHelper.getMacAddress();
    /// <summary>Percent; 100 without a battery.</summary>
    public int GetBatteryLevel() => Ebon3DHelper.getBatteryLevel();
    /// <summary>The window's size in pixels.</summary>
    public Vector2 getScreenSize() => Ebon3DHelper.getScreenSize();
    /// <summary>As <see cref="getScreenSize"/>.</summary>
    public Vector2 getScreenPhysicsSize() => Ebon3DHelper.getScreenPhysicsSize();
    /// <summary>The window's diagonal.</summary>
    public double getScreenInches() => Ebon3DHelper.getScreenInches();
    public int getDPI() => Ebon3DHelper.getDPI();

    // Memory, in MiB.
    /// <summary>The game's memory that is in use, in MiB.</summary>
    public float getNativeHeapAllocateSize() => Ebon3DHelper.getNativeHeapAllocateSize();
    /// <summary>All memory that the game has reserved, in MiB.</summary>
    public float getNativeHeapSize() => Ebon3DHelper.getNativeHeapSize();
    /// <summary>What is reserved and not in use, in MiB.</summary>
    public float getNativeHeapFreeSize() => Ebon3DHelper.getNativeHeapFreeSize();
    internal float getNativeVirtualSize() => Ebon3DHelper.getNativeVirtualSize();
    /// <summary>As <see cref="getNativeHeapAllocateSize"/>, without the fraction.</summary>
    public int GetUsedMemory() => (int)Ebon3DHelper.getNativeHeapAllocateSize();

    // The installation.
    public string? GetPackageName() => Ebon3DHelper.getPackageName();
    internal string? getChannelId() => PlatformSDK.Instance.CallPlatformFunc("GetChanelId", "", "");
    /// <summary>The version of the installed resources, as in "package.txt" and raised by updates.</summary>
    public int GetLocalResVersion() => ClientInfo.localResVersion;
    /// <summary>How much of the game is installed; 40 is all.</summary>
    public int GetResLevel() => ClientInfo.ResLevel;
    /// <summary>The folder for temporary files, with a "/" at its end.</summary>
    public string getCachePath() => Application.Folders.Cache + "/";
    /// <summary>The full path of a file in the writable folder.</summary>
    public string getWriteablePath(string url) => Locations.Writable(url);
    /// <param name="fileName">Relative to the writable folder, or a full path. Packaged files are not found.</param>
    public bool IsFileExist(string fileName) => File.Exists(Locations.Full(fileName));

    /// <summary>Makes the folder that will hold a file, and every missing one above it.</summary>
    /// <param name="file">Relative to the writable folder, such as "shots/1.png".</param>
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
    /// <summary>Uploads the previous run's log, once per run and only if the configuration server has asked for logs.</summary>
    public void PostUploadLog(string platUserName) => PlatformMsgHandler.GetInstance()?.StartPostUpload(platUserName);
    /// <summary>Uploads "ProfilerReporter.json", the report of WindowMarker.</summary>
    public void PostProfilerData(string url) => PlatformMsgHandler.GetInstance()?.StartPostUIProfilerFile(url);
    /// <summary>Uploads "RealTimeReporter.json", the report of RealMarker, to the "net_profiler_url" of "platform/platform.lua".</summary>
    public void PostNetProfilerData() => PlatformMsgHandler.GetInstance()?.StartPostNetProfilerFile();

    // Device actions.
    public void CopyToClipBoard(string text) => Ebon3DHelper.copyToClipBoard(text);
    public string? GetTextFormClipBoard() => Ebon3DHelper.getTextFormClipBoard();
    /// <summary>Opens a web page in the browser.</summary>
    public void jumpToLink(string url) => Ebon3DHelper.jumpToLink(url);
    /// <summary>Ends the program and starts it again.</summary>
    public void restartApp() => Ebon3DHelper.restartApp();
    public void Vibrate() => Application.Vibrate();
    /// <summary>Does nothing: this platform has no vibration types.</summary>
    public void VibrateV(int type) { }

    /// <summary>
    /// Plays a video full screen, in place of one that still plays. Returns at once; the game pauses in the next frame, and the function of
    /// <see cref="PlatformSDK.SetRebackCallback"/> is called at the video's end.
    /// </summary>
    /// <param name="path">Relative to the package, or a full path. Any format that FFmpeg reads, such as MP4.</param>
    /// <param name="controlMode">0 or 1: a touch pauses and resumes, and Escape ends it. 2: any touch or key ends it. 3: it plays to the
    /// end.</param>
    /// <param name="scalingMode">0 keeps the video's size, 1 fits it into the window, 2 fills the window and cuts off the rest, 3 stretches
    /// it.</param>
    public void PlayMovie(string path, Color bgColor, int controlMode, int scalingMode) =>
        _ = new FullScreenVideo(Path.Combine(Application.Folders.Package, path), bgColor, (VideoControls)controlMode, (VideoFit)scalingMode);

    /// <summary>As <see cref="jumpToLink"/>.</summary>
    public void OpenBowser(string url)
    {
        JLog.Log("OpenBowser begin");
        Ebon3DHelper.OpenBowser(url);
    }

    /// <summary>Copies an image to the player's pictures.</summary>
    /// <param name="fileName">A full path.</param>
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
