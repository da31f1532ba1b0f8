using System.Numerics;

namespace EbonEngine;

/// <summary>How a pass treats what is already there. The numbers are what materials and scripts set.</summary>
public enum BlendFactor
{
    Zero, One, TargetColor, SourceColor, OneMinusTargetColor, SourceAlpha, OneMinusSourceColor, TargetAlpha,
    OneMinusTargetAlpha, SourceAlphaSaturate, OneMinusSourceAlpha,
}

public enum Comparison { Off, Never, Less, Equal, LessOrEqual, Greater, NotEqual, GreaterOrEqual, Always }
public enum StencilAction { Keep, Zero, Replace, Increase, Decrease, Invert, IncreaseAndWrap, DecreaseAndWrap }
public enum CullMode { Off, Front, Back }

/// <summary>The parts of a pass's state. Each is a number, fixed or read from a property of the material.</summary>
public enum PassState
{
    BlendSource, BlendTarget, AlphaSource, AlphaTarget, DepthTest, DepthWrite, Cull, ColorMask,
    StencilTest, StencilReference, StencilReadMask, StencilWriteMask, StencilPass, StencilFail, StencilDepthFail,
    Count,
}

/// <summary>A number, or the property that holds it.</summary>
public readonly record struct StateValue(int Number, PropertyId Property = default)
{
    public static implicit operator StateValue(int number) => new(number);
}

/// <summary>One drawing of a mesh: its state and its GLSL bodies, which lack only the version and the keywords that are on.</summary>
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

    /// <summary>The shader asks for places in the world and nothing else about where a copy stands.</summary>
    internal bool PlacesOnly { get; init; }

    internal IDisposable? DeviceCopy;
}
