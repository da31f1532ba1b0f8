using System.Numerics;
using EbonEngine;
using SkiaSharp;

namespace Packer;

/// <summary>
/// Renders a mesh into a sprite in software, tilted like the characters of a 2D map and lit by a sun from the upper left. Geometry
/// below y = 0 is clipped.
/// </summary>
sealed class MeshSprite
{
    /// <summary>Supersampling: samples along each side of a pixel.</summary>
    const int Samples = 3;
    /// <summary>In world units. A mesh below the step height neither blocks nor occludes; parts above the clearance do not block.</summary>
    const float StepHeight = 0.5f, Clearance = 1.2f;
    const int LargestSide = 2048;

    static readonly Vector3 toSun = Vector3.Normalize(new(-0.58f, 0.66f, -0.48f));
    static readonly Vector3 sunlight = new(0.52f, 0.47f, 0.36f), skyLight = new(0.62f, 0.66f, 0.75f), groundLight = new(0.60f, 0.56f, 0.52f);

    readonly Vector3[] positions, normals;
    readonly Color32[] colors;
    readonly int[] triangles;
    readonly float sin, cos;
    readonly int pixels;
    readonly SKRectI bounds, shadowBounds;
    /// <summary>The shadow map: for each point of the ground, the greatest height at which the mesh blocks the sun's ray to it.</summary>
    readonly Lazy<DepthRaster> shadowMap;

    MeshSprite(Mesh mesh, Matrix4x4 transform, float tilt, int pixels)
    {
        positions = Array.ConvertAll(mesh.Vertices, position => Vector3.Transform(position, transform));
        normals = Array.ConvertAll(mesh.GetStream<Vector3>(VertexStream.Normal).ToArray(), normal => Vector3.TransformNormal(normal, transform));
        colors = mesh.GetStream<Color32>(VertexStream.Color).ToArray();
        triangles = [.. Enumerable.Range(0, mesh.SubMeshCount).SelectMany(part => mesh.GetTriangles(part).ToArray())];
        (sin, cos) = MathF.SinCos(float.DegreesToRadians(tilt));
        this.pixels = pixels;
        bounds = BoundsOf(OnScreen);
        shadowBounds = BoundsOf(FromSun);
        shadowMap = new(() => Rasterize(FromSun, shadowBounds));
    }

    /// <param name="tilt">Degrees; 90 is a view from the side.</param>
    /// <param name="pixels">Pixels per world unit.</param>
    public static MapSprite Create(Mesh mesh, Matrix4x4 transform, float tilt, int pixels, SourceLine line)
    {
        var view = new MeshSprite(mesh, transform, tilt, pixels);
        if (Math.Max(view.bounds.Width, view.bounds.Height) > LargestSide)
            throw line.Error($"the mesh '{mesh.Name}' is more than {LargestSide} pixels wide or high");
        bool stands = view.positions.Max(static position => position.Y) > StepHeight;
        var shadow = view.shadowBounds;
        return new(view.bounds, new(view.Render), stands ? view.Footprint() : SKRect.Empty)
        {
            Occludes = stands,
            Shadow = (new SKRect(shadow.Left, shadow.Top * view.cos, shadow.Right, shadow.Bottom * view.cos), new(view.RenderShadow)),
        };
    }

    // Both projections return x and y in pixels (right and down), and a depth that grows towards the viewer.
    Vector3 OnScreen(Vector3 at) => new(at.X * pixels, -(at.Y * sin + at.Z * cos) * pixels, at.Y * cos - at.Z * sin);

    Vector3 FromSun(Vector3 at)
    {
        var onGround = at - toSun * (at.Y / toSun.Y);
        return new(onGround.X * pixels, -onGround.Z * pixels, at.Y);
    }

    SKRect Footprint()
    {
        var low = Array.FindAll(positions, static position => position.Y < Clearance);
        if (low.Length == 0) return SKRect.Empty;
        var (min, max) = (low.Aggregate(Vector3.Min), low.Aggregate(Vector3.Max));
        var box = new SKRect(min.X, -max.Z * cos, max.X, -min.Z * cos);
        // A cell that is barely touched stays free.
        box.Inflate(-Math.Min(0.3f, box.Width * 0.49f), -Math.Min(0.3f, box.Height * 0.49f));
        return box;
    }

    SKRectI BoundsOf(Func<Vector3, Vector3> project)
    {
        var points = Array.ConvertAll(positions, at => project(at));
        var (min, max) = (points.Aggregate(Vector3.Min), points.Aggregate(Vector3.Max));
        return new((int)MathF.Floor(min.X) - 1, (int)MathF.Floor(min.Y) - 1, (int)max.X + 2, (int)max.Y + 2);
    }

    DepthRaster Rasterize(Func<Vector3, Vector3> project, SKRectI area) =>
        new(area.Width * Samples, area.Height * Samples, Array.ConvertAll(positions, at => InSamples(project(at), area)), triangles);

    static Vector3 InSamples(Vector3 point, SKRectI area) => new((point.X - area.Left) * Samples, (point.Y - area.Top) * Samples, point.Z);

    SKImage Render()
    {
        var raster = Rasterize(OnScreen, bounds);
        return Resolve(bounds.Size, (x, y) => raster.Hit(x, y) is var (triangle, weights) ? Shade(triangle, weights) : Vector4.Zero);
    }

    SKImage RenderShadow() => Resolve(shadowBounds.Size, (x, y) => shadowMap.Value.DepthAt(x, y) > 0.02f ? Vector4.UnitW : Vector4.Zero);

    Vector4 Shade(int triangle, Vector3 weights)
    {
        // A triangle is known by the index of its first corner.
        var (a, b, c) = (triangles[triangle], triangles[triangle + 1], triangles[triangle + 2]);
        var at = positions[a] * weights.X + positions[b] * weights.Y + positions[c] * weights.Z;
        if (at.Y < -0.01f) return Vector4.Zero;
        var normal = Vector3.Normalize(normals[a] * weights.X + normals[b] * weights.Y + normals[c] * weights.Z);
        var color = Rgb(colors[a]) * weights.X + Rgb(colors[b]) * weights.Y + Rgb(colors[c]) * weights.Z;

        // The offset along the normal avoids shadow acne.
        var underSun = InSamples(FromSun(at + normal * 0.04f), shadowBounds);
        bool isLit = shadowMap.Value.DepthAt((int)underSun.X, (int)underSun.Y) <= underSun.Z + 0.03f;
        var light = Vector3.Lerp(groundLight, skyLight, normal.Y * 0.5f + 0.5f) + sunlight * (isLit ? Math.Max(Vector3.Dot(normal, toSun), 0) : 0);
        float nearGround = 0.18f * (1 - Math.Abs(normal.Y)) * Math.Max(1 - at.Y / 0.7f, 0);
        return new(Vector3.Min(color * light * (1 - nearGround), Vector3.One), 1);

        static Vector3 Rgb(Color32 color) => new Vector3(color.R, color.G, color.B) / 255;
    }

    /// <summary>Averages the samples of each pixel, which are premultiplied colours.</summary>
    static SKImage Resolve(SKSizeI size, Func<int, int, Vector4> sample)
    {
        byte[] bytes = new byte[size.Width * size.Height * 4];
        Parallel.For(0, size.Height, y =>
        {
            for (int x = 0; x < size.Width; x++)
            {
                var sum = Vector4.Zero;
                for (int i = 0; i < Samples * Samples; i++) sum += sample(x * Samples + i % Samples, y * Samples + i / Samples);
                for (int channel = 0; channel < 4; channel++)
                    bytes[(y * size.Width + x) * 4 + channel] = (byte)(sum[channel] * 255 / (Samples * Samples) + 0.5f);
            }
        });
        return SKImage.FromPixelCopy(new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Premul), bytes);
    }
}
