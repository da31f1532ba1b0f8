using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>Describes the machine. Sizes are in megabytes; unknown values are 0 or empty.</summary>
public static class SystemInfo
{
    static GraphicsDevice Device => Engine.Current.Device;

    public static string DeviceModel { get; } = FirstLine("/sys/class/dmi/id/product_name") is { Length: > 0 } name ? name : Environment.MachineName;
    public static string ProcessorType { get; } = OfProcessor("model name") ?? RuntimeInformation.ProcessArchitecture.ToString();
    public static int ProcessorCount => Environment.ProcessorCount;
    /// <summary>The maximum core frequency in kilohertz. A virtual machine reports only the current one.</summary>
    public static int ProcessorFrequency { get; } =
        int.TryParse(FirstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq"), out int kilohertz) ? kilohertz
        : double.TryParse(OfProcessor("cpu MHz"), out double megahertz) ? (int)(megahertz * 1000) : 0;
    public static int SystemMemorySize { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    public static string GraphicsDeviceName => Device.Name;
    public static string GraphicsDeviceVersion => Device.Version;
    /// <summary>The driver renders on the CPU, where full-screen passes and anti-aliasing are expensive.</summary>
    public static bool RendersInSoftware =>
        ((string[])["llvmpipe", "softpipe", "software"]).Any(static word => Device.Name.Contains(word, StringComparison.OrdinalIgnoreCase));
    public static int GraphicsMemorySize => Device.MemorySize;
    /// <summary>Whether textures can have this format.</summary>
    public static bool Supports(TextureFormat format) => Device.Supports(format, asTarget: false);
    /// <summary>Whether cameras can render into textures of this format.</summary>
    public static bool SupportsRendering(TextureFormat format) => Device.Supports(format, asTarget: true);

    static string? OfProcessor(string key)
    {
        try
        {
            return File.ReadLines("/proc/cpuinfo").FirstOrDefault(line => line.StartsWith(key, StringComparison.Ordinal))?.Split(':', 2)[1].Trim();
        }
        catch (IOException) { return null; }
    }

    static string? FirstLine(string file)
    {
        try { return File.ReadLines(file).FirstOrDefault()?.Trim(); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return null; }
    }
}
