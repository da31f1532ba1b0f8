using Client.Core;
using Client.Script;

namespace Client.Fx;

/// <summary>The pool of attached effects.</summary>
sealed class CAttachedFxManager : Singleton<CAttachedFxManager>
{
    readonly ObjectPool<AttachedFX> pool = new();

    public CAttachedFxManager() => pool.Initialize(typeof(AttachedFX), null, 10, 50);

    public AttachedFX? CreateAttachedFx() => pool.RentObject();

    /// <param name="giveBack">Scripts lose their handle and the effect is used again. Otherwise it leaves the pool and stays inert.</param>
    public void DestroyAttachedFx(AttachedFX? afx, bool giveBack)
    {
        if (afx is null) return;
        if (!giveBack)
        {
            pool.KickOutObjectFromPool(afx.GetHashCode());
            return;
        }
        LuaScriptMgr.ReleaseLuaObj(afx);
        pool.GiveBackObject(afx.GetHashCode());
    }
}
