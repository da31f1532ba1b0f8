using Client.Core;
using Scripting;

namespace Client.Actor;

/// <summary>
/// Loop callbacks stay registered and fire once each time that their animation is started, not each time that it repeats; the others fire once.
/// </summary>
public enum AnimCBMode { AnimCBNone, AnimCBOnce, AnimCBLoop }

/// <summary>One animation callback of a script. Pooled; it owns its Lua handle.</summary>
sealed class AnimCBObject : IPooledObjSupporter
{
    const int PoolMinimum = 5, PoolShrinkPoint = 100;

    static readonly ObjectPool<AnimCBObject> mPool = new();
    static int lastId;

    readonly int id = ++lastId;

    public string anim_name = "";
    /// <summary>The normalized time at or after which it fires.</summary>
    public float anim_time;
    public AnimCBMode anim_mode;
    public LuaFunction? lua_callback;
    /// <summary>The key by which the script unregisters it.</summary>
    public string key = "";
    /// <summary>It has fired in the current play of its animation.</summary>
    public bool have_already_called;

    public static AnimCBObject Create()
    {
        mPool.Initialize(typeof(AnimCBObject), null, PoolMinimum, PoolShrinkPoint);
        return mPool.RentObject()!;
    }

    public static void InPool(AnimCBObject? record) => record?.Release();
    public void Release() => mPool.GiveBackObject(id);

    public void Reset()
    {
        anim_name = "";
        key = "";
        anim_time = 0;
        have_already_called = false;
        lua_callback?.Dispose();
        lua_callback = null;
    }

    public override int GetHashCode() => id;
}
