using Client.Core;
using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

// A script may veto presses, for example during a tutorial. The filter times out, so that a forgotten one cannot lock the UI.
partial class UICamera
{
    const float FilterSeconds = 3;

    static LuaFunction? _filter;
    /// <summary>When the filter was set.</summary>
    static float unlockTime;
    static bool filterWarned;

    /// <summary>Called with the object under each pointer; returning false blocks the press. It is removed after three seconds.</summary>
    public static LuaFunction? filter
    {
        set
        {
            if (!ReferenceEquals(_filter, value)) _filter?.Dispose();
            _filter = value;
            unlockTime = RealTime.time;
            filterWarned = false;
        }
    }

    static void ExpireFilter()
    {
        if (_filter == null || RealTime.time - unlockTime < FilterSeconds) return;
        LuaScriptMgr.Instance.DoString("BaseUIPanel.__filter_ref = 0");   // for the game's scripts: no filter is left
        filter = null;
    }

    static bool PassesFilter(GameObject? target)
    {
        if (_filter == null) return true;
        if (_filter!.Invoke<GameObject?, object>(target.OrNull()) is bool passes) return passes;
        if (!filterWarned) JLog.LogMistake("The event filter must return true or false; presses go on.");
        filterWarned = true;
        return true;
    }
}
