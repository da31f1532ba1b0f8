using EbonEngine;

namespace Client.Core;

public partial class HardWareQuality
{
    // Device information, read at start-up.
    public static string deviceModel = "", processorType = "", graphicsDeviceName = "", graphicsDeviceVersion = "";
    public static int processorCount, cpuCores;
    /// <summary>Megabytes.</summary>
    public static int systemMemorySize, graphicsMemorySize;
    /// <summary>Always 0.</summary>
    public static int graphicsPixelFillrate;
    /// <summary>The highest frequency in kilohertz / 1024, which the log calls MHz.</summary>
    public static double processorFreq;
    /// <summary>Always true: the engine requires it.</summary>
    public static bool supportImageEffects = true, supportRenderTexture = true;
    public static int supportStencilBuffer = 1;
    public static bool supportRenderTextureARGBHalf, supportRenderTextureRGB111110Float, supportRenderTextureDefaultHDR, supportTextureRGBAHalf;
    static bool isMetalGraphicAPI;

    const float DefaultDpi = 100;

    /// <summary>Inches.</summary>
    internal static float ScreenDiagonal =>
        MathF.Sqrt(Screen.Width * Screen.Width + Screen.Height * Screen.Height) / (Screen.Dpi == 0 ? DefaultDpi : Screen.Dpi);

    /// <summary>Called by the client at its start.</summary>
    public static void Init()
    {
        processorType = SystemInfo.ProcessorType;
        deviceModel = SystemInfo.DeviceModel;
        processorCount = SystemInfo.ProcessorCount;
        cpuCores = Ebon3DHelper.getNumberOfCPUCores();
        processorFreq = Ebon3DHelper.getCPUMaxFreqKHz() * (1 / 1024f);
        graphicsDeviceName = SystemInfo.GraphicsDeviceName;
        graphicsDeviceVersion = SystemInfo.GraphicsDeviceVersion;
        systemMemorySize = SystemInfo.SystemMemorySize;
        graphicsMemorySize = SystemInfo.GraphicsMemorySize;
        supportRenderTextureARGBHalf = SystemInfo.SupportsRendering(TextureFormat.RgbaHalf);
        supportRenderTextureRGB111110Float = SystemInfo.SupportsRendering(TextureFormat.R11G11B10Float);
        supportRenderTextureDefaultHDR = SystemInfo.SupportsRendering(TextureFormat.DefaultHdr);
        supportTextureRGBAHalf = SystemInfo.Supports(TextureFormat.RgbaHalf);
        isMetalGraphicAPI = graphicsDeviceVersion.ToLowerInvariant().Contains("metal");
    }

    /// <summary>Logs the fields of this class about the device.</summary>
    public static void PrintDeviceInfo()
    {
        foreach (string line in DeviceLines()) JLog.Log(line);
        JLog.Log("SupportImmageEffct = {0}, SupportRenderTexture = {1}, SupportStencilBuffer = {2}", supportImageEffects, supportRenderTexture,
            supportStencilBuffer);
    }

    /// <summary>The text that <see cref="PrintDeviceInfo"/> logs.</summary>
    public static string GetDeviceHareWareInfo() => string.Join('\n', DeviceLines());

    static string[] DeviceLines() =>
    [
        $"This Device's cpuName = {processorType}, devcieModel = {deviceModel}",
        $"processorCount = {processorCount}, cpuCores = {cpuCores}, processorFreq = {processorFreq:F2}(MHz)",
        $"graphicsDeviceName = {graphicsDeviceName}, graphicsDeviceVersion = {graphicsDeviceVersion}, graphicsPixelFillrate = {graphicsPixelFillrate}",
        $"systemMemorySize = {systemMemorySize}, graphicsMemorySize = {graphicsMemorySize}",
    ];

    internal static bool IsMetalGraphicAPI() => isMetalGraphicAPI;
    /// <summary>Always true.</summary>
    public static bool SupportImageEffects() => supportImageEffects && supportRenderTexture;
    /// <summary>Always true.</summary>
    public static bool SupportStencilBuffer() => supportStencilBuffer > 0;

    internal static bool? canOpen;
    /// <summary>Renders a test of texture sampling in vertex shaders; bound at start-up.</summary>
    internal static Func<bool> probeVertexTextures = static () => true;

    /// <summary>
    /// Whether baked models can be used. They need <see cref="CommonConst.OpenAnimationInstance"/>, which a game sets in "main.lua": the
    /// first result is kept for the whole run.
    /// </summary>
    public static bool SupportAnimationInstance() => canOpen ??= CheckAnimationInstance();

    static bool CheckAnimationInstance()
    {
        if (!supportTextureRGBAHalf)
        {
            JLog.LogWarning("[Key-Path] : This machine not support RGBAHalf");
            return false;
        }
        bool samplesInVertexShaders = probeVertexTextures();
        if (!CommonConst.OpenAnimationInstance) JLog.Log("[Key-Path] : Lua close AnimationInstance");
        else if (!samplesInVertexShaders) JLog.LogWarning("[Key-Path] : This machine not support Vertex tex2DLod");
        else JLog.Log("[Key-Path] : This machine support AnimationInstance");
        return CommonConst.OpenAnimationInstance && samplesInVertexShaders;
    }
}
