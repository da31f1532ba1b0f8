/*
 * Compares SSMatrix's multiplications with System.Numerics, using two matrices whose product
 * depends on their order.
 */
using System.Numerics;
using Client.Core;

namespace Core.Tests;

public sealed class MatrixTests
{
    [Fact]
    public void Every_multiplication_gives_the_runtimes_product()
    {
        Matrix4x4 left = new(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16);
        Matrix4x4 right = new(2, -3, 5, 7, -11, 13, 17, 19, 23, 29, -31, 37, 41, 43, 47, -53);
        Assert.Equal(left * right, SSMatrix.Mul_v1_naive(left, right));
        Assert.Equal(left * right, SSMatrix.Mul_v2_naive_expanded(left, right));
        SSMatrix.Mul_v4_for_3d_trans(left, right, out var affine);
        // The upper three rows equal the full product; the fourth is 0, 0, 0, 1 whatever the
        // inputs.
        Assert.Equal((left * right) with { M41 = 0, M42 = 0, M43 = 0, M44 = 1 }, affine);
    }
}
