using EbonEngine;
using Scripting;

namespace Client.Core;

/// <summary>
/// Dims the screen and lowers the frame rate after a long time without touches and keys, and restores both at the next one. Scripts
/// get a callback for each change. <see cref="StartSleepManager"/> comes before everything else, since it sets the frame rates.
/// </summary>
public class CSSleepManager
{
    /// <summary>Seconds between checks for input.</summary>
    const float checkDeltaTime = 0.05f;

    static CSSleepManager? instance;

    /// <summary>It has been started.</summary>
    public bool canCheck;
    /// <summary>False while the screen is dimmed.</summary>
    public bool IsWakeUp = true;

    LuaFunction? onWakeUp, onSleep;
    int idelCount, maxIdelCount = 6000;
    int sleepLight, normalFrameRate, pecificFrameRate;
    float curCheckTime;
    /// <summary>A key has gone down since the last check. It may be up again.</summary>
    bool isPressed;
    /// <summary>The frame in which the screen was dimmed. A script may have done it for the key of that frame, so a tap of that does not count.</summary>
    int dimmedAt;

    public static CSSleepManager GetInstance() => instance ??= new CSSleepManager();

    /// <param name="sleepLight">The brightness for the host; a desktop leaves its screen as it is.</param>
    /// <param name="normalFrameRate">Frames per second after waking up.</param>
    /// <param name="pecificFrameRate">Frames per second while the screen is dimmed.</param>
    /// <param name="maxIdelCount">The number of checks without input after which the screen dims. There are 15 to 20 in a second.</param>
    public void StartSleepManager(int sleepLight, int normalFrameRate, int pecificFrameRate, int maxIdelCount)
    {
        JLog.Log("[key-path] StartSleepManager");
        this.sleepLight = sleepLight;
        this.normalFrameRate = normalFrameRate;
        this.pecificFrameRate = pecificFrameRate;
        this.maxIdelCount = maxIdelCount;
        canCheck = true;
    }

    /// <summary>Both functions are called without arguments.</summary>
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

    /// <summary>Called by the client, once per frame.</summary>
    public void OnTick()
    {
        if (!canCheck) return;
        isPressed |= Input.AnyKeyDown && Time.Frame != dimmedAt;
        if ((curCheckTime += Time.UnscaledDelta) < checkDeltaTime) return;
        curCheckTime = 0;
        if (Input.TouchCount > 0 || Input.AnyKey || isPressed)
        {
            isPressed = false;
            idelCount = 0;
            if (IsWakeUp) return;
            ResetLight();
            IsWakeUp = true;
        }
        else if (IsWakeUp && ++idelCount > maxIdelCount) SetLight(sleepLight);
    }

    /// <summary>Dims the screen now.</summary>
    /// <param name="rate">The brightness, as the first argument of <see cref="StartSleepManager"/>.</param>
    public void SetLight(int rate)
    {
        JLog.Log("[key-path] SleepManager sleep, set light to {0} and set targetFrameRate to {1}", rate, pecificFrameRate);
        Application.TargetFrameRate = pecificFrameRate;
        IsWakeUp = false;
        isPressed = false;
        dimmedAt = Time.Frame;
        idelCount = 0;
        onSleep?.Call();
        HostBridge.Call("CallPlatformFunc", "SetLight", rate.ToString(), "");
    }

    /// <summary>
    /// Returns to full brightness and the normal frame rate, and calls the wake function. If the screen was dimmed, the next touch calls it
    /// again, and only then can the screen dim anew.
    /// </summary>
    public void ResetLight()
    {
        JLog.Log("[key-path] SleepManager wakeup, reset light and set targetFrameRate to {0}", normalFrameRate);
        Application.TargetFrameRate = normalFrameRate;
        idelCount = 0;
        onWakeUp?.Call();
        HostBridge.Call("CallPlatformFunc", "ResetLight", "", "");
    }
}
