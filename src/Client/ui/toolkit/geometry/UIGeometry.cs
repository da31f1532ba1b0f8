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
    // Empty unless the widget requires them.
    public readonly BetterListVector2 uv2s = new();
    public readonly BetterListVector4 uv3s = new();
    public readonly BetterListVector3 norms = new();

    public bool hasVertices => verts.size > 0;
    public bool hasTransformed => mRtpVerts.size > 0 && mRtpVerts.size == verts.size;

    /// <summary>Keeps the buffers for the next fill.</summary>
    public void Clear()
    {
        verts.Clear();
        uvs.Clear();
        cols.Clear();
        mRtpVerts.Clear();
        uv2s.Clear();
        uv3s.Clear();
        norms.Clear();
    }

    public void Destroy()
    {
        verts.Release();
        uvs.Release();
        cols.Release();
        mRtpVerts.Release();
        uv2s.Release();
        uv3s.Release();
        norms.Release();
    }

    public void ApplyTransform(in Matrix4x4 widgetToPanel, bool generateNormals = false)
    {
        if (!hasVertices)
        {
            mRtpVerts.Clear();
            return;
        }
        mRtpVerts.AddRangeWithMatrix(verts, widgetToPanel);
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
        if (uv2s.size > 0) uv2?.AddRange(uv2s);
        if (uv3s.size > 0) uv3?.AddRange(uv3s);
        if (norms.size > 0) normals?.AddRange(norms);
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
