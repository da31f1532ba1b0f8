using System.Runtime.InteropServices;
using System.Text;
using Client.Core;
using Scripting;
using Travix;

namespace Client.Script;

// Script files. Their names lead into the script archives: "a.b", "a/b" and "a.b.lua" are all the file a/b.lua.
public sealed unsafe partial class LuaScriptMgr
{
    /// <summary>Finds a script's entry in the archives; an empty text when none holds it.</summary>
    public delegate string LuaPathDelegate(string name);

    /// <summary>
    /// Reads an entry: into native memory, which the caller gives back with <see cref="PackageAnalyser.FreeHGlobal"/>,
    /// or as an array. Neither when it cannot be read.
    /// </summary>
    public delegate byte[]? LuaGetBuffDelegate(string path, out nint buffer, out int length);

    public static LuaPathDelegate? LuaPath { get; set; }
    public static LuaGetBuffDelegate? LuaGetBuf { get; set; }

    /// <summary>Names that were asked for since the last reset, in their full form.</summary>
    readonly HashSet<string> fileList = [];

    /// <summary>Runs a script of the archives, once if its name is given in full. Null when it does not run or fails.</summary>
    public object?[]? DoFile(string fileName) => fileList.Contains(fileName) ? null : RunFile(fileName);

    /// <summary>Runs a script that came as bytes, perhaps enciphered; the buffer is then replaced by its plain content.</summary>
    public object?[]? DoFile(ref byte[]? bytes, string chunkName)
    {
        object?[]? results = DoFile(ref bytes, chunkName, out string? error);
        if (error is not null) lua.Report(error);
        return results;
    }

    /// <summary>For callers that must know: the error comes back instead of going to the log.</summary>
    public object?[]? DoFile(ref byte[]? bytes, string chunkName, out string? error)
    {
        error = null;
        if (bytes is null || fileList.Contains(chunkName)) return null;
        DataEncrypt.LoadEncryptBufferFromMemory(ref bytes);
        return lua.DoBytes(bytes, chunkName, out error);
    }

    public object?[]? DoString(string text) => lua.DoString(text);
    public object?[]? DoString(string text, out string? error) => lua.DoBytes(Encoding.UTF8.GetBytes(text), "LuaState.DoString", out error);

    /// <summary>Loads the game's scripts anew, which its script "reload" does whatever name is given.</summary>
    public void ReloadFile(string fileName)
    {
        ClearLuaStack();
        DoFile("reload");
    }

    public void ReloadAllFile()
    {
        fileList.Clear();
        CallLuaFunction("require", "reload");
    }

    /// <summary>Forgets what has been loaded: every file runs again when it is next asked for.</summary>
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
        try { return lua.DoBytes(Content(script, pointer, length), name); }
        finally { PackageAnalyser.FreeHGlobal(pointer); }
    }

    byte[]? Loader(string name, out nint pointer, out int length)
    {
        (pointer, length) = (0, 0);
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

    static ReadOnlySpan<byte> Content(byte[]? script, nint pointer, int length) => script ?? new ReadOnlySpan<byte>((void*)pointer, length);

    void AddSearcher() => lua.AddSearcher(&Search);

    /// <summary>For "require": gives the compiled script, or a note of why it did not compile. Without the script the next searcher is asked.</summary>
    [UnmanagedCallersOnly]
    static int Search(nint L)
    {
        try
        {
            string name = FullName(LuaArg.String(L, 1) ?? "");
            byte[]? script = Instance.Loader(name, out nint pointer, out int length);
            if (script is null && pointer == 0) return 0;
            bool compiled = LuaNative.LoadBuffer(L, Content(script, pointer, length), name);
            PackageAnalyser.FreeHGlobal(pointer);
            if (compiled) return 1;
            Debugger.LogError("file {0} failed", name);
            LuaStack.Push(L, $"\n\t{LuaStack.GetText(L, -1)}");
            return 1;
        }
        catch (Exception e) { return LuaError.Fail(L, e, "require"); }
    }
}
