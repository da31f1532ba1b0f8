using System.Net.NetworkInformation;
using System.Security.Cryptography;
using System.Text;

namespace Host;

/// <summary>System information that the engine does not provide.</summary>
static class Machine
{
    /// <summary>In bytes.</summary>
    public static long AvailableMemory()
    {
        // Such as "MemAvailable:   12345678 kB".
        string? line = Lines("/proc/meminfo").FirstOrDefault(line => line.StartsWith("MemAvailable:", StringComparison.Ordinal));
        if (line is not null) return long.Parse(line.AsSpan(13).TrimEnd("kB ")) << 10;
        var memory = GC.GetGCMemoryInfo();
        return memory.TotalAvailableMemoryBytes - memory.MemoryLoadBytes;
    }

    /// <summary>Free bytes on the folder's drive. Creates the folder if needed.</summary>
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

    /// <summary>In percent, of the first battery; 100 if there is none.</summary>
    public static int BatteryLevel
    {
        get
        {
            const string Devices = "/sys/class/power_supply";
            string? battery = Directory.Exists(Devices) ? Directory.GetFileSystemEntries(Devices, "BAT*").Order().FirstOrDefault() : null;
            return int.TryParse(Lines(battery + "/capacity").FirstOrDefault(), out int percent) ? percent : 100;
        }
    }

    public static string Maker { get; } = Lines("/sys/class/dmi/id/sys_vendor").FirstOrDefault("");

    /// <summary>A stable identifier of 32 hex digits for one program on one machine. It is a keyed hash, and reveals neither.</summary>
    public static string Id(string program)
    {
        string machine = Lines("/etc/machine-id").FirstOrDefault(Environment.MachineName);
        return Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(machine), Encoding.UTF8.GetBytes(program)))[..32];
    }

    /// <summary>The MAC address of the first active network interface, as "02:00:5e:10:00:01"; empty if there is none.</summary>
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
