/*
 * Draws one camera's picture, from culling to the last image effect. Render collects and sorts
 * renderers into the list that Begin hands out, with calls to scripts between the steps, then
 * draws straight into the target or, if a running script hears image effects, into a borrowed
 * picture. ApplyEffects passes that picture from effect to effect and into the target. Begin and
 * End must stay paired, which the finally block sees to even when a step throws.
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
        var cameras = Engine.Current.Cameras;
        var device = Engine.Current.Device;
        var list = cameras.Begin(this, out var outer);
        try
        {
            Tell(Calls.BeforeCulling);
            list.Collect(this);
            Tell(Calls.BeforeRender);
            list.SortAndMerge(this);
            // Asked after the scripts have been told, since they may have switched an effect on or
            // off; the area and target are read below for the same reason.
            bool hasEffects = Hears(Calls.ImageEffect);
            var area = PixelArea;
            var picture = hasEffects ? BeginEffects(area) : Target.OrNull();
            // The borrowed picture is only as large as the area, so drawing starts at its corner:
            // 800 by 600 at (100, 50) becomes (0, 0, 800, 600).
            if (hasEffects) area = new(0, 0, area.Width, area.Height);

            device.SetTarget(picture, area);
            if (!hasEffects || Clear != ClearMode.Nothing) device.Clear(Clear, Background);
            SetGlobals(area);
            device.Draw(list.Calls, list.Places);
            if (hasEffects) ApplyEffects(picture!);
            Tell(Calls.AfterRender);
        }
        finally { cameras.End(outer); }
    }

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

    /// <summary>Effects need a picture of their own to read from; what the camera does not clear is taken over into it.</summary>
    RenderTexture BeginEffects(Rect area)
    {
        var picture = RenderTexture.Borrow((int)area.Width, (int)area.Height, TextureFormat.Rgba32, depthBits: 24);
        if (Clear != ClearMode.Color) Engine.Current.Device.CopyPixels(Target.OrNull(), area, picture);
        return picture;
    }

    /// <summary>Each effect reads what the one before it wrote; the last writes the camera's target.</summary>
    void ApplyEffects(RenderTexture picture)
    {
        // An effect waits here until the next one is found, since its destination depends on
        // whether it is the last. With effects A and B, A writes a borrowed picture, then B reads
        // that and writes the target.
        ScriptBehaviour? pending = null;
        for (int i = 0; i < GameObject.Components.Count; i++)
        {
            if (GameObject.Components[i] is not ScriptBehaviour { Running: true } script || (script.Calls & Calls.ImageEffect) == 0) continue;
            if (pending is not null)
            {
                var next = RenderTexture.Borrow(picture.Width, picture.Height);
                Apply(pending, picture, next);
                picture = next;
            }
            pending = script;
        }
        if (pending is not null) Apply(pending, picture, Target.OrNull());
        Engine.Current.Device.SetTarget(Target.OrNull(), PixelArea);

        static void Apply(ScriptBehaviour effect, RenderTexture source, RenderTexture? destination)
        {
            try { effect.OnImageEffect(source, destination); }
            catch (Exception e) { Log.Exception(e, effect); }
            // Returned even when the effect threw; nothing may read the source after this.
            source.Return();
        }
    }

    bool Hears(Calls call)
    {
        if ((GameObject.Heard & call) == 0) return false;
        for (int i = 0; i < GameObject.Components.Count; i++)
            if (GameObject.Components[i] is ScriptBehaviour { Running: true } script && (script.Calls & call) != 0) return true;
        return false;
    }

    void Tell(Calls call) => GameObject.Tell(call);
}
