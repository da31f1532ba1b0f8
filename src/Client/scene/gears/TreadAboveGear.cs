using Client.Script;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>Notifies a script when the main role steps on a spot and off it.</summary>
public sealed partial class TreadAboveGear : MainRoleTrigger
{
    /// <summary>When false, only the first entry is reported. Exits are always reported.</summary>
    [Stored] public bool is_repetition = true;
    LuaFunction? onTreadStart, onTreadEnd;

    public void SetRepetion(bool repetition) => is_repetition = repetition;

    public void SetCallBack(LuaFunction? start_callback, LuaFunction? end_callback)
    {
        LuaScriptMgr.Replace(ref onTreadStart, start_callback);
        LuaScriptMgr.Replace(ref onTreadEnd, end_callback);
    }

    protected override void OnStart()
    {
        triggleEnable = true;
        gearType = "TreadAboveGear";
    }

    private protected override void OnEntered()
    {
        if (triggleEnable) onTreadStart?.Call();
    }

    private protected override void OnLeft()
    {
        triggleEnable = is_repetition;
        onTreadEnd?.Call();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        SetCallBack(null, null);
    }
}
