using EbonEngine;
using Scripting;

namespace Client.Core;

/// <summary>
/// Dims the screen and lowers the frame rate after a long time without touches and keys, and restores both at the next one. Scripts
/// get a callback for each change.
/// </summary>
public class CSSleepManager
{
    /// <summary>Seconds between checks for input.</summary>
    const float checkDeltaTime = 0.05f;

    static CSSleepManager? instance;

    public bool canCheck;
    public bool IsWakeUp = true;

    LuaFunction? onWakeUp, onSleep;
    int idelCount, maxIdelCount = 6000;
    int sleepLight, normalFrameRate, pecificFrameRate;
    float curCheckTime;

    public static CSSleepManager GetInstance() => instance ??= new CSSleepManager();

    /// <param name="maxIdelCount">The number of checks without input after which the screen dims.</param>
    public void StartSleepManager(int sleepLight, int normalFrameRate, int pecificFrameRate, int maxIdelCount)
    {
        JLog.Log("[key-path] StartSleepManager");
        this.sleepLight = sleepLight;
        this.normalFrameRate = normalFrameRate;
        this.pecificFrameRate = pecificFrameRate;
        this.maxIdelCount = maxIdelCount;
        canCheck = true;
    }

    public void RegisterLuaFun(LuaFunction? wakeup, LuaFunction? sleep)
    {
        onWakeUp?.Dispose();
        onSleep?.Dispose();
        onWakeUp = wakeup;
        onSleep = sleep;
    }

    /// <summary>Brightness and frame rate stay as they are.</summary>
    public void StopSleepManager()
    {
        canCheck = false;
        IsWakeUp = true;
        idelCount = 0;
    }

    /// <summary>Once per frame.</summary>
    public void OnTick()
    {
        if (!canCheck || (curCheckTime += Time.UnscaledDelta) < checkDeltaTime) return;
        curCheckTime = 0;
        if (Input.TouchCount > 0 || Input.AnyKey)
        {
            idelCount = 0;
            if (IsWakeUp) return;
            ResetLight();
            IsWakeUp = true;
        }
        else if (IsWakeUp && ++idelCount > maxIdelCount) SetLight(sleepLight);
    }

    public void SetLight(int rate)
    {
        JLog.Log("[key-path] SleepManager sleep, set light to {0} and set targetFrameRate to {1}", rate, pecificFrameRate);
        Application.TargetFrameRate = pecificFrameRate;
        IsWakeUp = false;
        idelCount = 0;
        onSleep?.Call();
        HostBridge.Call("CallPlatformFunc", "SetLight", rate.ToString(), "");
    }

    public void ResetLight()
    {
        JLog.Log("[key-path] SleepManager wakeup, reset light and set targetFrameRate to {0}", normalFrameRate);
        Application.TargetFrameRate = normalFrameRate;
        idelCount = 0;
        onWakeUp?.Call();
        HostBridge.Call("CallPlatformFunc", "ResetLight", "", "");
    }
}
