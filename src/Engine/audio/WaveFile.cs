/*
 * Builds the file in memory as a 44-byte header followed by the samples' bytes as they are;
 * without samples, the header stands alone.
 */
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>Writes 16-bit mono WAV files, which <see cref="AudioClip"/> can read.</summary>
public static class WaveFile
{
    public static byte[] Encode(ReadOnlySpan<short> samples, int rate)
    {
        int length = samples.Length * sizeof(short);
        var file = new MemoryStream(44 + length);
        using var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8);
        // Counts what follows this field: 100 samples make 200 data bytes, so 236 here in a file
        // of 244.
        writer.Write(36 + length);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1); // PCM
        writer.Write((short)1); // mono
        writer.Write(rate);
        // Bytes per second: 44100 samples of two bytes make 88200.
        writer.Write(rate * sizeof(short));
        writer.Write((short)sizeof(short));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(length);
        writer.Write(MemoryMarshal.AsBytes(samples));
        return file.ToArray();
    }
}
