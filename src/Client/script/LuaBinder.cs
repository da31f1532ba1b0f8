using Scripting;

namespace Client.Script;

/// <summary>
/// Brings the classes of <see cref="LuaClasses"/> into the Lua state: some at once, the others a few per frame, so that
/// no frame of the start carries them all.
/// </summary>
public static class LuaBinder
{
    /// <summary>What every wrap's Register is: it enters one class into the open module.</summary>
    public delegate void LuaBindDelegate(nint L);

    const int PerFrame = 5;

    static readonly Queue<LuaClass> binder_delgate_dic = new();

    /// <summary>Nothing is pending any more; "main.lua" waits for it.</summary>
    public static bool register_over;

    public static void BindFirst(nint L) => Register(L, LuaClasses.First);

    /// <summary>Queues the rest. Registers nothing itself.</summary>
    public static void Bind(nint L)
    {
        foreach (var pending in LuaClasses.Pending) binder_delgate_dic.Enqueue(pending);
    }

    /// <summary>Once per frame.</summary>
    public static void FrameRegister() => RegisterPending(PerFrame);

    /// <summary>Whatever is left, at once.</summary>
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
