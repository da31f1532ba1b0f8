using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Pictures;

/// <summary>Helpers that the demo scenes are built with.</summary>
public static class Props
{
    public static Camera AddCamera(Vector3 position, Vector3 euler, Color background)
    {
        var camera = new GameObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.Position = position;
        camera.Transform.EulerAngles = euler;
        camera.Background = background;
        camera.Samples = 4;
        return camera;
    }

    /// <summary>An orthographic camera; <paramref name="size"/> is half the view's height.</summary>
    public static Camera AddFlatCamera(float size, Color background)
    {
        var camera = AddCamera(new(0, 0, -10), Vector3.Zero, background);
        camera.Orthographic = true;
        camera.OrthographicSize = size;
        return camera;
    }

    /// <summary>Starts a fresh shader registry with some of the client's shaders, as a game's shader bundle would fill it.</summary>
    public static void UseClientShaders(Func<string, bool> wanted)
    {
        ClientShaders.Offer();
        ShaderManager.DestroyInstance();
        foreach (string name in ClientShaders.Texts.SelectMany(static shader => Shader.NamesIn(shader.Text)).Where(wanted))
            ShaderManager.Instance.AddShader(Shader.Find(name));
    }

    public static void AddSun(Vector3 euler, Color color, float intensity = 1)
    {
        var sun = new GameObject("Sun").Add<Light>();
        sun.Transform.EulerAngles = euler;
        sun.Color = color;
        sun.Intensity = intensity;
    }

    public static GameObject Add(Mesh mesh, Material material, Vector3 position, Vector3? scale = null, Vector3? euler = null)
    {
        var prop = new GameObject(mesh.Name);
        prop.Transform.Position = position;
        prop.Transform.LocalScale = scale ?? Vector3.One;
        prop.Transform.EulerAngles = euler ?? Vector3.Zero;
        prop.Add<MeshFilter>().Mesh = mesh;
        prop.Add<MeshRenderer>().SharedMaterial = material;
        return prop;
    }

    public static Material Paint(string shader, Color color, Texture? texture = null)
    {
        var material = new Material(Shader.Find(shader)) { Color = color };
        if (texture is not null) material.MainTexture = texture;
        return material;
    }

    /// <summary>A procedural texture from a function of u and v, each from 0 to 1.</summary>
    public static Texture Draw(int size, Func<float, float, Color> color, bool mipmaps = false)
    {
        var texture = new Texture(size, size, TextureFormat.Rgba32, mipmaps) { Filter = FilterMode.Trilinear, Anisotropy = 8 };
        var pixels = texture.GetPixels();
        for (int y = 0; y < size; y++)
            for (int x = 0; x < size; x++)
                TextureFormat.Rgba32.Write(color((x + 0.5f) / size, (y + 0.5f) / size), pixels, y * size + x);
        texture.Apply();
        return texture;
    }

    /// <summary>A soft radial alpha falloff, for blob shadows and glows.</summary>
    public static Texture SoftSpot() => Draw(64, (x, y) =>
    {
        float near = 1 - Math.Clamp(Vector2.Distance(new(x, y), new(0.5f, 0.5f)) * 2, 0, 1);
        return new(1, 1, 1, near * near * (3 - 2 * near));
    });
}
