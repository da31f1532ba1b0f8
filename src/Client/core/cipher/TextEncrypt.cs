using System.Text;

namespace Client.Core;

/// <summary>
/// The process-wide switch and key for file encryption. While the switch is off, data passes through unchanged. The key is set at
/// start-up and is never logged.
/// </summary>
public static class TextEncrypt
{
    public static bool Enabled;
    public static uint Key = 0x4B45594Eu;
    /// <summary>Added to the key that start-up derives from the package's name.</summary>
    public static int offset;

    /// <summary>Derives a package's key: the sum of the ASCII codes of its name, plus the offset.</summary>
    public static uint KeyOf(string packageName)
    {
        uint sum = 0;
        foreach (byte letter in Encoding.ASCII.GetBytes(packageName)) sum += letter;
        return sum + (uint)offset;
    }
}
