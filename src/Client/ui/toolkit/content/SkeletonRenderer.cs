using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Draws a 2D skeleton's mesh with copies of its materials, so that a render queue, clip region or shader override affects only this
/// instance.
/// </summary>
[Requires<MeshFilter>, Requires<MeshRenderer>]
public partial class SkeletonRenderer : ScriptBehaviour
{
    static readonly PropertyId clipRange = "_ClipRange0", clipArgs = "_ClipArgs0";

    MeshRenderer render = null!;
    /// <summary>The source materials, which are never modified.</summary>
    [Stored] Material?[] poseMaterials = [];
    private protected Material?[] PoseMaterials => poseMaterials;
    /// <summary>The renderer's private copies, which scripts reach as its <see cref="Renderer.Material"/>.</summary>
    Material?[] renderMaterials = [];
    bool poseMaterialsChanged = true, MaterialsDirty;
    Shader? puppetShader;
    int rq = 3000;

    /// <summary>Whether the two clip values below are applied.</summary>
    internal bool cliped { get; set => Change(ref field, value); }
    internal Vector4 ClipRange0 { get; set => Change(ref field, value); }
    internal Vector4 ClipArgs0 { get; set => Change(ref field, value); }

    /// <summary>Overrides the shader of all materials; null keeps their own.</summary>
    public Shader? PuppetShader { get => puppetShader.OrNull(); set => Change(ref puppetShader, value); }
    public int renderQueue { get => rq; set => Change(ref rq, value); }

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MaterialsDirty = true;
    }

    protected override void OnCreated()
    {
        render = Get<MeshRenderer>()!;
        if (poseMaterials.Length == 0) poseMaterials = render.SharedMaterials;
        else render.SharedMaterials = poseMaterials;   // a copy has the materials of the other one, which will destroy them
    }

    /// <summary>Sets the posed mesh, with one material for each submesh.</summary>
    internal void ShowPose(Mesh? mesh, Material?[] materials)
    {
        Get<MeshFilter>()!.Mesh = mesh;
        if (materials.AsSpan().SequenceEqual(poseMaterials)) return;
        render.SharedMaterials = poseMaterials = materials;
        poseMaterialsChanged = true;
    }

    protected override void OnLateUpdate()
    {
        if (poseMaterialsChanged) CopyMaterials();
        UpdateMaterialProp();
    }

    void CopyMaterials()
    {
        poseMaterialsChanged = false;
        if (poseMaterials.Length == 0) poseMaterials = render.SharedMaterials;
        DestroyCopies();
        renderMaterials = render.Materials;
        MaterialsDirty = true;
    }

    /// <summary>
    /// Applies shader, render queue and clipping now instead of in the frame's late update. A new skeleton takes them only at the end of
    /// its first frame.
    /// </summary>
    public void UpdateMaterialProp()
    {
        if (!MaterialsDirty) return;
        MaterialsDirty = false;
        if (renderMaterials.Length > 0) renderMaterials = render.Materials;   // a script may have set others
        for (int i = 0; i < renderMaterials.Length; i++)
        {
            if (renderMaterials[i].OrNull() is not { } copy) continue;
            copy.Shader = PuppetShader ?? poseMaterials.ElementAtOrDefault(i)?.Shader ?? copy.Shader;
            copy.RenderQueue = rq;
            if (!cliped) continue;
            copy.Set(clipRange, ClipRange0);
            copy.Set(clipArgs, ClipArgs0);
        }
    }

    void DestroyCopies()
    {
        foreach (var copy in renderMaterials) DestroyNow(copy);
    }

    protected override void OnDestroyed() => DestroyCopies();
}
