using System.Runtime.InteropServices;
using Client.Core;
using EbonEngine;

namespace Client.Render;

/// <summary>Tests whether a vertex shader can sample a half-float texture, which skinning from a bone texture needs.</summary>
public sealed partial class CheckSupportVertTex2DLod : DeviceProbe
{
    const int checkValue = 1;

    static bool supportVertTex2DLodTest = true;
    internal static bool initedSupportVertTex2DLodTest, checkVertTex2DLodTestComplete;

    /// <summary>Runs the probe, once per process.</summary>
    public static void BeginCheckTex2DLod()
    {
        if (initedSupportVertTex2DLodTest) return;
        initedSupportVertTex2DLodTest = true;
        Run<CheckSupportVertTex2DLod>("CheckSupportVertTex2DLodObject", "J/Util/CheckSupportVertTex2DLod",
            "Can't find shader J/Util/CheckSupportVertTex2DLod, CheckSupportVertTex2DLod failed, set support VertTex2DLod test to true.",
            "GetSupportVertTex2DLodTest error, set supportVertTex2DLodTest to true for default. error = {0}");
    }

    /// <summary>False, with a warning, if the probe has not run or has failed.</summary>
    public static bool GetSupportVertTex2DLodTest()
    {
        if (checkVertTex2DLodTestComplete) return supportVertTex2DLodTest;
        JLog.LogWarning("CheckSupportVertTex2DLod not finished yet, try call this function later");
        return false;   // also after a failure, although its messages speak of true
    }

    private protected override void BuildQuads(Material material)
    {
        var source = Own(new Texture(texWidth, texHeight, TextureFormat.RgbaHalf));
        for (int i = 0; i < texWidth * texHeight; i++) source.Format.Write(new Color(257, 0, 0), source.GetPixels(), i);
        source.Apply();
        material.MainTexture = source;
        AddQuad("TestPlaneA", height: -1000, material);
    }

    private protected override void ReadResult(RenderTexture target)
    {
        var centre = Own(new Texture(1, 1, TextureFormat.RgbaHalf));
        centre.ReadFrom(target, texWidth / 2, texHeight / 2);
        // The shader sets red if the colour has arrived exactly, and blue also if it has been clamped.
        var rgba = MemoryMarshal.Cast<byte, Half>(centre.GetPixels());
        supportVertTex2DLodTest = (float)rgba[0] == checkValue || (float)rgba[2] == checkValue;
        checkVertTex2DLodTestComplete = true;
        JLog.Log("finish check Vertex shader support : {0}", supportVertTex2DLodTest);
    }
}
