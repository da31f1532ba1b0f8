using EbonEngine;

namespace Client.Core;

/// <summary>The main component: everything that the client does in a frame starts here.</summary>
public sealed partial class yClientProxy : ScriptBehaviour
{
    static readonly int MainThreadId = Environment.CurrentManagedThreadId;
    static yClientProxy() { }

    /// <summary>The live component, on which plain classes run work that spans frames.</summary>
    public static yClientProxy? instance;
    /// <summary>"main.lua" has run.</summary>
    internal static bool mLoadMainLua;
    /// <summary>Engine errors go to the log.</summary>
    internal static bool m_upload_native_error;

    protected override bool RunsFirst => true;

    protected override void OnCreated()
    {
        instance = this;
        Application.LowMemory += OnLowMemory;
    }

    /// <summary>The routine's first step runs now, each later one in a frame of its own.</summary>
    public static Routine StartCoroutineFunc(IEnumerator<Wait?> routine) => instance!.StartRoutine(routine);
    public static void StopCoroutineFunc(Routine handle) => handle.Stop();

    /// <summary>For any thread.</summary>
    public static bool IsInMainThread() => Environment.CurrentManagedThreadId == MainThreadId;
}
