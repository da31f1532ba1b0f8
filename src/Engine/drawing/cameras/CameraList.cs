namespace EbonEngine;

/// <summary>The enabled cameras, renderers, lights and projectors. Renders a frame with them.</summary>
sealed class CameraList
{
    readonly List<Camera> cameras = [];
    /// <summary>One per level of nested rendering.</summary>
    readonly List<CameraPass> passes = [];
    List<Renderer> seenBefore = [];
    Camera[] drawing = [];
    int nesting;
    /// <summary>The cameras that show another one's view, their <see cref="Camera.Shot"/>.</summary>
    readonly List<Camera> viewers = [];

    /// <summary>In creation order, which breaks sorting ties and is not affected by disabling and enabling.</summary>
    public readonly OrderedList<Renderer> Renderers = new();

    public readonly List<Light> Lights = [];
    public readonly List<Projector> Projectors = [];

    /// <summary>The renderers visible in this frame whose objects handle <c>OnVisible</c>.</summary>
    public List<Renderer> Seen { get; private set; } = [];

    public Camera? Current { get; private set; }

    public Camera? Main => cameras.Find(static camera => camera.GameObject.Tag == "MainCamera");

    public void Add(Camera camera) => cameras.Add(camera);
    public void Remove(Camera camera) => cameras.Remove(camera);

    public void Add(Renderer renderer) => Renderers.Insert(~Find(renderer), renderer);
    public void Remove(Renderer renderer) => Renderers.RemoveAt(Find(renderer));

    int Find(Renderer renderer)
    {
        int low = 0, high = Renderers.Count - 1;
        // Fast path: most renderers are enabled in creation order.
        if (high >= 0 && Renderers[high].InstanceId < renderer.InstanceId) return ~Renderers.Count;
        while (low <= high)
        {
            int middle = (low + high) / 2, difference = Renderers[middle].InstanceId.CompareTo(renderer.InstanceId);
            if (difference == 0) return middle;
            if (difference < 0) low = middle + 1;
            else high = middle - 1;
        }
        return ~low;
    }

    public IReadOnlyList<Camera> Sorted()
    {
        // Insertion sort: it is stable, and the few cameras are nearly always sorted already.
        for (int i = 1; i < cameras.Count; i++)
            for (int j = i; j > 0 && cameras[j].Depth < cameras[j - 1].Depth; j--)
                (cameras[j], cameras[j - 1]) = (cameras[j - 1], cameras[j]);
        return cameras;
    }

    public bool ShowsShots
    {
        get;
        private set
        {
            if (field == value) return;
            field = value;
            foreach (var viewer in viewers) viewer.GoToShot(value);
        }
    }

    public void SetViewer(Camera camera, bool showsShot)
    {
        viewers.Remove(camera);
        if (showsShot) viewers.Add(camera);
        camera.GoToShot(ShowsShots);
    }

    /// <summary>
    /// Until the scope ends, a camera that shows another one's view stands in that one's place, with all that hangs on it. Rendering,
    /// audio and raycasts run within such a scope.
    /// </summary>
    public ShotScope ShowShots()
    {
        var scope = new ShotScope(this, ShowsShots);
        ShowsShots = true;
        return scope;
    }

    public readonly ref struct ShotScope(CameraList cameras, bool before) : IDisposable
    {
        public void Dispose() => cameras.ShowsShots = before;
    }

    public void Draw(GraphicsDevice device)
    {
        device.SetTarget(DrawTarget.Whole(null));
        device.Clear(ClearMode.Color, Color.Black);

        Sorted();
        int count = cameras.Count;
        if (drawing.Length < count) drawing = new Camera[count * 2];
        cameras.CopyTo(drawing);
        using (ShowShots())
        {
            for (int i = 0; i < count; i++)
                if (drawing[i] is { Running: true, Skipped: false }) Log.Guard(drawing[i], static camera => camera.Render());
        }
        Array.Clear(drawing, 0, count);

        NotifyVisibility();
        Engine.Current.Targets.ReleaseIdle();
    }

    /// <summary>May be called while another camera renders; that camera's target and view are restored afterwards.</summary>
    public void Render(Camera camera)
    {
        if (camera.PixelArea is not { Width: >= 1, Height: >= 1 }) return;
        if (IsDrawing(camera))
        {
            Log.Error($"{camera.Name} draws already and cannot begin again within its own picture.");
            return;
        }
        using var shots = ShowShots();
        if (passes.Count == nesting) passes.Add(new());
        var pass = passes[nesting++];
        var outer = Current;
        if (outer is null) Light.SetGlobals(Lights); // also for a manual render before the frame is drawn
        var (target, view) = outer is null ? default : (Engine.Current.Device.Target, CameraView.Current);
        bool inverted = Drawing.InvertCulling;
        Current = camera;
        try { pass.Run(camera); }
        finally
        {
            pass.End();
            nesting--;
            Drawing.InvertCulling = inverted;
            Current = outer;
            if (outer is not null)
            {
                Engine.Current.Device.SetTarget(target);
                CameraView.Current = view;
            }
        }
    }

    bool IsDrawing(Camera camera)
    {
        for (int i = 0; i < nesting; i++)
            if (ReferenceEquals(passes[i].Camera, camera)) return true;
        return false;
    }

    void NotifyVisibility()
    {
        for (int i = 0; i < Seen.Count; i++) Notify(Seen[i], true);
        for (int i = 0; i < seenBefore.Count; i++)
            if (seenBefore[i].SeenFrame != Time.Frame) Notify(seenBefore[i], false);
        (Seen, seenBefore) = (seenBefore, Seen);
        Seen.Clear();
    }

    static void Notify(Renderer renderer, bool visible)
    {
        if (renderer == null || renderer.NotifiedVisible == visible) return;
        renderer.NotifiedVisible = visible;
        renderer.GameObject.Notify(Calls.Visible, visible);
    }
}
