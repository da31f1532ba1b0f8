using System.Net.NetworkInformation;
using System.Security.Cryptography;
using System.Text;

namespace Host;

/// <summary>The machine's own facts, for those that the engine does not need itself.</summary>
static class Machine
{
    /// <summary>What programs can still take, in bytes.</summary>
    public static long AvailableMemory()
    {
        // Such as "MemAvailable:   12345678 kB".
        string? line = Lines("/proc/meminfo").FirstOrDefault(line => line.StartsWith("MemAvailable:", StringComparison.Ordinal));
        if (line is not null) return long.Parse(line.AsSpan(13).TrimEnd("kB ")) << 10;
        var memory = GC.GetGCMemoryInfo();
        return memory.TotalAvailableMemoryBytes - memory.MemoryLoadBytes;
    }

    /// <summary>Bytes left where that folder lies or will lie.</summary>
    public static long FreeSpace(string folder) => new DriveInfo(Directory.CreateDirectory(folder).FullName).AvailableFreeSpace;

    public static bool CanWrite(string folder)
    {
        try
        {
            string file = Path.Combine(Directory.CreateDirectory(folder).FullName, Path.GetRandomFileName());
            using var _ = new FileStream(file, FileMode.CreateNew, FileAccess.Write, FileShare.None, 1, FileOptions.DeleteOnClose);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return false; }
    }

    /// <summary>Percent; 100 for a machine that needs no battery.</summary>
    public static int BatteryLevel =>
        int.TryParse(Lines("/sys/class/power_supply/BAT0/capacity").FirstOrDefault(), out int percent) ? percent : 100;

    public static string Maker { get; } = Lines("/sys/class/dmi/id/sys_vendor").FirstOrDefault("");

    /// <summary>32 hex digits that stay the same for one program on one machine, and tell neither.</summary>
    public static string Id(string program)
    {
        string machine = Lines("/etc/machine-id").FirstOrDefault(Environment.MachineName);
        return Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(machine), Encoding.UTF8.GetBytes(program)))[..32];
    }

    /// <summary>The hardware address of the first working network card, as "02:00:5e:10:00:01"; empty without one.</summary>
    public static string NetworkAddress() =>
        NetworkInterface.GetAllNetworkInterfaces()
            .Where(card => card.OperationalStatus == OperationalStatus.Up && card.NetworkInterfaceType != NetworkInterfaceType.Loopback)
            .Select(card => card.GetPhysicalAddress().GetAddressBytes())
            .Where(address => address.Length == 6)
            .Select(address => Convert.ToHexStringLower(address).Chunk(2).Select(pair => new string(pair)))
            .Select(pairs => string.Join(':', pairs))
            .FirstOrDefault("");

    static string[] Lines(string file)
    {
        try { return File.ReadAllLines(file); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return []; }
    }
}
