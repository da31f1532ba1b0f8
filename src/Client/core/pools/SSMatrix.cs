/*
 * Multiplies two 4x4 matrices as m1 times m2, row by column, once with loops and otherwise with
 * written-out sums. The written-out methods are layered: the by-value one calls the by-reference
 * one, which lets the affine one fill three rows and then computes the fourth itself. A change to
 * the affine sums therefore changes all three, while the loop version stays independent as a
 * check.
 */
using System.Numerics;

namespace Client.Core;

/// <summary>Several implementations of matrix multiplication, for comparing their speed.</summary>
public static class SSMatrix
{
    public static Matrix4x4 Mul_v1_naive(Matrix4x4 m1, Matrix4x4 m2)
    {
        // The loops add to each cell, so all cells must start at zero.
        Matrix4x4 product = default;
        for (int r = 0; r < 4; r++)
            for (int c = 0; c < 4; c++)
                for (int k = 0; k < 4; k++)
                    product[r, c] += m1[r, k] * m2[k, c];
        return product;
    }

    public static Matrix4x4 Mul_v2_naive_expanded(Matrix4x4 m1, Matrix4x4 m2)
    {
        Mul_v3_ref(m1, m2, out var product);
        return product;
    }

    /// <summary>
    /// The product must not be the same variable as m1 or m2: cells are written while later sums
    /// still read the inputs.
    /// </summary>
    public static void Mul_v3_ref(in Matrix4x4 m1, in Matrix4x4 m2, out Matrix4x4 product)
    {
        Mul_v4_for_3d_trans(m1, m2, out product);
        // Replaces the fixed last row from the call above, so it must come after it. With
        // translations of 5 and 3 in M41, this gives 5 * 1 + 1 * 3 = 8 instead of 0.
        product.M41 = m1.M41 * m2.M11 + m1.M42 * m2.M21 + m1.M43 * m2.M31 + m1.M44 * m2.M41;
        product.M42 = m1.M41 * m2.M12 + m1.M42 * m2.M22 + m1.M43 * m2.M32 + m1.M44 * m2.M42;
        product.M43 = m1.M41 * m2.M13 + m1.M42 * m2.M23 + m1.M43 * m2.M33 + m1.M44 * m2.M43;
        product.M44 = m1.M41 * m2.M14 + m1.M42 * m2.M24 + m1.M43 * m2.M34 + m1.M44 * m2.M44;
    }

    /// <summary>
    /// For affine transforms with the position in the last column: computes three rows and sets the last to 0, 0, 0, 1. The engine's matrices
    /// have the position in that row, so it would be lost.
    /// </summary>
    public static void Mul_v4_for_3d_trans(in Matrix4x4 m1, in Matrix4x4 m2, out Matrix4x4 product)
    {
        product.M11 = m1.M11 * m2.M11 + m1.M12 * m2.M21 + m1.M13 * m2.M31 + m1.M14 * m2.M41;
        product.M12 = m1.M11 * m2.M12 + m1.M12 * m2.M22 + m1.M13 * m2.M32 + m1.M14 * m2.M42;
        product.M13 = m1.M11 * m2.M13 + m1.M12 * m2.M23 + m1.M13 * m2.M33 + m1.M14 * m2.M43;
        product.M14 = m1.M11 * m2.M14 + m1.M12 * m2.M24 + m1.M13 * m2.M34 + m1.M14 * m2.M44;
        product.M21 = m1.M21 * m2.M11 + m1.M22 * m2.M21 + m1.M23 * m2.M31 + m1.M24 * m2.M41;
        product.M22 = m1.M21 * m2.M12 + m1.M22 * m2.M22 + m1.M23 * m2.M32 + m1.M24 * m2.M42;
        product.M23 = m1.M21 * m2.M13 + m1.M22 * m2.M23 + m1.M23 * m2.M33 + m1.M24 * m2.M43;
        product.M24 = m1.M21 * m2.M14 + m1.M22 * m2.M24 + m1.M23 * m2.M34 + m1.M24 * m2.M44;
        product.M31 = m1.M31 * m2.M11 + m1.M32 * m2.M21 + m1.M33 * m2.M31 + m1.M34 * m2.M41;
        product.M32 = m1.M31 * m2.M12 + m1.M32 * m2.M22 + m1.M33 * m2.M32 + m1.M34 * m2.M42;
        product.M33 = m1.M31 * m2.M13 + m1.M32 * m2.M23 + m1.M33 * m2.M33 + m1.M34 * m2.M43;
        product.M34 = m1.M31 * m2.M14 + m1.M32 * m2.M24 + m1.M33 * m2.M34 + m1.M34 * m2.M44;
        (product.M41, product.M42, product.M43, product.M44) = (0, 0, 0, 1);
    }
}
