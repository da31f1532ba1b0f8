using System.Numerics;

namespace EbonEngine;

/// <summary>Materials and scripts set render states by number, so the values of this and the next three enumerations must not change.</summary>
public enum BlendFactor
{
    Zero, One, TargetColor, SourceColor, OneMinusTargetColor, SourceAlpha, OneMinusSourceColor, TargetAlpha,
    OneMinusTargetAlpha, SourceAlphaSaturate, OneMinusSourceAlpha,
}

public enum Comparison { Off, Never, Less, Equal, LessOrEqual, Greater, NotEqual, GreaterOrEqual, Always }
public enum StencilAction { Keep, Zero, Replace, Increase, Decrease, Invert, IncreaseAndWrap, DecreaseAndWrap }
public enum CullMode { Off, Front, Back }

/// <summary>The indices of a pass's render states. Each state is a constant or is read from a material property.</summary>
public enum PassState
{
    BlendSource, BlendTarget, AlphaSource, AlphaTarget, DepthTest, DepthWrite, Cull, ColorMask,
    StencilTest, StencilReference, StencilReadMask, StencilWriteMask, StencilPass, StencilFail, StencilDepthFail,
    Count,
}

/// <summary>A render state: a constant, or the property that holds it.</summary>
public readonly record struct StateValue(int Number, PropertyId Property = default)
{
    public static implicit operator StateValue(int number) => new(number);
}

/// <summary>One pass: its render state and its GLSL, to which the device prepends the version and the keyword defines.</summary>
public sealed record ShaderPass(string Name, StateValue[] State, string Vertex, string Fragment)
{
    internal static StateValue[] PlainState()
    {
        var state = new StateValue[(int)PassState.Count];
        state[(int)PassState.BlendSource] = state[(int)PassState.AlphaSource] = (int)BlendFactor.One;
        state[(int)PassState.DepthTest] = (int)Comparison.LessOrEqual;
        state[(int)PassState.DepthWrite] = 1;
        state[(int)PassState.Cull] = (int)CullMode.Back;
        state[(int)PassState.ColorMask] = 15;
        state[(int)PassState.StencilTest] = (int)Comparison.Always;
        state[(int)PassState.StencilReadMask] = state[(int)PassState.StencilWriteMask] = 255;
        return state;
    }

    /// <summary>Whether this pass of a replacement shader draws a material; see <see cref="Camera.Replacement"/>.</summary>
    internal bool Replaces(Material material, string? tag) =>
        string.IsNullOrEmpty(tag) || material.TagValue(tag) is { } value && (Name.Length == 0 || Name == value);

    /// <summary>The vertex stage uses the instance matrix only to transform positions, so the CPU may do that instead.</summary>
    internal bool TransformsPositionsOnly { get; init; }

    internal IDisposable? DeviceCopy;
}
