/*
 * Tests boxes against six planes taken from a view-projection matrix. A box counts as seen unless
 * it lies wholly behind one plane, so some boxes near the frustum's corners pass without being
 * visible.
 */
using System.Numerics;

namespace EbonEngine;

/// <summary>The six planes around what a camera sees.</summary>
readonly struct Frustum
{
    readonly Vector4 left, right, bottom, top, near, far;

    public Frustum(in Matrix4x4 viewProjection)
    {
        // Points are row vectors, so clip x, y, z and w come from the matrix's columns. Inside
        // means -w <= x <= w, which gives w + x >= 0 and w - x >= 0; y and z go alike.
        var columns = Matrix4x4.Transpose(viewProjection);
        var (x, y, z, w) = (Row(columns, 0), Row(columns, 1), Row(columns, 2), Row(columns, 3));
        (left, right, bottom, top, near, far) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    public bool Sees(in Bounds box)
    {
        var (center, extents) = (new Vector4(box.Center, 1), new Vector4(box.Extents, 0));
        return Ahead(left, center, extents) && Ahead(right, center, extents) && Ahead(bottom, center, extents)
            && Ahead(top, center, extents) && Ahead(near, center, extents) && Ahead(far, center, extents);
    }

    /// <summary>Boxes without thickness that lie in a plane count as ahead of it.</summary>
    static bool Ahead(Vector4 plane, Vector4 center, Vector4 extents) =>
        Vector4.Dot(plane, center) + Vector4.Dot(Vector4.Abs(plane), extents) >= 0;

    static Vector4 Row(in Matrix4x4 matrix, int row) => new(matrix[row, 0], matrix[row, 1], matrix[row, 2], matrix[row, 3]);
}
