using System.Numerics;

namespace EbonEngine;

/// <summary>
/// One drawing of one camera: <see cref="Run"/> reads as the list of its steps. A camera may draw while another one
/// does, so each level of that has a pass of its own, which is used again and again.
/// When the picture reaches the target, the scene's depth and stencil reach it too, wherever the scene was drawn: any
/// later camera that clears nothing can rely on them.
/// </summary>
sealed partial class CameraPass
{
    static readonly PropertyId timeId = "_Time";

    readonly DrawList list = new();
    Camera camera = null!;
    /// <summary>Where the finished picture goes.</summary>
    DrawTarget target;
    /// <summary>Where the scene is drawn: in the target itself, in the camera's own buffers, or in a borrowed texture.</summary>
    DrawTarget scene;
    /// <summary>Where the colours are now: first with the scene, then in the result of each image effect.</summary>
    DrawTarget picture;
    TemporaryTargets temporaries;

    /// <summary>Who draws; nobody in between.</summary>
    public Camera? Camera => camera;

    public void Run(Camera camera)
    {
        this.camera = camera;
        temporaries = TemporaryTargets.Begin();
        Tell(Calls.BeforeCulling);
        list.Collect(camera);
        Tell(Calls.BeforeRender);
        list.SortAndMerge(camera);
        if (!ChooseTarget()) return;
        BeginPicture();
        DrawScene();
        RunCommands(CameraEvent.AfterTransparent);
        RunCommands(CameraEvent.BeforeImageEffects);
        ApplyImageEffects();
        EndPicture();
        Tell(Calls.AfterRender);
    }

    /// <summary>Holds on to nothing that was drawn.</summary>
    public void End()
    {
        list.Forget();
        lent.Clear();
        temporaries.Dispose();
        camera = null!;
        target = scene = picture = default;
    }

    static GraphicsDevice Device => Engine.Current.Device;
    void Tell(Calls call) => camera.GameObject.Tell(call);

    /// <summary>False when there is nothing to draw into: scripts may have changed the target up to now.</summary>
    bool ChooseTarget()
    {
        target = new(camera.Target.OrNull(), camera.PixelArea);
        return target.Area is { Width: >= 1, Height: >= 1 };
    }

    void BeginPicture()
    {
        bool keepsPicture = camera.Clear == ClearMode.Nothing;
        bool drawsApart = camera.Samples > 1 || camera.Hdr || camera.DrawsApart || HasEffects();
        if (camera.ColorBuffer.OrNull() is { } colors) scene = new(colors, camera.AreaIn(colors), camera.DepthBuffer.OrNull());
        // A camera that clears nothing needs the depths of its target, so it draws into the target itself.
        else if (drawsApart && !keepsPicture) scene = BorrowScene();
        else scene = target;

        picture = scene;
        Device.SetTarget(picture);
        Device.Clear(camera.Clear, camera.Background);
    }

    /// <summary>A texture apart from the target: with smooth edges, with a wider range of colours, or for effects to read.</summary>
    DrawTarget BorrowScene()
    {
        var format = camera.Hdr ? TextureFormat.DefaultHdr : TextureFormat.Rgba32;
        // Depths cannot be copied between two different numbers of samples.
        int samples = camera.Samples > 1 && target.Color is { Samples: > 1 } smooth ? smooth.Samples : camera.Samples;
        var texture = temporaries.Borrow((int)target.Area.Width, (int)target.Area.Height, format, depthBits: 24, samples);
        if (camera.Clear != ClearMode.Color)
        {
            // The colours that the camera does not clear are taken over.
            var before = CopyOf(target);
            Drawing.Copy(before, texture);
            temporaries.Return(before);
        }
        return DrawTarget.Whole(texture);
    }

    void DrawScene()
    {
        Shader.Globals.Set(timeId, new Vector4(Time.Now, Time.Delta, 0, 0));
        CameraView.Current = CameraView.Of(camera, picture.Area);
        Device.Draw(list.Calls, list.Places, list.Details);
    }

    /// <summary>Each effect reads what the one before it wrote; the last writes the target.</summary>
    void ApplyImageEffects()
    {
        ScriptBehaviour? effect = null;
        foreach (var component in camera.GameObject.Components)
        {
            if (!Hears(component, Calls.ImageEffect)) continue;
            if (effect is null) TakeSource();
            else Apply(effect, BorrowNext());
            effect = (ScriptBehaviour)component;
        }
        if (effect is null) return;
        bool fillsTarget = target.Area == Drawing.AreaOf(target.Color);
        if (fillsTarget) Apply(effect, target);
        else Apply(effect, BorrowNext());
    }

    /// <summary>Effects read a texture, and never the one that they write.</summary>
    void TakeSource()
    {
        bool isTextureOfItsOwn = picture.Color is not null && picture != target && picture.Area == Drawing.AreaOf(picture.Color);
        if (!isTextureOfItsOwn) picture = DrawTarget.Whole(CopyOf(picture));
    }

    DrawTarget BorrowNext() => DrawTarget.Whole(temporaries.Borrow(picture.Color!.Width, picture.Color.Height, picture.Color.Format));

    /// <summary>The effect's result becomes the picture. One that fails hands on what it was given.</summary>
    void Apply(ScriptBehaviour effect, in DrawTarget result)
    {
        try { effect.OnImageEffect(picture.Color!, result.Color); }
        catch (Exception e)
        {
            Log.Exception(e, effect);
            Drawing.Copy(picture.Color!, result.Color);
        }
        if (picture != scene) temporaries.Return(picture.Color);   // the scene's texture still holds the depths
        picture = result;
    }

    /// <summary>Brings a picture that was made apart to its target, which stays active. Without effects, the camera's own buffers keep it.</summary>
    void EndPicture()
    {
        if (temporaries.Holds(picture.Color))
        {
            Engine.Current.Copier.Copy(picture.Color!, target);
            picture = target;
        }
        if (picture == target && scene != target) Device.CopyDepths(scene, target);
        Device.SetTarget(picture);
    }

    RenderTexture CopyOf(in DrawTarget source)
    {
        var copy = temporaries.Borrow((int)source.Area.Width, (int)source.Area.Height);
        Device.CopyPixels(source.Color, source.Area, copy);
        return copy;
    }

    bool HasEffects()
    {
        if ((camera.GameObject.Heard & Calls.ImageEffect) == 0) return false;
        foreach (var component in camera.GameObject.Components)
            if (Hears(component, Calls.ImageEffect)) return true;
        return false;
    }

    static bool Hears(Component component, Calls call) => component is ScriptBehaviour { Running: true } script && (script.EngineCalls & call) != 0;
}
