using System.Runtime.Loader;
using Client.Core;
using EbonEngine;

namespace Client.Start;

/// <summary>A component of the first scene that adds the main component: the built-in one, or the logic module's.</summary>
public sealed partial class MainStart : ScriptBehaviour
{
    [Stored] public bool ForceUseDll;

    protected override void OnStart()
    {
        if (ForceUseDll) StartLogic();
        else if (GameObject.FindByTag("MainCamera") is { } camera) camera.Add<yClientProxy>();
        else Log.Error("MainStart Start : find MainCamera failed ");
    }

    /// <summary>Adds the module's main component to this object. Falls back to the packaged module if the staged one fails.</summary>
    internal void StartLogic()
    {
        try
        {
            Attach(loadBuffer(LogicModule.Name));
        }
        catch (Exception e)
        {
            Log.Error($"Load assembly failed; error: {e.Message}");
            try { Attach(LogicModule.Decode(loadOriginBuffer(LogicModule.Name))); }
            catch (Exception again) { Log.Exception(again, this); }
        }
    }

    void Attach(byte[]? assembly)
    {
        if (assembly is null) throw new InvalidDataException("there is no module");
        var module = new AssemblyLoadContext(LogicModule.Name).LoadFromStream(new MemoryStream(assembly));
        var main = module.GetTypes().FirstOrDefault(static type => type.Name == nameof(yClientProxy))
            ?? throw new TypeLoadException($"the module has no {nameof(yClientProxy)}");
        GameObject.Add(main);
    }

    /// <summary>The staged module if it is active and has a valid signature; otherwise the packaged one.</summary>
    static byte[]? loadBuffer(string name)
    {
        string staged = GetWritablePath(LogicModule.Folder + name + ".new");
        var status = DllStatus.Read();
        bool isActive = status.Replace != status.Update;   // exactly one is set: see DllStatus
        if (isActive && File.Exists(staged))
        {
            byte[]? module = LogicModule.Verify(File.ReadAllBytes(staged));
            // A new module counts for this start only. The end of the next update keeps it in use.
            if (status.Replace) DllStatus.SetDllStatus(false, false);
            if (module is not null) return LogicModule.Decode(module);
            Log.Error($"{name} was staged without the publisher's signature and is not used");
        }
        return LogicModule.Decode(loadOriginBuffer(name));
    }

    static byte[]? loadOriginBuffer(string name) => readBytesFromAssets(LogicModule.Folder + name);
    static byte[]? readBytesFromAssets(string path) => Ebon3DHelper.readBytesFromAssets(path);

    // These do not use Locations, which the main component initialises later.
    internal static string GetWritablePath(string url) => Application.Folders.Writable + "/" + url;
    internal static string GetReadOnlyPath(string url) => Application.Folders.Package + "/" + url;
    internal static string GetDownStreamPath(string url) => File.Exists(GetWritablePath(url)) ? GetWritablePath(url) : GetReadOnlyPath(url);
}
