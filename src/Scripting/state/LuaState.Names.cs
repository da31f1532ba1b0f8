namespace Scripting;

public sealed unsafe partial class LuaState
{
    /// <summary>A cached dotted path: registry references to its keys, and the handle to its last value.</summary>
    sealed class NamedValue(int[] keys)
    {
        public readonly int[] Keys = keys;
        public LuaHandle? Handle;
    }

    readonly Dictionary<string, NamedValue> names = [];

    /// <summary>
    /// The function at a dotted path such as "a.b.f"; null if there is none. The state caches one handle per name and replaces it
    /// when a script redefines the name. Call Retain to keep it.
    /// </summary>
    public LuaFunction? Function(string path) => (LuaFunction?)Find(path, LuaType.Function);

    /// <summary>The table at a dotted path; otherwise as <see cref="Function"/>.</summary>
    public LuaTable? Table(string path) => (LuaTable?)Find(path, LuaType.Table);

    LuaHandle? Find(string path, LuaType kind)
    {
        if (!names.TryGetValue(path, out var name)) names.Add(path, name = new NamedValue(KeepKeys(path)));
        int top = LuaNative.GetTop(L);
        var found = name.Handle;
        if (!PushPath(name.Keys, kind)) found = null;
        else
        {
            found?.PushTo(L);
            if (found is null || !LuaNative.RawEqual(L, -1, top + 1))
            {
                name.Handle?.Dispose();
                LuaNative.SetTop(L, top + 1);
                name.Handle = found = kind == LuaType.Function ? new LuaFunction(L) : new LuaTable(L);
            }
        }
        LuaNative.SetTop(L, top);
        return found;
    }

    int[] KeepKeys(string path)
    {
        string[] parts = path.Split('.');
        int[] keys = new int[parts.Length];
        for (int i = 0; i < keys.Length; i++)
        {
            LuaStack.Push(L, parts[i]);
            keys[i] = LuaNative.Reference(L);
        }
        return keys;
    }

    /// <summary>Pushes the value at the path, and returns whether it has that type. The caller restores the stack.</summary>
    bool PushPath(int[] keys, LuaType kind)
    {
        LuaNative.PushValue(L, LuaNative.GlobalsIndex);
        foreach (int key in keys)
        {
            if (LuaNative.TypeAt(L, -1) != LuaType.Table) return false;
            LuaNative.PushReference(L, key);
            LuaNative.RawGet(L, -2);
            LuaNative.Remove(L, -2);
        }
        return LuaNative.TypeAt(L, -1) == kind;
    }

    /// <summary>Sets a global variable, metamethods of the global table included.</summary>
    public void SetGlobal<T>(string name, T value)
    {
        int top = LuaNative.GetTop(L);
        LuaNative.PushValue(L, LuaNative.GlobalsIndex);
        LuaStack.Push(L, name);
        LuaStack.Push(L, value);
        SetIndex(L);
        LuaNative.SetTop(L, top);
    }

    /// <summary>
    /// Empties the module cache, so the next "require" runs each module again. Also drops JIT traces and cached handles, which
    /// would keep the old functions and their upvalues alive.
    /// </summary>
    public void ForgetModules()
    {
        foreach (var name in names.Values)
        {
            name.Handle?.Dispose();
            name.Handle = null;
        }
        DoString("for name in pairs(package.loaded) do package.loaded[name] = nil end jit.flush()");
    }

    /// <summary>
    /// Adds a native searcher for "require", after the preload searcher. It receives the module name and returns the compiled
    /// chunk, or nothing to try the next searcher.
    /// </summary>
    public void AddSearcher(delegate* unmanaged<nint, int> searcher)
    {
        var call = new LuaRegister.Registration(L, "add_searcher");
        LuaNative.PushFunction(L, searcher);
        call.Run(1);
    }
}
