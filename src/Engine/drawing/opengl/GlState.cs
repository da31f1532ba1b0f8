/*
 * Translates a pass's state numbers, an array indexed by PassState, into OpenGL calls. Set
 * compares the wanted array with the one last applied, group by group, issues calls for the groups
 * that differ, and then stores the wanted array. EnableWriteMasks goes through Set too, so the
 * next pass restores its own masks. The front face is cached apart from the array. A state changed
 * elsewhere would go unnoticed here.
 */
using Silk.NET.OpenGL;

namespace EbonEngine;

/// <summary>Caches the OpenGL render state, to skip redundant calls.</summary>
sealed class GlState(GL gl)
{
    // Indexed by BlendFactor and StencilAction.
    static readonly BlendingFactor[] factors =
    [
        BlendingFactor.Zero, BlendingFactor.One, BlendingFactor.DstColor, BlendingFactor.SrcColor, BlendingFactor.OneMinusDstColor,
        BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcColor, BlendingFactor.DstAlpha, BlendingFactor.OneMinusDstAlpha,
        BlendingFactor.SrcAlphaSaturate, BlendingFactor.OneMinusSrcAlpha,
    ];
    static readonly StencilOp[] actions =
    [
        StencilOp.Keep, StencilOp.Zero, StencilOp.Replace, StencilOp.Incr, StencilOp.Decr, StencilOp.Invert, StencilOp.IncrWrap, StencilOp.DecrWrap,
    ];

    /// <summary>
    /// No valid state number is -1, so the first Set sends each group.
    /// </summary>
    readonly int[] now = [.. Enumerable.Repeat(-1, (int)PassState.Count)];
    /// <summary>
    /// Null until the first SetFront, which therefore reaches OpenGL with either value.
    /// </summary>
    bool? clockwise;

    /// <summary>Mirrored objects have counter-clockwise front faces.</summary>
    public void SetFront(bool isClockwise)
    {
        if (clockwise == isClockwise) return;
        clockwise = isClockwise;
        gl.FrontFace(isClockwise ? FrontFaceDirection.CW : FrontFaceDirection.Ccw);
    }

    /// <summary>Enables all write masks, since they also apply to a clear.</summary>
    public void EnableWriteMasks()
    {
        // Edits a copy, because Set would see no difference if the cached array itself were
        // changed.
        Span<int> open = stackalloc int[now.Length];
        now.CopyTo(open);
        open[(int)PassState.DepthWrite] = 1;
        open[(int)PassState.ColorMask] = 15;
        open[(int)PassState.StencilWriteMask] = 255;
        Set(open);
    }

    /// <summary>
    /// Expects one entry for each PassState, since the array is compared and copied as a whole.
    /// </summary>
    public void Set(ReadOnlySpan<int> wanted)
    {
        if (wanted.SequenceEqual(now)) return;
        if (Differs(wanted, PassState.BlendSource, PassState.AlphaTarget))
        {
            var (source, target) = (Factor(wanted[(int)PassState.BlendSource]), Factor(wanted[(int)PassState.BlendTarget]));
            var (alphaSource, alphaTarget) = (Factor(wanted[(int)PassState.AlphaSource]), Factor(wanted[(int)PassState.AlphaTarget]));
            // One and Zero just replace the target, so blending can be off. The factors are sent
            // again whenever it comes back on.
            bool blends = (source, target, alphaSource, alphaTarget) != (BlendingFactor.One, BlendingFactor.Zero, BlendingFactor.One, BlendingFactor.Zero);
            Switch(EnableCap.Blend, blends);
            if (blends) gl.BlendFuncSeparate(source, target, alphaSource, alphaTarget);
        }
        if (Differs(wanted, PassState.DepthTest, PassState.DepthWrite))
        {
            // OpenGL writes no depth while the depth test is disabled.
            var test = Test(wanted[(int)PassState.DepthTest]);
            bool writes = wanted[(int)PassState.DepthWrite] != 0;
            // With the test off but writes on, the test is enabled with Always: everything passes
            // and depth is still written.
            Switch(EnableCap.DepthTest, writes || test != GLEnum.Always);
            gl.DepthFunc((DepthFunction)test);
            gl.DepthMask(writes);
        }
        if (Differs(wanted, PassState.Cull, PassState.Cull))
        {
            int cull = wanted[(int)PassState.Cull];
            Switch(EnableCap.CullFace, cull != (int)CullMode.Off);
            gl.CullFace(cull == (int)CullMode.Front ? TriangleFace.Front : TriangleFace.Back);
        }
        if (Differs(wanted, PassState.ColorMask, PassState.ColorMask))
        {
            int mask = wanted[(int)PassState.ColorMask];
            // Red is the highest bit and alpha the lowest, so 14 writes color but not alpha.
            gl.ColorMask((mask & 8) != 0, (mask & 4) != 0, (mask & 2) != 0, (mask & 1) != 0);
        }
        if (Differs(wanted, PassState.StencilTest, PassState.StencilDepthFail))
        {
            int test = wanted[(int)PassState.StencilTest], pass = wanted[(int)PassState.StencilPass],
                fail = wanted[(int)PassState.StencilFail], depthFail = wanted[(int)PassState.StencilDepthFail];
            // Action 0 is Keep, so the stencil is off only if everything passes and nothing is
            // modified. Always with Replace still needs it on.
            Switch(EnableCap.StencilTest, Test(test) != GLEnum.Always || (pass | fail | depthFail) != 0);
            gl.StencilFunc((StencilFunction)Test(test), wanted[(int)PassState.StencilReference], (uint)wanted[(int)PassState.StencilReadMask]);
            gl.StencilOp(Action(fail), Action(depthFail), Action(pass));
            gl.StencilMask((uint)wanted[(int)PassState.StencilWriteMask]);
        }
        wanted.CopyTo(now);
    }

    /// <summary>
    /// Compares an inclusive range of the enum. The states that a group reads must lie between its
    /// two bounds, or a change to them would be missed.
    /// </summary>
    bool Differs(ReadOnlySpan<int> wanted, PassState first, PassState last) =>
        !wanted[(int)first..((int)last + 1)].SequenceEqual(now.AsSpan((int)first..((int)last + 1)));

    void Switch(EnableCap capability, bool on)
    {
        if (on) gl.Enable(capability);
        else gl.Disable(capability);
    }

    /// <summary>
    /// The cast turns negative numbers into huge ones, so one comparison catches both ends: -1
    /// gives One.
    /// </summary>
    static BlendingFactor Factor(int number) => (uint)number < factors.Length ? factors[number] : BlendingFactor.One;
    static StencilOp Action(int number) => (uint)number < actions.Length ? actions[number] : StencilOp.Keep;

    /// <summary>Off and invalid values always pass.</summary>
    static GLEnum Test(int number) => number is > (int)Comparison.Off and < (int)Comparison.Always ? GLEnum.Never + number - 1 : GLEnum.Always;
}
