/*
 * Runs a camera's recorded commands at one point of its render and resolves the targets they name
 * to textures. Each buffer calls back into this pass, whose methods share the list of lent
 * textures and the current image. A lent texture outlives its buffer, so later buffers of the same
 * render can use it until it is taken back or the pass ends.
 */
namespace EbonEngine;

/// <summary>Runs the camera's command buffers and tracks their temporary textures.</summary>
partial class CameraPass
{
    readonly List<(PropertyId Name, RenderTexture Texture)> lent = [];

    void RunCommands(CameraEvent when)
    {
        RunCommands(when, camera.Commands);
        if (camera.Shot is { } shot) RunCommands(when, shot.Commands);   // the camera whose view this one shows
    }

    void RunCommands(CameraEvent when, List<(CameraEvent When, CommandBuffer Buffer)> buffers)
    {
        if (buffers.Count == 0) return;
        // Indexed, because a buffer may run scripts that change this list, which would make an
        // enumerator throw.
        for (int i = 0; i < buffers.Count; i++)
        {
            if (buffers[i].When != when) continue;
            try { buffers[i].Buffer.Run(this); }
            catch (Exception e) { Log.Exception(e, camera); }
            // Done after a failure too, so that the next buffer or step starts on the camera's
            // image.
            Device.SetTarget(image);
        }
    }

    public void Lend(PropertyId name, int width, int height, TextureFormat format, int depthBits, int samples, FilterMode filter)
    {
        // Keeps each name in the list at most once; TakeBack stops at its first match.
        TakeBack(name);
        var texture = temporaries.Borrow(width, height, format, depthBits, samples);
        texture.Filter = filter;
        lent.Add((name, texture));
        Shader.Globals.Set(name, texture);
    }

    public void TakeBack(PropertyId name)
    {
        for (int i = 0; i < lent.Count; i++)
        {
            if (lent[i].Name != name) continue;
            temporaries.Return(lent[i].Texture);
            lent.RemoveAt(i);
            return;
        }
    }

    public void Copy(CommandTarget source, CommandTarget target, Material? material, int pass)
    {
        var destination = TargetOf(target);
        // Passing the destination makes a copy of the image onto itself read from a duplicate.
        Engine.Current.Blitter.Copy(TextureOf(source, destination.Color), destination, material, pass);
    }

    /// <summary>A returned or destroyed texture resolves to the camera's current image.</summary>
    public DrawTarget TargetOf(CommandTarget target) => Find(target) is RenderTexture texture ? DrawTarget.Whole(texture) : image;

    /// <param name="drawnInto">The destination. A texture cannot be sampled while it is the render target, so it is copied.</param>
    public Texture TextureOf(CommandTarget source, RenderTexture? drawnInto = null)
    {
        if (Find(source) is { } texture) return texture;
        // The window has no texture to sample, and an image covering half of its texture would
        // bring the other half along, so both are copied.
        bool isReadable = image.Color is not null && !ReferenceEquals(image.Color, drawnInto) && image.Area == Drawing.AreaOf(image.Color);
        return isReadable ? image.Color! : CopyOf(image);
    }

    Texture? Find(CommandTarget target)
    {
        if (target.Texture != null) return target.Texture;
        foreach (var (name, texture) in lent)
            if (name == target.Borrowed) return texture;
        return null;
    }
}
