using System.Runtime.InteropServices;

namespace Travix;

/// <summary>
/// The client's one symmetric cipher: it changes data in place, a 32-bit little-endian word at a time, and keeps its length.
/// The state runs on from call to call, so data may come in pieces: every piece but the last must be whole words long.
/// </summary>
public struct BlockCipher(uint key)
{
    uint key = key;
    uint sum = 0xEEEEEEEE;

    /// <summary>Enciphers whole words; a last 1 to 3 bytes stay as they are.</summary>
    public void Encrypt(Span<byte> bytes) => Encrypt(MemoryMarshal.Cast<byte, uint>(bytes));

    /// <summary>Deciphers whole words; a last 1 to 3 bytes stay as they are.</summary>
    public void Decrypt(Span<byte> bytes) => Decrypt(MemoryMarshal.Cast<byte, uint>(bytes));

    // Whole bundles pass through these two loops, and each word waits for the sum of the one before. The sums are therefore added up
    // in the order that leaves the fewest steps in that chain; CipherBenchmark compares them with the same loops in C.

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
        uint k = key, s = sum - 3; // the 3 of each sum is added a word later, beside the chain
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
