using Client.Core;
using Client.Script;

namespace Client.Fx;

/// <summary>The pool of scene effects.</summary>
public sealed class CSceneFxManager : Singleton<CSceneFxManager>
{
    readonly ObjectPool<SceneFx> pool = new();

    [HideFromLua]
    public CSceneFxManager() => pool.Initialize(typeof(SceneFx), null, 5, 40);

    public SceneFx? CreateSceneFx() => pool.RentObject();

    /// <summary>Rents an effect and creates it with the default settings.</summary>
    internal SceneFx? Create(string name, SceneFx.mSuccessCallBack? success = null)
    {
        var fx = CreateSceneFx();
        fx?.Create(new() { fxName = name, mSuccessCallBack = success });
        return fx;
    }

    /// <param name="giveBack">Scripts lose their handle and the effect is used again. Otherwise it leaves the pool and stays inert.</param>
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
