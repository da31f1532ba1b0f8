namespace EbonEngine;

/// <summary>The buffers that were added to the camera, and what they have borrowed.</summary>
partial class CameraPass
{
    /// <summary>Copies of the camera's picture have no name.</summary>
    readonly List<(PropertyId Name, RenderTexture Texture)> lent = [];

    void RunCommands(CameraEvent when)
    {
        var buffers = camera.Commands;
        if (buffers.Count == 0) return;
        for (int i = 0; i < buffers.Count; i++)
        {
            if (buffers[i].When != when) continue;
            try { buffers[i].Buffer.Run(this); }
            catch (Exception e) { Log.Exception(e, camera); }
            Device.SetTarget(picture);
        }
    }

    void ReturnLent()
    {
        foreach (var (_, texture) in lent) texture.Return();
        lent.Clear();
    }

    public void Lend(PropertyId name, RenderTexture texture)
    {
        TakeBack(name);
        lent.Add((name, texture));
        Shader.Globals.Set(name, texture);
    }

    public void TakeBack(PropertyId name)
    {
        for (int i = 0; i < lent.Count; i++)
        {
            if (lent[i].Name != name) continue;
            lent[i].Texture.Return();
            lent.RemoveAt(i);
            return;
        }
    }

    public void Copy(CommandTarget source, CommandTarget target, Material? material, int pass)
    {
        var destination = TargetOf(target);
        Engine.Current.Copier.Copy(TextureOf(source, destination.Color), destination, material, pass);
    }

    /// <summary>A borrowed texture that was given back, or a destroyed one, is taken for the camera's picture.</summary>
    public DrawTarget TargetOf(CommandTarget target) => Find(target) is RenderTexture texture ? DrawTarget.Whole(texture) : picture;

    /// <param name="drawnInto">What is read cannot be drawn into at the same time.</param>
    public Texture TextureOf(CommandTarget source, RenderTexture? drawnInto = null)
    {
        if (Find(source) is { } texture) return texture;
        bool isReadable = picture.Color is not null && !ReferenceEquals(picture.Color, drawnInto) && picture.Area == Drawing.AreaOf(picture.Color);
        if (isReadable) return picture.Color!;
        var copy = CopyOf(picture);
        lent.Add((default, copy));
        return copy;
    }

    Texture? Find(CommandTarget target)
    {
        if (target.Texture != null) return target.Texture;
        foreach (var (name, texture) in lent)
            if (name == target.Borrowed && name != default) return texture;
        return null;
    }
}
