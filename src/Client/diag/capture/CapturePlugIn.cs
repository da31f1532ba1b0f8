using Client.Core;

namespace Client.Diag;

/// <summary>The screen capture plug-in of a performance analysis service, which the host loads from a file.</summary>
sealed class CapturePlugIn
{
    const int FramesBetweenShots = 25, Quality = 70;

    IHostObject? jcSsManager;
    int lastframe = -50;

    public bool Load(string dexPath, string className)
    {
        if (HostBridge.Activity is not { } activity) return false;
        object? codeCache = (activity.Call("getCodeCacheDir") as IHostObject)?.Call("getAbsolutePath");
        var loader = activity.Create("dalvik.system.DexClassLoader", dexPath, codeCache, null, activity.Call("getClassLoader"));
        if (loader.Call("loadClass", className) is not IHostObject found) return false;
        found.Call("ScreenCaptureInit", 135);
        jcSsManager = found;
        return true;
    }

    /// <summary>Never throws.</summary>
    public bool Shot(string path, int frame)
    {
        if (jcSsManager is null)
        {
            JLog.Log("[GamePerformTestModule] screen shot error: this.dexLoaded = false");
            return false;
        }
        try
        {
            if (jcSsManager.Call("isReady") is not true || frame - lastframe <= FramesBetweenShots) return false;
            lastframe = frame;
            return jcSsManager.Call("ScreenCapture", path, Quality) is true;
        }
        catch (Exception)
        {
            return false;
        }
    }
}
