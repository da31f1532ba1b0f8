using System.Runtime.InteropServices;
using System.Text;
using Client.Core;
using Scripting;
using Travix;

namespace Client.Script;

// Loads scripts from the archives. The names "a.b", "a/b" and "a.b.lua" all refer to the file a/b.lua.
public sealed unsafe partial class LuaScriptMgr
{
    /// <summary>Returns a script's path in the archives, or an empty string if it is not found.</summary>
    public delegate string LuaPathDelegate(string name);

    /// <summary>
    /// Reads an entry, either into native memory that the caller frees with <see cref="PackageAnalyser.FreeHGlobal"/>, or as an
    /// array. On failure both are null.
    /// </summary>
    public delegate byte[]? LuaGetBuffDelegate(string path, out nint buffer, out int length);

    public static LuaPathDelegate? LuaPath { get; set; }
    public static LuaGetBuffDelegate? LuaGetBuf { get; set; }

    /// <summary>The full names of the scripts loaded since the last reset.</summary>
    readonly HashSet<string> fileList = [];

    /// <summary>Runs a script from the archives. A full name that was already loaded is skipped. Null if skipped or on failure.</summary>
    // The name is compared as it is given: a short one, such as "reload", runs every time.
    public object?[]? DoFile(string fileName) => fileList.Contains(fileName) ? null : RunFile(fileName);

    /// <summary>Runs a script from bytes. An encrypted buffer is replaced with its decrypted content.</summary>
    public object?[]? DoFile(ref byte[]? bytes, string chunkName)
    {
        object?[]? results = DoFile(ref bytes, chunkName, out string? error);
        if (error is not null) lua.Report(error);
        return results;
    }

    /// <summary>Returns the error to the caller instead of logging it.</summary>
    public object?[]? DoFile(ref byte[]? bytes, string chunkName, out string? error)
    {
        error = null;
        if (bytes is null || fileList.Contains(chunkName)) return null;
        DataEncrypt.LoadEncryptBufferFromMemory(ref bytes);
        return lua.DoBytes(bytes, chunkName, out error);
    }

    public object?[]? DoString(string text) => lua.DoString(text);
    public object?[]? DoString(string text, out string? error) => lua.DoBytes(Encoding.UTF8.GetBytes(text), "LuaState.DoString", out error);

    /// <summary>Reloads the game's scripts by running its script "reload". The file name is ignored.</summary>
    public void ReloadFile(string fileName)
    {
        ClearLuaStack();
        DoFile("reload");
    }

    /// <summary>Requires the game's script "reload", which runs only once, unless <see cref="ClearLuaStack"/> is called in between.</summary>
    public void ReloadAllFile()
    {
        fileList.Clear();
        CallLuaFunction("require", "reload");
    }

    /// <summary>Clears the module cache, so that every file runs again when it is next required.</summary>
    public void ClearLuaStack()
    {
        fileList.Clear();
        lua.ForgetModules();
        Debugger.Log("Reload lua files over");
    }

    public void AddSearchPath(string path)
    {
        if (lua.Table("package") is { } package) package.Set("path", $"{package.Get<string>("path")};{path}/?.lua");
    }

    object?[]? RunFile(string fileName)
    {
        string name = FullName(fileName);
        byte[]? script = Loader(name, out nint pointer, out int length);
        if (script is null && pointer == 0)
        {
            Debugger.LuaLog(Error, $"Load lua file failed: {name}");
            return null;
        }
        try { return lua.DoBytes(Content(script, pointer, length), ChunkName(name)); }
        finally { PackageAnalyser.FreeHGlobal(pointer); }
    }

    byte[]? Loader(string name, out nint pointer, out int length)
    {
        pointer = 0;
        length = 0;
        string entry = LuaPath?.Invoke(name) ?? name;
        if (entry.Length == 0)
        {
            Debugger.LuaLog(Error, $"lua error\n loader {name} lua file faild");
            return null;
        }
        fileList.Add(name);
        return LuaGetBuf?.Invoke(entry, out pointer, out length);
    }

    static string FullName(string name) =>
        (name.EndsWith(".lua", StringComparison.Ordinal) ? name[..^4] : name).Replace('.', '/') + ".lua";

    /// <summary>The file's name in error messages. Lua would cut a long path at its end, so it is cut at its start.</summary>
    static string ChunkName(string name)
    {
        const int longest = 48;
        return name.Length > longest ? "..." + name[^(longest - 3)..] : name;
    }

    static ReadOnlySpan<byte> Content(byte[]? script, nint pointer, int length) => script ?? new ReadOnlySpan<byte>((void*)pointer, length);

    void AddSearcher() => lua.AddSearcher(&Search);

    /// <summary>
    /// The searcher for "require": returns the compiled chunk or the compile error. If the script is not found, Lua tries the
    /// next searcher.
    /// </summary>
    [UnmanagedCallersOnly]
    static int Search(nint L)
    {
        try
        {
            string name = FullName(LuaArg.String(L, 1) ?? "");
            byte[]? script = Instance.Loader(name, out nint pointer, out int length);
            if (script is null && pointer == 0) return 0;
            bool compiled = LuaNative.LoadBuffer(L, Content(script, pointer, length), ChunkName(name));
            PackageAnalyser.FreeHGlobal(pointer);
            if (compiled) return 1;
            Debugger.LogError("file {0} failed", name);
            LuaStack.Push(L, $"\n\t{LuaStack.GetText(L, -1)}");
            return 1;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "require"); }
    }
}
