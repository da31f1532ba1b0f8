using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Caches an idle panel in render textures: after some seconds without a change, each run of draw calls is rendered once and replaced by
/// one mesh that shows the result. The first change restores the draw calls.
/// </summary>
sealed class StaticDrawing(UIPanel panel)
{
    const double IdleSeconds = 5;
    /// <summary>Shorter runs of draw calls are not worth caching.</summary>
    const int MinRunLength = 4;

    readonly List<DrawStat> staticDrawStat = [];
    bool showStatic;

    /// <summary>One cached run: its render texture and the object that shows it.</summary>
    sealed class DrawStat
    {
        public required GameObject drawObj;
        public required MeshRenderer drawRenderer;
        public required Material drawMat;
        public required Mesh drawMesh;
        public RenderTexture? drawTex;
        /// <summary>The first draw call of the run, whose render queue it takes.</summary>
        public UIDrawCall? drawCall;

        public void DestroyThis()
        {
            EngineObject.DestroyNow(drawObj);
            EngineObject.DestroyNow(drawMat);
            EngineObject.DestroyNow(drawMesh);
            if (drawTex != null) drawTex.Return();
        }
    }

    public void Update()
    {
        bool isIdle = panel.CanStaticBatch && UIPanel.EnableStaticBatch && panel.drawCalls.size >= 2 && RealTime.time - panel.dirtyTime > IdleSeconds;
        if (isIdle) ShowStaticDraw();
        else if (showStatic) ShowDrawCalls();
    }

    /// <summary>Hides the cached textures and enables the draw calls again.</summary>
    public void ShowDrawCalls()
    {
        if (!showStatic) return;
        showStatic = false;
        foreach (var stat in staticDrawStat) stat.drawObj.Active = false;
        foreach (var drawCall in panel.drawCalls)
        {
            if (!drawCall.BatchHide) continue;
            drawCall.BatchHide = false;
            drawCall.EnableMeshRenderer();
        }
    }

    public void TakeRenderQueues()
    {
        if (!showStatic) return;
        foreach (var stat in staticDrawStat)
        {
            stat.drawMat.RenderQueue = stat.drawCall!.renderQueue;
            stat.drawRenderer.SortingOrder = panel.sortingOrder;
        }
    }

    public void Destroy()
    {
        ShowDrawCalls();
        foreach (var stat in staticDrawStat) stat.DestroyThis();
        staticDrawStat.Clear();
    }

    void ShowStaticDraw()
    {
        if (showStatic || StaticStage.Find() is not { } stage) return;
        showStatic = true;
        int runs = 0, start = 0;
        for (int i = 0; i <= panel.drawCalls.size; i++)
        {
            if (i < panel.drawCalls.size && CanBeStatic(panel.drawCalls[i])) continue;
            if (i - start >= MinRunLength) BatchDrawCall(stage, runs++, start, i);
            start = i + 1;
        }
        for (int i = staticDrawStat.Count - 1; i >= runs; i--)
        {
            staticDrawStat[i].DestroyThis();
            staticDrawStat.RemoveAt(i);
        }
    }

    /// <summary>Despite its name, the widgets' flag tells whether a cached texture may show them.</summary>
    static bool CanBeStatic(UIDrawCall drawCall)
    {
        foreach (var widget in drawCall.widgets)
            if (!widget.canDynamicBatch) return false;
        return true;
    }

    void BatchDrawCall(StaticStage stage, int nowIndex, int start, int end)
    {
        if (nowIndex == staticDrawStat.Count) staticDrawStat.Add(Make(stage));
        var stat = staticDrawStat[nowIndex];
        if (stat.drawTex is not { } texture || texture.Width != Screen.Width || texture.Height != Screen.Height)
        {
            stat.drawTex.OrNull()?.Return();
            stat.drawTex = RenderTexture.Borrow(Screen.Width, Screen.Height, depthBits: 0);
            stat.drawTex.Filter = FilterMode.Point;
            stat.drawMat.MainTexture = stat.drawTex;
        }

        var run = panel.drawCalls.Used[start..end];
        stage.RenderToTexture(run, stat.drawTex, stat.drawMesh);
        foreach (var drawCall in run)
        {
            drawCall.DisableMeshRenderer();
            drawCall.BatchHide = true;
        }
        stat.drawCall = run[0];
        var shown = stat.drawObj.Transform;
        shown.Position = stage.Root.Position;
        shown.Rotation = stage.Root.Rotation;
        shown.LocalScale = stage.Root.LossyScale;
        stat.drawObj.Active = true;
    }

    DrawStat Make(StaticStage stage)
    {
        var shown = new GameObject(panel.Name + "_static", stage.Parent) { Layer = Layers.Find("UI") };
        var stat = new DrawStat
        {
            drawObj = shown,
            drawRenderer = shown.Add<MeshRenderer>(),
            drawMat = new Material(ResCommon.FindShader("Hidden/Unlit/Transparent Colored Panel")),
            drawMesh = new Mesh { Name = shown.Name },
        };
        shown.GetOrAdd<MeshFilter>().Mesh = stat.drawMesh;
        stat.drawRenderer.SharedMaterial = stat.drawMat;
        return stat;
    }
}
