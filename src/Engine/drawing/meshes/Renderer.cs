using System.Numerics;

namespace EbonEngine;

public enum ShadowCastingMode { Off, On, TwoSided, ShadowsOnly }

/// <summary>
/// Draws a mesh at its object's transform, with one material per sub-mesh. Without a material it draws nothing. Renderers that share mesh
/// and material are batched.
/// </summary>
public abstract partial class Renderer : Behaviour
{
    [Stored] Material?[] materials = [];
    [Stored] int sortingOrder, lightMapIndex = -1;
    [Stored] Vector4 lightMapPlace = new(1, 1, 0, 0);
    /// <summary>Stored for games to read and set, like <see cref="ReceiveShadows"/>: the engine itself draws no shadows.</summary>
    [Stored] public ShadowCastingMode ShadowCasting = ShadowCastingMode.On;
    [Stored] public bool ReceiveShadows = true;

    // The cached world bounds, and the versions that they were computed from.
    Bounds bounds;
    Mesh? boundsMesh;
    int boundsTransformVersion, boundsMeshVersion;
    internal int SeenFrame = -1;
    internal bool NotifiedVisible;

    /// <summary>The materials, which other renderers may share. Neither getting nor setting copies them.</summary>
    public Material?[] SharedMaterials { get => materials; set => materials = value ?? []; }
    public Material? SharedMaterial { get => materials.Length > 0 ? materials[0] : null; set => SetFirst(value); }

    /// <summary>
    /// A private copy of the first material, made on first access and named with the suffix " (Instance)". A clone of the object keeps
    /// the look that this has when the clone is made.
    /// </summary>
    public Material? Material { get => OwnCopy(0); set => SetFirst(value); }

    /// <summary>Private copies of all materials.</summary>
    public Material?[] Materials
    {
        get
        {
            for (int i = 0; i < materials.Length; i++) OwnCopy(i);
            return [.. materials];
        }
        set => materials = value ?? [];
    }

    /// <summary>Lower values draw first. Takes priority over the material's render queue.</summary>
    public int SortingOrder { get => sortingOrder; set => sortingOrder = value; }

    /// <summary>
    /// An explicit order among transparent renderers of the same sorting order and queue. They draw after those sorted by
    /// distance (null); ties keep creation order.
    /// </summary>
    public int? OrderInQueue { get; set; }

    /// <summary>An index into <see cref="RenderSettings.LightMaps"/>; -1 for none.</summary>
    public int LightMapIndex { get => lightMapIndex; set => lightMapIndex = value; }
    internal Texture? LightMap
    {
        get
        {
            var all = RenderSettings.LightMaps;
            return (uint)lightMapIndex < all.Length ? all[lightMapIndex].OrNull() : null;
        }
    }
    /// <summary>This renderer's region of the light map: scale in x and y, offset in z and w.</summary>
    public Vector4 LightMapPlace
    {
        get => lightMapPlace;
        set
        {
            if (value != lightMapPlace)
            {
                lightMapPlace = value;
                Part = null;
            }
        }
    }

    /// <summary>Set by static batching; see <see cref="StaticParts"/>.</summary>
    internal StaticPart? Part;
    internal (int First, int Count) SubMeshesIn(Mesh mesh) => Part is null ? (0, mesh.SubMeshCount) : (Part.FirstSubMesh, Part.SubMeshCount);

    /// <summary>A combined mesh has the light map's scale and offset baked into its UVs.</summary>
    internal DrawDetail Detail => new(Part is null ? lightMapPlace : new(1, 1, 0, 0), FirstBone);

    /// <summary>The offset of this frame's matrices in the <see cref="BoneBuffer"/>; -1 without bones.</summary>
    internal int FirstBone = -1;
    internal virtual int BonesPerVertex => 0;

    /// <summary>Shader properties for this renderer only, which override those of its materials.</summary>
    public PropertySet? Overrides { get; set; }

    /// <summary>A camera has drawn it in this frame or the last.</summary>
    public bool Visible => SeenFrame >= Time.Frame - 1;

    /// <summary>The axis-aligned bounding box in world space.</summary>
    public virtual Bounds Bounds
    {
        get
        {
            if (Mesh.OrNull() is not { } mesh) return new(Transform.Position, Vector3.Zero);
            int transformVersion = Transform.Version;
            if (transformVersion == boundsTransformVersion && ReferenceEquals(mesh, boundsMesh) && mesh.BoundsVersion == boundsMeshVersion) return bounds;
            boundsTransformVersion = transformVersion;
            boundsMesh = mesh;
            boundsMeshVersion = mesh.BoundsVersion;
            return bounds = mesh.Bounds.Transform(Transform.LocalToWorld);
        }
    }

    internal abstract Mesh? Mesh { get; }
    /// <summary>True for a <see cref="QuadRenderer"/>. Cheaper than a type check, and read for every drawn renderer.</summary>
    internal virtual bool WritesQuads => false;

    internal virtual Matrix4x4 WorldMatrix => Transform.LocalToWorld;

    /// <summary>Called just before a camera draws the renderer, to update view-dependent geometry and bones.</summary>
    internal virtual void Face(Camera camera) { }

    internal override void Join() => Engine.Current.Cameras.Add(this);
    internal override void Leave() => Engine.Current.Cameras.Remove(this);

    Material? OwnCopy(int index)
    {
        if (index >= materials.Length || materials[index].OrNull() is not { } material) return null;
        if (ReferenceEquals(material.Owner, this)) return material;
        // The array itself may be shared too.
        materials = [.. materials];
        return materials[index] = new Material(material) { Name = material.Name + " (Instance)", Owner = this };
    }

    void SetFirst(Material? material) => materials = materials.Length > 1 ? [material, .. materials[1..]] : [material];
}
