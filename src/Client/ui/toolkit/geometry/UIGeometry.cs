using System.Numerics;

namespace Client.Toolkit;

/// <summary>One widget's quads, four vertices each, with their positions in both widget space and panel space.</summary>
public partial class UIGeometry
{
    public readonly BetterListVector3 verts = new();
    public readonly BetterListVector2 uvs = new();
    public readonly BetterListColor32 cols = new();
    /// <summary>The positions in panel space.</summary>
    public readonly BetterListVector3 mRtpVerts = new();
    // The normal and tangent shared by all vertices, when the panel generates normals.
    public Vector3 mRtpNormal;
    public Vector4 mRtpTan;
    // Few widgets require these, so they are created on first use.
    BetterListVector2? mUv2s;
    BetterListVector4? mUv3s;
    BetterListVector3? mNorms;

    public BetterListVector2 uv2s => mUv2s ??= new();
    public BetterListVector4 uv3s => mUv3s ??= new();
    public BetterListVector3 norms => mNorms ??= new();

    public bool hasVertices => verts.size > 0;
    public bool hasTransformed => mRtpVerts.size > 0 && mRtpVerts.size == verts.size;

    /// <summary>Keeps the buffers for the next fill.</summary>
    public void Clear()
    {
        verts.Clear();
        uvs.Clear();
        cols.Clear();
        mRtpVerts.Clear();
        mUv2s?.Clear();
        mUv3s?.Clear();
        mNorms?.Clear();
    }

    public void Destroy()
    {
        verts.Release();
        uvs.Release();
        cols.Release();
        mRtpVerts.Release();
        mUv2s?.Release();
        mUv3s?.Release();
        mNorms?.Release();
    }

    public void ApplyTransform(in Matrix4x4 widgetToPanel, bool generateNormals = false)
    {
        if (!hasVertices)
        {
            mRtpVerts.Clear();
            return;
        }
        mRtpVerts.AddRangeWithMatrix(verts, widgetToPanel); // replaces the earlier ones
        if (!generateNormals) return;
        mRtpNormal = Vector3.Normalize(Vector3.TransformNormal(-Vector3.UnitZ, widgetToPanel));
        mRtpTan = new(Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitX, widgetToPanel)), -1);
    }

    public void WriteToBuffers(BetterListVector3 v, BetterListVector2 u, BetterListColor32 c) => WriteToBuffers(v, u, c, null, null, null);

    public void WriteToBuffers(BetterListVector3 v, BetterListVector2 u, BetterListColor32 c,
        BetterListVector2? uv2, BetterListVector4? uv3, BetterListVector3? normals)
    {
        if (mRtpVerts.size == 0) return;
        v.AddRange(mRtpVerts);
        u.AddRange(uvs);
        if (mUv2s is { size: > 0 }) uv2?.AddRange(mUv2s);
        if (mUv3s is { size: > 0 }) uv3?.AddRange(mUv3s);
        if (mNorms is { size: > 0 }) normals?.AddRange(mNorms);
        c.AddRange(cols);
    }

    /// <summary>With the same normal and tangent for every vertex.</summary>
    public void WriteToBuffers(BetterListVector3 v, BetterListVector2 u, BetterListColor32 c, BetterListVector3 n, BetterList<Vector4> t)
    {
        WriteToBuffers(v, u, c);
        for (int i = 0; i < mRtpVerts.size; i++)
        {
            n.Add(mRtpNormal);
            t.Add(mRtpTan);
        }
    }
}
