using Client.Core;
using Client.Script;

namespace Client.Fx;

/// <summary>The pool of scene effects.</summary>
public sealed class CSceneFxManager : Singleton<CSceneFxManager>
{
    readonly ObjectPool<SceneFx> pool = new();

    [HideFromLua]
    public CSceneFxManager() => pool.Initialize(typeof(SceneFx), null, 5, 40);

    /// <summary>An empty handle, for <see cref="SceneFx.Create"/>.</summary>
    public SceneFx? CreateSceneFx() => pool.RentObject();

    /// <summary>Rents an effect and creates it with the default settings.</summary>
    internal SceneFx? Create(string name, SceneFx.mSuccessCallBack? success = null)
    {
        var fx = CreateSceneFx();
        fx?.Create(new() { fxName = name, mSuccessCallBack = success });
        return fx;
    }

    /// <summary>Ends an effect at once, whatever its type.</summary>
    /// <param name="giveBack">
    /// True makes the script's reference invalid and leaves out the destroy callback; false calls it, and the reference stays valid.
    /// </param>
    public void DestroySceneFx(SceneFx? sfx, bool giveBack)
    {
        if (sfx is null) return;
        FxManager.Instance.RemoveSceneFx(sfx);
        if (!giveBack)
        {
            pool.KickOutObjectFromPool(sfx.GetHashCode());
            return;
        }
        LuaScriptMgr.ReleaseLuaObj(sfx);
        pool.GiveBackObject(sfx.GetHashCode());
    }
}
