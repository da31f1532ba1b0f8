using System.Numerics;

namespace EbonEngine;

/// <summary>
/// One drawing of one camera: <see cref="Run"/> reads as the list of its steps. A camera may draw while another one
/// does, so each level of that has a pass of its own, which is used again and again.
/// </summary>
sealed partial class CameraPass
{
    static readonly PropertyId timeId = "_Time";

    readonly DrawList list = new();
    Camera camera = null!;
    /// <summary>Where the finished picture goes.</summary>
    DrawTarget target;
    /// <summary>Where it is made: in the target itself, in the camera's own buffers, or in a borrowed texture.</summary>
    DrawTarget picture;
    bool borrowed;

    /// <summary>Who draws; nobody in between.</summary>
    public Camera? Camera => camera;

    public void Run(Camera camera)
    {
        this.camera = camera;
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
        ReturnLent();
        if (borrowed) picture.Color!.Return();   // something has failed on the way
        camera = null!;
        target = default;
        picture = default;
        borrowed = false;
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
        if (camera.ColorBuffer.OrNull() is { } colors) picture = new(colors, camera.AreaIn(colors), camera.DepthBuffer.OrNull());
        // A camera that clears nothing needs the depths of its target, so it draws into the target itself.
        else if (drawsApart && !keepsPicture) BorrowPicture();
        else picture = target;

        Device.SetTarget(picture);
        Device.Clear(camera.Clear, camera.Background);
    }

    /// <summary>A texture apart from the target: with smooth edges, with a wider range of colours, or for effects to read.</summary>
    void BorrowPicture()
    {
        int depthBits = target.Color is { DepthBits: > 0 } color ? color.DepthBits : 24;   // alike, so that depths can be copied
        var format = camera.Hdr ? TextureFormat.DefaultHdr : TextureFormat.Rgba32;
        var texture = RenderTexture.Borrow((int)target.Area.Width, (int)target.Area.Height, format, depthBits, camera.Samples);
        (picture, borrowed) = (DrawTarget.Whole(texture), true);
        if (camera.Clear == ClearMode.Color) return;
        // The colours that the camera does not clear are taken over.
        var before = CopyOf(target);
        Drawing.Copy(before, texture);
        before.Return();
    }

    void DrawScene()
    {
        Shader.Globals.Set(timeId, new Vector4(Time.Now, Time.Delta, 0, 0));
        CameraView.Current = CameraView.Of(camera, picture.Area);
        Device.Draw(list.Calls, list.Places, list.Details);
        if (borrowed && Engine.Current.Cameras.AnyKeepsPicture(target.Color)) Device.CopyDepths(picture.Color!, target);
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
        if (!isTextureOfItsOwn) (picture, borrowed) = (DrawTarget.Whole(CopyOf(picture)), true);
    }

    DrawTarget BorrowNext() => DrawTarget.Whole(RenderTexture.Borrow(picture.Color!.Width, picture.Color.Height, picture.Color.Format));

    /// <summary>The effect's result becomes the picture. One that fails hands on what it was given.</summary>
    void Apply(ScriptBehaviour effect, in DrawTarget result)
    {
        try { effect.OnImageEffect(picture.Color!, result.Color); }
        catch (Exception e)
        {
            Log.Exception(e, effect);
            Drawing.Copy(picture.Color!, result.Color);
        }
        if (borrowed) picture.Color!.Return();
        (picture, borrowed) = (result, result != target);
    }

    /// <summary>Brings a picture that was made apart to its target, which stays active.</summary>
    void EndPicture()
    {
        if (borrowed)
        {
            Engine.Current.Copier.Copy(picture.Color!, target);
            picture.Color!.Return();
            (picture, borrowed) = (target, false);
        }
        Device.SetTarget(picture);
    }

    static RenderTexture CopyOf(in DrawTarget source)
    {
        var copy = RenderTexture.Borrow((int)source.Area.Width, (int)source.Area.Height);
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
