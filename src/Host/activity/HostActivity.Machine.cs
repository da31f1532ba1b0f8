/*
 * Answers questions about the computer, the installation and memory, and handles crash reports and
 * restarts. Most handlers compute their value when they are called, so memory, free space and
 * battery level are current at each call. Two calls return a small HostObject with answers of its
 * own, which the caller then queries. Crash reporting and restarting keep state in fields, because
 * their effect comes after the call has returned.
 */
using EbonEngine;

namespace Host;

public sealed partial class HostActivity
{
    void AnswerForMachine()
    {
        Answer("getNumberOfCPUCores", () => Environment.ProcessorCount);
        Answer("getCPUMaxFreqKHz", () => SystemInfo.ProcessorFrequency);

        // Memory and storage, in bytes.
        Answer("getNativeHeapAllocateSize", () => Profiler.TotalAllocatedMemory);
        Answer("getNativeHeapSize", () => Profiler.TotalReservedMemory);
        // Never negative: with 100 bytes reserved and 120 counted as allocated, the answer is 0.
        Answer("getNativeHeapFreeSize", () => Math.Max(0, Profiler.TotalReservedMemory - Profiler.TotalAllocatedMemory));
        Answer("getVailMemory", Machine.AvailableMemory);
        Answer("getSdcardRootPath", () => Application.Folders.Writable);
        Answer("getSDCardAvailaleSize", () => Machine.FreeSpace(Application.Folders.Writable));
        Answer("checkSDCardUsable", () => Machine.CanWrite(Application.Folders.Writable));

        Answer("getDeviceModel", () => SystemInfo.DeviceModel);
        Answer("getManufacturer", () => Machine.Maker);
        Answer("getAndroidVersion", () => Environment.OSVersion.VersionString);
        Answer("getSdkVersion", () => settings.PackageVersion);   // the program's version, despite the name
        Answer("getPkgName", () => settings.PackageName);
        Answer("getPackageVersion", () => settings.PackageVersion);
        Answer("getOsType", () => Machine.Id(settings.PackageName));   // the device's identifier, despite the name
        Answer("GetSignalId", () => Machine.Id(settings.PackageName));
        Answer("getMacAddress", Machine.NetworkAddress);

        Answer("GetBatteryLevel", () => Machine.BatteryLevel);
        // Both arguments are ignored. The returned object gives the level against a scale of 100,
        // and for another name the caller's own default, so a query for "status" with default -1
        // returns -1.
        Answer("registerReceiver", (object? _, HostObject _) =>
            new HostObject("battery").Answer("getIntExtra", (string name, int missing) => name switch
            {
                "level" => Machine.BatteryLevel,
                "scale" => 100,
                _ => missing,
            }));

        Answer("openCrashReport", OpenCrashReport);
        Answer("restartApp", Restart);
        Answer("RebootApplication", Restart);
        Answer("getCodeCacheDir", () => new HostObject("folder").Answer("getAbsolutePath", () => Application.Folders.Cache));
        Answer("getClassLoader", () => new HostObject("class loader"));
    }

    /// <summary>The new process starts after this one has closed its files: see <see cref="Dispose"/>.</summary>
    void Restart()
    {
        // Assigned before quitting, because the shutdown that Quit starts leads to the disposal
        // that performs the restart.
        startAgain = desktop.PrepareRestart();
        Application.Quit();
    }

    /// <summary>
    /// Set by the first request and never cleared. A second handler would write the report again
    /// for the same crash.
    /// </summary>
    bool reportsCrashes;

    void OpenCrashReport()
    {
        if (reportsCrashes) return;
        reportsCrashes = true;
        string folder = Path.Combine(Application.Folders.Writable, "dump");
        // The folder path is captured now, so the handler needs nothing from the engine while the
        // process is failing. The directory is created only on a crash. File names are exact to
        // the second, so a later report within the same second replaces the earlier one.
        AppDomain.CurrentDomain.UnhandledException += (_, crash) =>
        {
            Directory.CreateDirectory(folder);
            File.WriteAllText(Path.Combine(folder, $"dump{DateTime.Now:MM_dd_yyyy_HH_mm_ss}.crash"), crash.ExceptionObject.ToString());
        };
    }
}
