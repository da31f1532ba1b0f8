using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Renders one camera; <see cref="Run"/> lists the steps. Cameras may render recursively, so each nesting level reuses a pass of
/// its own. Whenever the colour reaches the target, the scene's depth and stencil do too, so a later camera that clears nothing
/// can rely on them. A camera may show another one's view, its <see cref="Camera.Shot"/>, with the effects of both.
/// </summary>
sealed partial class CameraPass
{
    static readonly PropertyId timeId = "_Time";

    readonly DrawList list = new();
    Camera camera = null!;
    /// <summary>Where the final image goes.</summary>
    DrawTarget target;
    /// <summary>Where the scene is rendered: the target itself, the camera's own buffers, or a temporary texture.</summary>
    DrawTarget scene;
    /// <summary>Where the colour is now: first the scene, then the output of each image effect.</summary>
    DrawTarget image;
    TemporaryTargets temporaries;

    /// <summary>The camera being rendered; null between renders.</summary>
    public Camera? Camera => camera;

    public void Run(Camera camera)
    {
        this.camera = camera;
        temporaries = TemporaryTargets.Begin();
        Notify(Calls.BeforeCulling);
        list.Collect(camera);
        Notify(Calls.BeforeRender);
        list.SortAndMerge(camera);
        if (!ChooseTarget()) return;
        BeginImage();
        DrawScene();
        RunCommands(CameraEvent.AfterTransparent);
        RunCommands(CameraEvent.BeforeImageEffects);
        ApplyImageEffects();
        EndImage();
        Notify(Calls.AfterRender);
    }

    /// <summary>Drops all references, so that rendered assets can be collected.</summary>
    public void End()
    {
        list.Forget();
        lent.Clear();
        temporaries.Dispose();
        camera = null!;
        target = scene = image = default;
    }

    static GraphicsDevice Device => Engine.Current.Device;

    /// <summary>The effects on the shot's camera follow those on the rendering one, as if they were its own.</summary>
    void Notify(Calls call)
    {
        camera.GameObject.Notify(call);
        camera.Shot?.GameObject.Notify(call);
    }

    /// <summary>Reads the target only now, since scripts may have changed it. False if its area is empty.</summary>
    bool ChooseTarget()
    {
        target = new(camera.Target.OrNull(), camera.PixelArea);
        return target.Area is { Width: >= 1, Height: >= 1 };
    }

    void BeginImage()
    {
        bool keepsImage = camera.ShownClear == ClearMode.Nothing;
        bool needsIntermediate = NeedsIntermediate(camera) || camera.Shot is { } shot && NeedsIntermediate(shot);
        var buffers = camera.Shot is { ColorBuffer: not null } withOwn ? withOwn : camera;
        if (buffers.ColorBuffer.OrNull() is { } colors) scene = new(colors, camera.AreaIn(colors), buffers.DepthBuffer.OrNull());
        // A camera that clears nothing needs its target's depth buffer, so it renders directly into the target.
        else if (needsIntermediate && !keepsImage) scene = BorrowScene();
        else scene = target;

        if (camera.Shot is not null) BlackenBars();
        image = scene;
        Device.SetTarget(image);
        Device.Clear(camera.ShownClear, camera.Background);
    }

    static bool NeedsIntermediate(Camera camera) =>
        camera.Samples > 1 || camera.Hdr || camera.UsesIntermediateTexture || HasEffects(camera.GameObject);

    /// <summary>Around the viewport of a shot. Cameras that have rendered before, such as a sky's, fill the whole target.</summary>
    void BlackenBars()
    {
        var whole = Drawing.AreaOf(target.Color);
        var view = target.Area;
        float right = view.X + view.Width, top = view.Y + view.Height;
        Blacken(new(0, 0, whole.Width, view.Y));
        Blacken(new(0, top, whole.Width, whole.Height - top));
        Blacken(new(0, view.Y, view.X, view.Height));
        Blacken(new(right, view.Y, whole.Width - right, view.Height));

        void Blacken(Rect bar)
        {
            if (bar is not { Width: >= 1, Height: >= 1 }) return;
            Device.SetTarget(new(target.Color, bar));
            Device.Clear(ClearMode.Color, Color.Black);
        }
    }

    /// <summary>An intermediate texture for multisampling, HDR, or as the input of image effects.</summary>
    DrawTarget BorrowScene()
    {
        var format = camera.Hdr || camera.Shot is { Hdr: true } ? TextureFormat.DefaultHdr : TextureFormat.Rgba32;
        int samples = Math.Max(camera.Samples, camera.Shot?.Samples ?? 1);
        // Depth cannot be copied between different sample counts.
        if (samples > 1 && target.Color is { Samples: > 1 } multisampled) samples = multisampled.Samples;
        var texture = temporaries.Borrow((int)target.Area.Width, (int)target.Area.Height, format, depthBits: 24, samples);
        if (camera.ShownClear != ClearMode.Color)
        {
            // The camera does not clear the colour, so start with the target's.
            var before = CopyOf(target);
            Drawing.Copy(before, texture);
            temporaries.Return(before);
        }
        return DrawTarget.Whole(texture);
    }

    void DrawScene()
    {
        Shader.Globals.Set(timeId, new Vector4(Time.Now, Time.Delta, 0, 0));
        CameraView.Current = CameraView.Of(camera, image.Area);
        Device.Draw(list.Calls, list.Matrices, list.Details);
    }

    /// <summary>Each effect reads the output of the previous one; the last writes the target.</summary>
    void ApplyImageEffects()
    {
        ScriptBehaviour? last = null;
        ApplyEffectsOf(camera.GameObject, ref last);
        if (camera.Shot is { } shot) ApplyEffectsOf(shot.GameObject, ref last);
        if (last is null) return;
        bool fillsTarget = target.Area == Drawing.AreaOf(target.Color);
        if (fillsTarget) Apply(last, target);
        else Apply(last, BorrowNext());
    }

    /// <summary>The last one waits until it is known whether another follows.</summary>
    void ApplyEffectsOf(GameObject holder, ref ScriptBehaviour? last)
    {
        foreach (var component in holder.Components)
        {
            if (!Handles(component, Calls.ImageEffect)) continue;
            if (last is null) TakeSource();
            else Apply(last, BorrowNext());
            last = (ScriptBehaviour)component;
        }
    }

    /// <summary>Makes sure that the first effect's input is a whole texture other than the target.</summary>
    void TakeSource()
    {
        bool isSeparateTexture = image.Color is not null && image != target && image.Area == Drawing.AreaOf(image.Color);
        if (!isSeparateTexture) image = DrawTarget.Whole(CopyOf(image));
    }

    DrawTarget BorrowNext() => DrawTarget.Whole(temporaries.Borrow(image.Color!.Width, image.Color.Height, image.Color.Format));

    /// <summary>The effect's output becomes the current image. If the effect throws, its input is passed through.</summary>
    void Apply(ScriptBehaviour effect, in DrawTarget result)
    {
        try { effect.OnImageEffect(image.Color!, result.Color); }
        catch (Exception e)
        {
            Log.Exception(e, effect);
            Drawing.Copy(image.Color!, result.Color);
        }
        if (image != scene) temporaries.Return(image.Color); // the scene's texture still holds the depth
        image = result;
    }

    /// <summary>
    /// Copies an intermediate image to the target, which stays active. Without effects, an image in the camera's own buffers
    /// stays there.
    /// </summary>
    void EndImage()
    {
        if (temporaries.Holds(image.Color))
        {
            Engine.Current.Blitter.Copy(image.Color!, target);
            image = target;
        }
        if (image == target && scene != target) Device.CopyDepths(scene, target);
        Device.SetTarget(image);
    }

    RenderTexture CopyOf(in DrawTarget source)
    {
        var copy = temporaries.Borrow((int)source.Area.Width, (int)source.Area.Height);
        Device.CopyPixels(source.Color, source.Area, copy);
        return copy;
    }

    static bool HasEffects(GameObject holder)
    {
        if ((holder.HandledCalls & Calls.ImageEffect) == 0) return false;
        foreach (var component in holder.Components)
            if (Handles(component, Calls.ImageEffect)) return true;
        return false;
    }

    static bool Handles(Component component, Calls call) => component is ScriptBehaviour { Running: true } script && (script.EngineCalls & call) != 0;
}
