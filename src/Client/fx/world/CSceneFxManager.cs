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

    /// <summary>As <see cref="SceneFx.Destroy"/>, without the destroy callback.</summary>
    /// <param name="giveBack">True. With false the effect stays where it is, and its handle leaves the pool.</param>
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
