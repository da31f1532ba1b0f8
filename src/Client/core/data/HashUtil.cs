using System.Runtime.CompilerServices;
using EbonEngine;

namespace Client.Core;

/// <summary>
/// Combines several values into a key for in-memory dictionaries: hash = hash × 33 + byte, with wraparound, lowest byte first.
/// Nothing here uses it: it is kept for older games.
/// </summary>
public class HashUtil : Singleton<HashUtil>
{
    public const int cHash = 5381;

    public static int InitHashValue() => cHash;

    public static void HashCode(ref int hash, byte value) => hash = hash * 33 + value;

    public static void HashCode(ref int hash, int value)
    {
        for (int shift = 0; shift < 32; shift += 8) HashCode(ref hash, (byte)(value >> shift));
    }

    /// <summary>Mixes in the object's hash code. Null and destroyed objects leave the hash unchanged.</summary>
    public static void HashCode(ref int hash, object? obj)
    {
        if (obj is EngineObject engineObject) HashCode(ref hash, engineObject);
        else if (obj is not null) HashCode(ref hash, obj.GetHashCode());
    }

    [OverloadResolutionPriority(1)]
    public static void HashCode(ref int hash, EngineObject? obj)
    {
        if (obj != null) HashCode(ref hash, obj.InstanceId);
    }
}

/// <summary>The three hashes that identify a path. Kept for older games, like <see cref="HashUtil"/>.</summary>
public class HashInfo
{
    public uint hash1, hash2, hash3;

    public static HashInfo GetPathHashInfo(string path) => new()
    {
        hash1 = DataEncrypt.HashString(0, path),
        hash2 = DataEncrypt.HashString(1, path),
        hash3 = DataEncrypt.HashString(2, path),
    };
}
