using System.Runtime.InteropServices;

namespace Travix;

/// <summary>
/// The client's symmetric cipher. It works in place on 32-bit little-endian words and preserves the length. Its state carries
/// over between calls, so data may come in chunks, of which only the last may end mid-word.
/// </summary>
public struct BlockCipher(uint key)
{
    uint key = key;
    uint sum = 0xEEEEEEEE;

    /// <summary>Encrypts whole words; up to 3 trailing bytes stay unchanged.</summary>
    public void Encrypt(Span<byte> bytes) => Encrypt(MemoryMarshal.Cast<byte, uint>(bytes));

    /// <summary>Decrypts whole words; up to 3 trailing bytes stay unchanged.</summary>
    public void Decrypt(Span<byte> bytes) => Decrypt(MemoryMarshal.Cast<byte, uint>(bytes));

    // Hot path: whole bundles pass through these two loops, and each word depends on the previous sum. The additions are ordered
    // to keep that dependency chain short. CipherBenchmark compares them with the same loops in C.

    public void Encrypt(Span<uint> words)
    {
        var table = CryptTable.BlockKeys;
        uint k = key, s = sum;
        for (int i = 0; i < words.Length; i++)
        {
            s += table[(byte)k];
            uint plain = words[i];
            words[i] = plain ^ (k + s);
            k = ((~k << 21) + 0x11111111) | (k >> 11);
            s = plain + s + (s << 5) + 3;
        }
        key = k;
        sum = s;
    }

    public void Decrypt(Span<uint> words)
    {
        var table = CryptTable.BlockKeys;
        uint k = key, s = sum - 3; // the +3 is deferred to the next word, off the dependency chain
        for (int i = 0; i < words.Length; i++)
        {
            s += table[(byte)k] + 3;
            uint plain = words[i] ^ (k + s);
            words[i] = plain;
            k = ((~k << 21) + 0x11111111) | (k >> 11);
            s = s + (s << 5) + plain;
        }
        key = k;
        sum = s + 3;
    }
}
