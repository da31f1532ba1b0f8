using Scripting;

namespace Client.Script;

/// <summary>
/// Registers the classes of <see cref="LuaClasses"/> with the Lua state: some immediately, the rest a few per frame to avoid a
/// frame spike at start-up.
/// </summary>
public static class LuaBinder
{
    /// <summary>A wrap's Register method, which adds one class to the open module.</summary>
    public delegate void LuaBindDelegate(nint L);

    const int PerFrame = 5;

    static readonly Queue<LuaClass> binder_delgate_dic = new();

    /// <summary>All classes are registered. "main.lua" waits for this.</summary>
    public static bool register_over;

    public static void BindFirst(nint L) => Register(L, LuaClasses.First);

    /// <summary>Queues the rest. Registers nothing itself.</summary>
    public static void Bind(nint L)
    {
        foreach (var pending in LuaClasses.Pending) binder_delgate_dic.Enqueue(pending);
    }

    /// <summary>Once per frame.</summary>
    public static void FrameRegister() => RegisterPending(PerFrame);

    /// <summary>Registers all remaining classes now.</summary>
    public static void RegisterAll() => RegisterPending(binder_delgate_dic.Count);

    static void RegisterPending(int most)
    {
        if (register_over) return;
        Register(LuaState.Current.L, Take(most));
        if (binder_delgate_dic.Count > 0) return;
        foreach (var (type, register) in LuaClasses.Unlisted) LuaRegister.Unlisted(LuaState.Current.L, type, register);
        register_over = true;
    }

    static IEnumerable<LuaClass> Take(int most)
    {
        while (most-- > 0 && binder_delgate_dic.TryDequeue(out var next)) yield return next;
    }

    static void Register(nint L, IEnumerable<LuaClass> classes)
    {
        LuaRegister.OpenModule(L, null);
        foreach (var (module, _, register) in classes)
        {
            if (module is not null) LuaRegister.OpenModule(L, module);
            register(L);
            if (module is not null) LuaRegister.CloseModule(L);
        }
        LuaRegister.CloseModule(L);
    }
}
