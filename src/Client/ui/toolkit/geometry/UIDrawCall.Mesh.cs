/*
 * Turns the quads of a panel's widgets into the single mesh that a draw call renders. For a full
 * rebuild, MakeRoom reserves space, Write appends each widget and UpdateGeometry validates the
 * streams, uploads them and empties them. Write also records on the widget where its vertices lie,
 * and Change later relies on that range to overwrite only this part of the mesh. When that is
 * impossible, Change sets isDirty to request a rebuild.
 */
using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Builds the mesh from the vertex streams of the widgets.</summary>
partial class UIDrawCall
{
    /// <summary>
    /// Whole quads are required as well, so the largest accepted mesh has 64996 vertices, or 16249
    /// quads.
    /// </summary>
    internal const int MaxVertices = 64999;
    static readonly Bounds meshBounds = new(default, new(640, 310, 1));
    /// <summary>Bounds that are never frustum culled.</summary>
    static readonly Bounds everywhere = new(default, new(1e6f));

    /// <summary>Gives all meshes the same constant bounds, unless their panel needs others.</summary>
    public static bool useConstBounds;

    /// <summary>
    /// Upload reads the flag, so a mesh that already exists keeps its bounds until its next upload.
    /// </summary>
    internal static void ReadSettings()
    {
        ClientInfo.ReadConfigBool("EngineModule.use_const_bounds", ref useConstBounds);
        JLog.Log("UI DrawCall use const boundingbox! {0}", useConstBounds);
    }

    // Filled by the panel and cleared after the upload to the mesh.
    internal readonly BetterListVector3 verts = new();
    internal readonly BetterListVector2 uvs = new();
    internal readonly BetterListColor32 cols = new();
    internal readonly BetterListVector2 uv2s = new();
    internal readonly BetterListVector4 uv3s = new();
    internal readonly BetterListVector3 norms = new();
    internal readonly BetterList<Vector4> tans = new();
    /// <summary>
    /// Overwritten by each Write, so the last widget decides for the whole draw call. The
    /// completeness check and Replace both depend on them.
    /// </summary>
    internal bool requireUV2, requireUV3, requireNormal;

    Mesh? mMesh;
    int mTriangles;
    bool changedInPlace;

    public int triangles => mTriangles;
    internal Mesh? mesh => mMesh.OrNull();

    /// <param name="first">Decides which streams are needed; all widgets of a draw call need the same.</param>
    internal void MakeRoom(int vertices, UIWidget first)
    {
        verts.AllocateMoreWithSize(vertices);
        uvs.AllocateMoreWithSize(vertices);
        cols.AllocateMoreWithSize(vertices);
        if (first.requireUV2) uv2s.AllocateMoreWithSize(vertices);
        if (first.requireUV3) uv3s.AllocateMoreWithSize(vertices);
        if (first.requireNormal) norms.AllocateMoreWithSize(vertices);
    }

    /// <summary>Appends a widget's quads.</summary>
    internal void Write(UIWidget widget, bool withNormals)
    {
        // Must be read before the widget's vertices are appended: after 8 vertices, a widget with
        // one quad gets start 8 and count 4.
        widget.meshStart = verts.size;
        widget.meshCount = widget.geometry.mRtpVerts.size;
        requireUV2 = widget.requireUV2;
        requireUV3 = widget.requireUV3;
        requireNormal = widget.requireNormal;
        // Required streams take precedence over generated normals, in which case no tangents are
        // written.
        if (requireUV2 || requireUV3 || requireNormal)
            widget.WriteToBuffers(verts, uvs, cols, requireUV2 ? uv2s : null, requireUV3 ? uv3s : null, requireNormal ? norms : null);
        else if (withNormals) widget.WriteToBuffers(verts, uvs, cols, norms, tans);
        else widget.WriteToBuffers(verts, uvs, cols);
    }

    /// <summary>
    /// Updates a changed widget. If its vertex count is unchanged, its range of the mesh is overwritten in place; otherwise the draw call
    /// becomes dirty.
    /// </summary>
    internal void Change(UIWidget widget)
    {
        // The pending rebuild will pick up the new geometry anyway.
        if (isDirty) return;
        if (!widget.isDrawable || mMesh == null || !Replace(widget)) isDirty = true;
        else changedInPlace = true;
    }

    bool Replace(UIWidget widget)
    {
        var quads = widget.geometry;
        int start = widget.meshStart, count = widget.meshCount;
        // A widget that grew from 4 to 8 vertices would run into its neighbour's range, and one
        // recorded with none has no range to overwrite.
        bool keepsVertexCount = count > 0 && quads.mRtpVerts.size == count && quads.uvs.size == count && quads.cols.size == count;
        if (!keepsVertexCount || mMesh!.VertexCount < start + count) return false;
        // The last check before the first write, so a refusal leaves the mesh untouched.
        if (requireUV2 && quads.uv2s.size != count || requireUV3 && quads.uv3s.size != count || requireNormal && quads.norms.size != count) return false;

        // Read before the positions change, because the union below needs the extent that covers
        // the other widgets.
        var bounds = mMesh.Bounds;
        mMesh.ChangeStream<Vector3>(VertexStream.Position, start, quads.mRtpVerts.Used);
        mMesh.ChangeStream<Vector2>(VertexStream.Uv0, start, quads.uvs.Used);
        mMesh.ChangeStream<Color32>(VertexStream.Color, start, quads.cols.Used);
        if (requireUV2) mMesh.ChangeStream<Vector2>(VertexStream.Uv1, start, quads.uv2s.Used);
        if (requireUV3) mMesh.ChangeStream<Vector4>(VertexStream.Tangent, start, quads.uv3s.Used);
        if (requireNormal) mMesh.ChangeStream<Vector3>(VertexStream.Normal, start, quads.norms.Used);
        // The bounds only grow, so the other widgets need not be visited.
        mMesh.Bounds = bounds.Union(Bounds.Of(quads.mRtpVerts.Used));
        return true;
    }

    /// <summary>Whether the mesh was updated in place since the last call.</summary>
    internal bool TakeChanges()
    {
        bool changed = changedInPlace;
        changedInPlace = false;
        return changed;
    }

    internal void UpdateGeometry()
    {
        int count = verts.size;
        // The full upload supersedes earlier changes in place.
        changedInPlace = false;
        mTriangles = 0;
        if (!HasCompleteQuads(count))
        {
            mMesh.OrNull()?.Clear();
            JLog.LogMistake("UIWidgets must fill the buffer with 4 vertices per quad. Found {0}", count);
        }
        else if (count > MaxVertices)
        {
            mMesh.OrNull()?.Clear();
            JLog.LogMistake("Too many vertices on one panel: {0}", count);
        }
        else
        {
            // Two triangles per four vertices: 8 vertices give 4.
            mTriangles = count / 2;
            Upload(count);
        }
        if (mRendererEnable) UpdateMaterials();
        // Runs after a rejected fill too; otherwise the next one would append to leftovers and
        // record wrong starts.
        ClearStreams();
    }

    /// <summary>
    /// An empty fill fails, as does one of 6 vertices. Optional streams count only when required.
    /// </summary>
    bool HasCompleteQuads(int count) => count > 0 && count % 4 == 0 && uvs.size == count && cols.size == count
        && (!requireUV2 || uv2s.size == count) && (!requireUV3 || uv3s.size == count) && (!requireNormal || norms.size == count);

    void Upload(int count)
    {
        if (mMesh == null) mFilter.Mesh = mMesh = new Mesh { Name = "[Pento] " + (baseMaterial?.Name ?? "Mesh") };
        mMesh.SetStream(VertexStream.Position, (ReadOnlySpan<Vector3>)verts.Used);
        mMesh.SetStream(VertexStream.Uv0, (ReadOnlySpan<Vector2>)uvs.Used);
        mMesh.SetStream(VertexStream.Color, (ReadOnlySpan<Color32>)cols.Used);
        mMesh.SetStream(VertexStream.Uv1, (ReadOnlySpan<Vector2>)uv2s.Used);
        // Both use the tangent channel, so generated tangents are uploaded only if no widget
        // supplied uv3s.
        mMesh.SetStream(VertexStream.Tangent, (ReadOnlySpan<Vector4>)(uv3s.size > 0 ? uv3s : tans).Used);
        mMesh.SetStream(VertexStream.Normal, (ReadOnlySpan<Vector3>)norms.Used);
        mMesh.SetQuads(count / 4);
        // Being always on screen outranks the constant bounds, which in turn yield to
        // rebuildBoundingBox.
        if (alwaysOnScreen) mMesh.Bounds = everywhere;
        else if (useConstBounds && !rebuildBoundingBox) mMesh.Bounds = meshBounds;
    }

    internal void ClearStreams()
    {
        verts.Clear();
        uvs.Clear();
        cols.Clear();
        uv2s.Clear();
        uv3s.Clear();
        norms.Clear();
        tans.Clear();
    }

    /// <summary>
    /// Used when the draw call returns to the pool, whereas ClearStreams runs after each fill.
    /// </summary>
    void ReleaseStreams()
    {
        verts.Release();
        uvs.Release();
        cols.Release();
        uv2s.Release();
        uv3s.Release();
        norms.Release();
        tans.Release();
    }
}
