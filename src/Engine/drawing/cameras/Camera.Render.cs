/*
 * Renders one camera into its target, by way of a borrowed picture where several samples, a wider
 * colour range or image effects call for one. Render tells the scripts around culling, picks the
 * path and draws; EndPicture then runs the effects and brings the result into the target. A camera
 * that clears nothing draws straight into the target, and its effects work on a copy taken
 * afterwards. Borrowed pictures have one holder at a time, who returns them or passes them on.
 */
using System.Numerics;

namespace EbonEngine;

partial class Camera
{
    static readonly PropertyId
        viewId = "_View", projectionId = "_Projection", viewProjectionId = "_ViewProjection",
        placeId = "_CameraPosition", timeId = "_Time", screenId = "_ScreenSize";

    /// <summary>Draws now, also while disabled. Scripts may change target and materials up to the step before drawing.</summary>
    public void Render()
    {
        if (IsEmpty(PixelArea)) return;
        var cameras = Engine.Current.Cameras;
        var device = Engine.Current.Device;
        var list = cameras.Begin(this, out var outer);
        try
        {
            Tell(Calls.BeforeCulling);
            list.Collect(this);
            Tell(Calls.BeforeRender);
            list.SortAndMerge(this);

            var (target, area) = (Target.OrNull(), PixelArea);
            // Asked again because scripts may have changed target or viewport since the first
            // check. Returning here still runs the finally block.
            if (IsEmpty(area)) return;
            // What is not wiped is gone on with, depths included, and those only the target has.
            bool goesOn = Clear == ClearMode.Nothing, effects = Hears(Calls.ImageEffect), apart = !goesOn && (Samples > 1 || Hdr || effects);
            var picture = apart ? BeginPicture(target, area) : target;
            var place = apart ? new(0, 0, area.Width, area.Height) : area;
            device.SetTarget(picture, place);
            device.Clear(Clear, Background);
            SetGlobals(place);
            device.Draw(list.Calls, list.Places);
            // Has to come before EndPicture, which returns the picture and its depths with it.
            if (apart && cameras.AnyGoesOn(target)) device.CopyDepths(picture!, target, area);
            if (goesOn && effects) picture = CopyOf(target, area);
            if (apart || goesOn && effects) EndPicture(picture!, target);
            Tell(Calls.AfterRender);
        }
        finally
        {
            list.Forget();
            cameras.End(outer);
        }
    }

    /// <summary>
    /// A side below one pixel would be cut to 0 when a picture is borrowed, and SetGlobals divides
    /// by both sides.
    /// </summary>
    static bool IsEmpty(Rect area) => area is not { Width: >= 1, Height: >= 1 };

    /// <summary>What every shader may read about the camera that draws.</summary>
    internal void SetGlobals(Rect area)
    {
        var globals = Shader.Globals;
        var (view, projection) = (View, Projection);
        globals.Set(viewId, view);
        globals.Set(projectionId, projection);
        globals.Set(viewProjectionId, view * projection);
        globals.Set(placeId, new Vector4(Transform.Position, 1));
        globals.Set(timeId, new Vector4(Time.Now, Time.Delta, 0, 0));
        globals.Set(screenId, new Vector4(area.Width, area.Height, 1 / area.Width, 1 / area.Height));
    }

    /// <summary>A picture apart from the target's: with smooth edges, with a wider range of colours, or for effects to read.</summary>
    RenderTexture BeginPicture(RenderTexture? target, Rect area)
    {
        var (width, height) = ((int)area.Width, (int)area.Height);
        int depthBits = target is { DepthBits: > 0 } ? target.DepthBits : 24;   // alike, so that depths can be copied
        var picture = RenderTexture.Borrow(width, height, Hdr ? TextureFormat.DefaultHdr : TextureFormat.Rgba32, depthBits, Samples);
        // Color wipes everything, so there is nothing to take over. Render does not come here with
        // Nothing, which leaves Depth for the lines below.
        if (Clear == ClearMode.Color) return picture;
        // The colours that the camera does not wipe are taken over.
        var before = CopyOf(target, area);
        Drawing.Copy(before, picture);
        before.Return();
        return picture;
    }

    static RenderTexture CopyOf(RenderTexture? target, Rect area)
    {
        var copy = RenderTexture.Borrow((int)area.Width, (int)area.Height);
        Engine.Current.Device.CopyPixels(target, area, copy);
        return copy;
    }

    /// <summary>Each effect reads what the one before it wrote; the last writes the target.</summary>
    void EndPicture(RenderTexture picture, RenderTexture? target)
    {
        ScriptBehaviour? last = null;
        foreach (var component in GameObject.Components)
        {
            if (component is not ScriptBehaviour { Running: true } script || (script.EngineCalls & Calls.ImageEffect) == 0) continue;
            if (last is not null) picture = Next(last, picture);
            last = script;
        }
        // An effect is told no area, so the last one may write the target itself only if the
        // viewport covers all of it. With two effects and a viewport of half the width, the second
        // writes a third picture, which is then copied into PixelArea.
        bool fills = Viewport == new Vector4(0, 0, 1, 1);
        if (last is not null && fills) Apply(last, picture, target);
        else
        {
            if (last is not null) picture = Next(last, picture);
            Engine.Current.Copier.Copy(picture, target, PixelArea);
        }
        // Next has returned the earlier pictures, so one is left to return here, whether or not an
        // effect ran.
        picture.Return();
        Engine.Current.Device.SetTarget(target, PixelArea);
    }

    /// <summary>
    /// Takes over the picture and returns it, so the caller must go on with the result. Keeping the
    /// format lets a wider range of colours last through the chain.
    /// </summary>
    static RenderTexture Next(ScriptBehaviour effect, RenderTexture picture)
    {
        var next = RenderTexture.Borrow(picture.Width, picture.Height, picture.Format);
        Apply(effect, picture, next);
        picture.Return();
        return next;
    }

    static void Apply(ScriptBehaviour effect, RenderTexture source, RenderTexture? destination)
    {
        // A failing effect is logged and the chain goes on, so the pictures are still returned and
        // the target is set again.
        try { effect.OnImageEffect(source, destination); }
        catch (Exception e) { Log.Exception(e, effect); }
    }

    bool Hears(Calls call)
    {
        // The object's mask gives a quick no; a yes still needs a script that is running.
        if ((GameObject.Heard & call) == 0) return false;
        foreach (var component in GameObject.Components)
            if (component is ScriptBehaviour { Running: true } script && (script.EngineCalls & call) != 0) return true;
        return false;
    }

    void Tell(Calls call) => GameObject.Tell(call);
}
