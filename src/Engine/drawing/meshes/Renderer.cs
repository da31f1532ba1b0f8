using System.Numerics;

namespace EbonEngine;

public enum ShadowCastingMode { Off, On, TwoSided, ShadowsOnly }

/// <summary>
/// Something to draw at an object's place, with one material for each sub-mesh. Renderers that are left with the same
/// mesh and material are drawn together.
/// </summary>
public abstract partial class Renderer : Behaviour
{
    [Stored] Material?[] materials = [];
    [Stored] int sortingOrder, lightMapIndex = -1;
    [Stored] Vector4 lightMapPlace = new(1, 1, 0, 0);
    /// <summary>Stored for games to read and set, like <see cref="ReceiveShadows"/>: the engine itself draws no shadows.</summary>
    [Stored] public ShadowCastingMode ShadowCasting = ShadowCastingMode.On;
    [Stored] public bool ReceiveShadows = true;

    // The box of the last look, and what it was computed from.
    Bounds bounds;
    Mesh? boundsMesh;
    int boundsPlace, boundsMeshVersion;
    internal int SeenFrame = -1;
    internal bool ToldVisible;

    /// <summary>The materials that other renderers may use, too. Replacing the list copies none of them.</summary>
    public Material?[] SharedMaterials { get => materials; set => materials = value ?? []; }
    public Material? SharedMaterial { get => materials.Length > 0 ? materials[0] : null; set => SetFirst(value); }

    /// <summary>This renderer's own copy, made when it is first read and named with the suffix " (Instance)".</summary>
    public Material? Material { get => OwnCopy(0); set => SetFirst(value); }

    /// <summary>Own copies of all materials.</summary>
    public Material?[] Materials
    {
        get
        {
            for (int i = 0; i < materials.Length; i++) OwnCopy(i);
            return [.. materials];
        }
        set => materials = value ?? [];
    }

    /// <summary>Comes before the render queue of the materials.</summary>
    public int SortingOrder { get => sortingOrder; set => sortingOrder = value; }

    /// <summary>
    /// The place among transparent things of the same sorting order and queue. Those that have one come after those that
    /// leave it to their distance, and equals keep the order of their making.
    /// </summary>
    public int? OrderInQueue { get; set; }

    /// <summary>Which of <see cref="RenderSettings.LightMaps"/> lies on the surface; -1 for none.</summary>
    public int LightMapIndex { get => lightMapIndex; set => lightMapIndex = value; }
    internal Texture? LightMap
    {
        get
        {
            var all = RenderSettings.LightMaps;
            return (uint)lightMapIndex < all.Length ? all[lightMapIndex].OrNull() : null;
        }
    }
    /// <summary>The part of the light map that is this renderer's: scale in x and y, offset in z and w.</summary>
    public Vector4 LightMapPlace
    {
        get => lightMapPlace;
        set
        {
            if (value != lightMapPlace) (lightMapPlace, Part) = (value, null);
        }
    }

    /// <summary>Set once it has been combined with others that stand still.</summary>
    internal StaticPart? Part;
    internal (int First, int Count) SubMeshesIn(Mesh mesh) => Part is null ? (0, mesh.SubMeshCount) : (Part.FirstSubMesh, Part.SubMeshCount);

    /// <summary>A combined mesh has the place on the light map worked in.</summary>
    internal DrawDetail Detail => new(Part is null ? lightMapPlace : new(1, 1, 0, 0), FirstBone);

    /// <summary>Where this frame's matrices begin in the <see cref="BoneBuffer"/>; -1 for what has no bones.</summary>
    internal int FirstBone = -1;
    /// <summary>How many of them move each vertex.</summary>
    internal virtual int BonesPerVertex => 0;

    /// <summary>Values for this renderer alone, above those of its materials.</summary>
    public PropertySet? Overrides { get; set; }

    /// <summary>A camera has drawn it in this frame or the last.</summary>
    public bool Visible => SeenFrame >= Time.Frame - 1;

    /// <summary>The box around it in the world.</summary>
    public virtual Bounds Bounds
    {
        get
        {
            if (Mesh.OrNull() is not { } mesh) return new(Transform.Position, Vector3.Zero);
            int place = Transform.Version;
            if (place == boundsPlace && ReferenceEquals(mesh, boundsMesh) && mesh.BoundsVersion == boundsMeshVersion) return bounds;
            (boundsPlace, boundsMesh, boundsMeshVersion) = (place, mesh, mesh.BoundsVersion);
            return bounds = mesh.Bounds.Transform(Transform.LocalToWorld);
        }
    }

    internal abstract Mesh? Mesh { get; }
    /// <summary>It is a <see cref="QuadRenderer"/>: asked of everything that is drawn, this is the quicker question.</summary>
    internal virtual bool WritesQuads => false;

    /// <summary>Where the mesh stands in the world.</summary>
    internal virtual Matrix4x4 Place => Transform.LocalToWorld;

    /// <summary>The last moment before a camera draws: for shapes that depend on who looks, and for bones.</summary>
    internal virtual void Face(Camera camera) { }

    internal override void Join() => Engine.Current.Cameras.Add(this);
    internal override void Leave() => Engine.Current.Cameras.Remove(this);

    Material? OwnCopy(int index)
    {
        if (index >= materials.Length || materials[index].OrNull() is not { } material) return null;
        if (ReferenceEquals(material.Owner, this)) return material;
        // The list itself may be shared, too.
        materials = [.. materials];
        return materials[index] = new Material(material) { Name = material.Name + " (Instance)", Owner = this };
    }

    void SetFirst(Material? material) => materials = materials.Length > 1 ? [material, .. materials[1..]] : [material];
}
