using System.Text;

namespace Client.Core;

/// <summary>
/// The process-wide switch and key of enciphered files. While the switch is off, every operation that depends on it
/// passes data through unchanged. Start-up replaces the key; it never appears in a log.
/// </summary>
public static class TextEncrypt
{
    public static bool Enabled;
    public static uint Key = 0x4B45594Eu;
    /// <summary>Added to the key that start-up derives from the package's name.</summary>
    public static int offset;

    /// <summary>The key of a package: the sum of its name's letters.</summary>
    public static uint KeyOf(string packageName)
    {
        uint sum = 0;
        foreach (byte letter in Encoding.ASCII.GetBytes(packageName)) sum += letter;
        return sum + (uint)offset;
    }
}
