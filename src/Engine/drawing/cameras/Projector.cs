using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Projects a texture onto the scene: every renderer in its frustum, except transparent ones with clear parts, is drawn again with
/// its material. The matrix <c>_Projector</c> maps world space to texture coordinates, with the depth from 0 to 1 in z.
/// </summary>
public sealed partial class Projector : Behaviour
{
    static readonly PropertyId matrixId = "_Projector";

    [Stored] public float Near = 0.1f, Far = 100, FieldOfView = 60, Aspect = 1, OrthographicSize = 10;
    [Stored] public bool Orthographic;
    [Stored] public Material? Material;
    /// <summary>A mask of the layers that do not receive the projection.</summary>
    [Stored] public int IgnoredLayers;

    Frustum frustum;

    internal PropertySet Values { get; } = new();

    internal override void Join() => Engine.Current.Cameras.Projectors.Add(this);
    internal override void Leave() => Engine.Current.Cameras.Projectors.Remove(this);

    /// <summary>Updates the frustum and the matrix. Call before <see cref="Reaches"/>.</summary>
    internal void Aim()
    {
        var viewProjection = Camera.ViewFrom(Transform) * Camera.Lens(Orthographic, OrthographicSize, FieldOfView, Aspect, Near, Far);
        frustum = new(viewProjection);
        var toUv = Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0.5f);
        var matrix = viewProjection * toUv;
        if (Values.GetMatrix(matrixId) != matrix || Values.Count == 0) Values.Set(matrixId, matrix);
    }

    internal bool Reaches(Renderer renderer) => (IgnoredLayers & 1 << renderer.GameObject.Layer) == 0 && frustum.Sees(renderer.Bounds);
}
