/*
 * Times a cipher written in C#, in both directions, against C loops that are compiled at setup and
 * called through raw function pointers. Compile has to run first, because both pointers are null
 * until then. The benchmarks rewrite one shared array in place with the key 77, so each call
 * starts from what the call before it left there.
 */
using System.Runtime.InteropServices;
using BenchmarkDotNet.Attributes;
using Travix;

namespace Bench;

/// <summary>The block cipher on 4 MiB, against the same loops in C. Needs a C compiler.</summary>
public unsafe class CipherBenchmark
{
    /// <summary>
    /// Both loops mix the plain word into s, so each step depends on the one before. That is why
    /// decrypt recovers plain before it updates s.
    /// </summary>
    const string Source = """
        #include <stdint.h>
        #include <stddef.h>
        void encrypt(uint32_t *words, size_t count, uint32_t k, const uint32_t *table) {
            uint32_t s = 0xEEEEEEEE;
            for (size_t i = 0; i < count; i++) {
                s += table[k & 255];
                uint32_t plain = words[i];
                words[i] = plain ^ (k + s);
                k = ((~k << 21) + 0x11111111) | (k >> 11);
                s = plain + s + (s << 5) + 3;
            }
        }
        void decrypt(uint32_t *words, size_t count, uint32_t k, const uint32_t *table) {
            uint32_t s = 0xEEEEEEEE;
            for (size_t i = 0; i < count; i++) {
                s += table[k & 255];
                uint32_t plain = words[i] ^ (k + s);
                words[i] = plain;
                k = ((~k << 21) + 0x11111111) | (k >> 11);
                s = plain + s + (s << 5) + 3;
            }
        }
        """;

    readonly uint[] words = new uint[1 << 20];
    /// <summary>
    /// The C loops index this with k &amp; 255, so the slice must hold at least 256 words.
    /// </summary>
    readonly uint[] table = CryptTable.Words[0x400..].ToArray();
    delegate* unmanaged<uint*, nuint, uint, uint*, void> encrypt, decrypt;

    [GlobalSetup]
    public void Compile()
    {
        nint loaded = CompiledC.Load(Source);
        encrypt = (delegate* unmanaged<uint*, nuint, uint, uint*, void>)NativeLibrary.GetExport(loaded, "encrypt");
        decrypt = (delegate* unmanaged<uint*, nuint, uint, uint*, void>)NativeLibrary.GetExport(loaded, "decrypt");
    }

    [Benchmark(Baseline = true)]
    public void EncryptInC() => Run(encrypt);

    [Benchmark]
    public void Encrypt() => new BlockCipher(77).Encrypt(words);

    [Benchmark]
    public void DecryptInC() => Run(decrypt);

    [Benchmark]
    public void Decrypt() => new BlockCipher(77).Decrypt(words);

    /// <summary>
    /// The arrays are pinned only during the call, so the C code must not keep either pointer.
    /// </summary>
    void Run(delegate* unmanaged<uint*, nuint, uint, uint*, void> loop)
    {
        fixed (uint* data = words, keys = table)
            loop(data, (nuint)words.Length, 77, keys);
    }
}
