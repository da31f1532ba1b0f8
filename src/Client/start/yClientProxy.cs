using Client.Actor;
using Client.Core;
using Client.Cutscenes;
using Client.Fx;
using Client.GameUI;
using Client.Net;
using Client.PathFinding;
using Client.Render;
using Client.Res;
using Client.Script;
using Client.Update;
using Client.World;
using EbonEngine;

namespace Client.Start;

/// <summary>
/// The main component. It drives every manager of the client, in the order of the three lists below. The first frame lets the
/// window appear, the second and third initialise the client (Startup), and a reload starts the game's scripts (Reload).
/// </summary>
public sealed partial class yClientProxy : ScriptBehaviour
{
    // Without the static constructor, this could be set late, by the first thread that calls IsInMainThread.
    static readonly int MainThreadId = Environment.CurrentManagedThreadId;
    static yClientProxy() { }

    /// <summary>The active main component, which hosts the coroutines of plain classes.</summary>
    public static yClientProxy? instance { get => Routines.Runner as yClientProxy; set => Routines.Runner = value; }
    /// <summary>Engine errors go to the log.</summary>
    internal static bool m_upload_native_error;

    /// <summary>The start-up is complete, and the managers are called in every frame.</summary>
    bool mBInit;
    /// <summary>Frames of the start-up.</summary>
    int mFrameCount;

    protected override bool RunsFirst => true;

    static readonly Action<float>[] everyFrame =
    [
        static _ => LuaLoader.Instance.FrameRegister(),
        static _ => LuaScriptMgr.Instance.Update(),
        static _ => Cutscene.OnUpdateAll(),
        static _ => UpdateControllerEx.Instance.Update(Time.UnscaledDelta), // a paused game can be updated
        static _ => ModelDataManager.Instance.OnUpdate(),
        static deltaTime => FxManager.Instance.OnUpdate(deltaTime),
        static _ => PoolManager.Instance.OnUpdate(),
        static deltaTime => InputEventManager.Instance.OnUpdate(deltaTime),
        static _ => Aoi.Instance.OnUpdate(),
        static _ => HttpAccessor.Instance.OnUpdate(),
        static _ => DownloadManager.Instance.Update(),
        static deltaTime => ResService.Instance.Update(deltaTime),
        static _ => ZipLoader.Instance.Update(),
        static _ => TexDecoder.Instance.OnUpdate(),
        static _ => UIResourceManager.instance.OnUpdate(),
        static _ => GameUIManager.instance!.OnUpdate(),
        static _ => ImageEffectManager.Update(),
        static _ => CSSleepManager.GetInstance().OnTick(),
        static _ => CheckUnloadUnusedAssets(),
        static _ => MapInstance.GetInstance().Update(),
        static _ => GrassManager.Instance.Update(),
        static _ => CookieManager.Update(),
    ];

    static readonly Action<float>[] afterAllUpdates =
    [
        static _ => ModelDataManager.Instance.OnLateUpdate(),
        static _ => BatchManager.instance.OnLateUpdate(),
        static _ => GameUIManager.instance!.OnLateUpdate(),
        static _ => AvatarManager.Instance.OnLateUpdate(),
    ];

    static readonly Action<float>[] everyFixedStep =
    [
        static _ => LuaScriptMgr.Instance.FixedUpdate(),
    ];

    protected override void OnUpdate()
    {
        if (Time.RealNow < unthrottledUntil && !LuaScriptMgr.Instance.CallsUpdate) Application.HurryNextFrame();
        if (mBInit || StepStartup()) Run(everyFrame);
    }

    protected override void OnLateUpdate()
    {
        if (mBInit) Run(afterAllUpdates);
    }

    protected override void OnFixedStep()
    {
        if (mBInit) Run(everyFixedStep);
    }

    /// <summary>Hot path. A call that throws is logged, and the remaining calls still run.</summary>
    static void Run(Action<float>[] calls)
    {
        float deltaTime = Time.Delta;
        foreach (var call in calls)
        {
            try { call(deltaTime); }
            catch (Exception e) { Log.Exception(e, instance); }
        }
    }

    /// <summary>Runs the first step now, and each later step in a later frame.</summary>
    public static Routine StartCoroutineFunc(IEnumerator<Wait?> routine) => Routines.Start(routine);
    public static void StopCoroutineFunc(Routine handle) => handle.Stop();

    /// <summary>Thread-safe.</summary>
    public static bool IsInMainThread() => Environment.CurrentManagedThreadId == MainThreadId;
}
