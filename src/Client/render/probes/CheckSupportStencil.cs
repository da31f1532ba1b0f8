/*
 * Decides once per process whether the stencil test works, by drawing two overlapping quads and
 * measuring their brightness. BeginCheckStencil hands over to the base class, which calls
 * BuildQuads, renders once and then calls ReadResult. The verdict stays in static fields for
 * GetSupportStencilTest, so begin the check before asking.
 */
using Client.Core;
using EbonEngine;

namespace Client.Render;

/// <summary>Tests the stencil buffer with two additive quads, of which a working stencil test lets only one through.</summary>
public sealed partial class CheckSupportStencil : DeviceProbe
{
    const float stencilBaseValue = 0.05f;

    static bool supportStencilTest = true;
    internal static bool initedSupportStencilTest, checkStencilTestComplete;

    /// <summary>Runs the probe, once per process.</summary>
    public static void BeginCheckStencil()
    {
        if (initedSupportStencilTest) return;
        // Set before the run, so a probe that fails is not repeated.
        initedSupportStencilTest = true;
        Run<CheckSupportStencil>("CheckSupportStencilObject", "J/Util/CheckSupportStencil",
            "Can't find shader J/Util/CheckSupportStencil, CheckSupportStencil failed, set support stencil test to true.",
            "GetSupportStencilTest error, set supportStencilTest to true for default. error = {0}");
    }

    /// <summary>True, with a warning, if the probe has not run or has failed.</summary>
    public static bool GetSupportStencilTest()
    {
        if (checkStencilTestComplete) return supportStencilTest;
        JLog.LogWarning("CheckSupportStencil not finished yet, try call this function later");
        return true;
    }

    private protected override void BuildQuads(Material material)
    {
        material.Set("_StencilBaseValue", stencilBaseValue);
        // The camera looks down from -995, so this quad is 5 units away and the next one 7.
        AddQuad("TestStencilPlaneA", height: -1000, material);
        AddQuad("TestStencilPlaneB", height: -1002, material);
    }

    private protected override void ReadResult(RenderTexture target)
    {
        const int PixelCount = texWidth * texHeight;
        var image = Own(new Texture(texWidth, texHeight));
        image.ReadFrom(target);
        float sum = 0;
        // Four bytes per pixel, of which only the first is summed, scaled to 0..1.
        for (int i = 0; i < PixelCount; i++) sum += image.GetPixels()[i * 4] / 255f;

        float ratio = sum / stencilBaseValue / PixelCount;
        // Two layers of 0.05 over 64 pixels sum to 6.4, and 6.4 / 0.05 / 64 = 2; one layer gives
        // 1. The margin absorbs rounding to bytes.
        bool bothQuadsDrawn = ratio is > 1.8f and < 2.2f;
        supportStencilTest = !bothQuadsDrawn;
        checkStencilTestComplete = true;
        JLog.Log("CalStencilValue totalRenderPixelValue ={0}, stencilBaseValue = {1}, totalRenderPixelCount={2}, ratio={3}, supportStencilTest={4}",
            sum, stencilBaseValue, PixelCount, ratio, supportStencilTest);
    }
}
