using System.Buffers.Binary;
using System.Runtime.InteropServices;
using NVorbis;

namespace EbonEngine;

/// <summary>Decoded 16-bit PCM, interleaved if stereo: a whole sound or one chunk of it.</summary>
/// <param name="HasMore">Another chunk follows. The last chunk may be empty.</param>
readonly record struct SoundData(short[] Samples, int Channels, int Rate, bool HasMore)
{
    public double Seconds => (double)Samples.Length / Channels / Rate;
}

/// <summary>
/// Decodes WAV and Ogg Vorbis in chunks, so that long music can start before it is fully decoded. A damaged file throws an
/// <see cref="InvalidDataException"/> that names the cause.
/// </summary>
static class SoundFile
{
    const int ChunkSeconds = 4;
    /// <summary>A sanity limit for the sample rate, in hertz.</summary>
    const int MaxRate = 384_000;
    /// <summary>Half an hour of stereo. A small compressed file could otherwise exhaust the memory.</summary>
    const int MaxSamples = 160_000_000;

    public static IEnumerable<SoundData> Decode(ReadOnlyMemory<byte> file)
    {
        if (file.Span.StartsWith("RIFF"u8)) return DecodeWave(file);
        if (file.Span.StartsWith("OggS"u8)) return DecodeVorbis(file);
        throw new InvalidDataException("it is neither a WAV nor an Ogg Vorbis file.");
    }

    /// <summary>The duration in seconds, from the headers alone; 0 if they are invalid.</summary>
    public static float ReadLength(ReadOnlySpan<byte> file)
    {
        if (file.StartsWith("RIFF"u8)) return ReadWave(file, out var wave) ? (float)wave.Data.Length / wave.FrameSize / wave.Rate : 0;

        // The last page holds the sample count, the first page the sample rate.
        int first = file.IndexOf("\u0001vorbis"u8), last = file.LastIndexOf("OggS"u8);
        if (!file.StartsWith("OggS"u8) || first < 0 || first + 16 > file.Length || last + 14 > file.Length) return 0;
        int rate = BinaryPrimitives.ReadInt32LittleEndian(file[(first + 12)..]);
        long samples = BinaryPrimitives.ReadInt64LittleEndian(file[(last + 6)..]);
        return rate > 0 && samples > 0 ? (float)((double)samples / rate) : 0;
    }

    readonly ref struct Wave(int format, int channels, int rate, int bits, ReadOnlySpan<byte> data)
    {
        public readonly int Format = format, Channels = channels, Rate = rate, Bits = bits, FrameSize = channels * bits / 8;
        public readonly ReadOnlySpan<byte> Data = data;
    }

    static bool ReadWave(ReadOnlySpan<byte> file, out Wave wave)
    {
        wave = default;
        ReadOnlySpan<byte> header = default;
        for (int at = 12; at + 8 <= file.Length;)
        {
            // Streaming encoders write a placeholder length that exceeds the file.
            int length = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(file[(at + 4)..]), (uint)(file.Length - at - 8));
            var chunk = file.Slice(at + 8, length);
            if (file[at..].StartsWith("fmt "u8)) header = chunk;
            if (file[at..].StartsWith("data"u8) && header.Length >= 16)
            {
                int format = BinaryPrimitives.ReadUInt16LittleEndian(header), channels = BinaryPrimitives.ReadUInt16LittleEndian(header[2..]);
                int rate = BinaryPrimitives.ReadInt32LittleEndian(header[4..]), bits = BinaryPrimitives.ReadUInt16LittleEndian(header[14..]);
                // 1 is integers and 3 is floats. 0xFFFE is an extended header, which has one of them further on.
                if (format == 0xFFFE && header.Length >= 26) format = BinaryPrimitives.ReadUInt16LittleEndian(header[24..]);
                wave = new(format, channels, rate, bits, chunk);
                return channels is 1 or 2 && rate is > 0 and <= MaxRate && (format, bits) is (1, 8 or 16 or 24 or 32) or (3, 32);
            }
            at += 8 + length + (length & 1);
        }
        return false;
    }

    static IEnumerable<SoundData> DecodeWave(ReadOnlyMemory<byte> file)
    {
        SoundData chunk;
        for (int number = 0; ; number++)
        {
            yield return chunk = DecodeWave(file.Span, number);
            if (!chunk.HasMore) yield break;
        }
    }

    static SoundData DecodeWave(ReadOnlySpan<byte> file, int chunk)
    {
        if (!ReadWave(file, out var wave))
            throw new InvalidDataException($"its WAV form (kind {wave.Format}, {wave.Channels} channels, {wave.Bits} bits) cannot be read.");
        int size = wave.Bits / 8, length = wave.Data.Length / wave.FrameSize * wave.Channels;
        int most = ChunkSeconds * wave.Rate * wave.Channels, start = chunk * most;
        short[] samples = new short[Math.Min(most, length - start)];
        for (int i = 0; i < samples.Length; i++)
        {
            var sample = wave.Data.Slice((start + i) * size, size);
            samples[i] = wave.Format == 3 ? ToShort(BinaryPrimitives.ReadSingleLittleEndian(sample))
                : size == 1 ? (short)(sample[0] - 128 << 8)
                : BinaryPrimitives.ReadInt16LittleEndian(sample[^2..]); // the two most significant bytes
        }
        return new(samples, wave.Channels, wave.Rate, HasMore: start + samples.Length < length);
    }

    static IEnumerable<SoundData> DecodeVorbis(ReadOnlyMemory<byte> file)
    {
        var stream = MemoryMarshal.TryGetArray(file, out var array)
            ? new MemoryStream(array.Array!, array.Offset, array.Count)
            : new MemoryStream(file.ToArray());
        using var reader = WrapErrors(() => new VorbisReader(stream));
        if (reader.Channels is not (1 or 2) || reader.SampleRate is < 1 or > MaxRate)
            throw new InvalidDataException($"it has {reader.Channels} channels and {reader.SampleRate} samples a second.");
        float[] buffer = new float[8192];
        SoundData chunk;
        for (int left = MaxSamples; ; left -= chunk.Samples.Length)
        {
            yield return chunk = WrapErrors(() => DecodeVorbis(reader, buffer, left));
            if (!chunk.HasMore) yield break;
        }
    }

    static SoundData DecodeVorbis(VorbisReader reader, float[] buffer, int most)
    {
        short[] samples = new short[Math.Min(most, ChunkSeconds * reader.SampleRate * reader.Channels)];
        int done = 0;
        while (done < samples.Length && reader.ReadSamples(buffer, 0, Math.Min(buffer.Length, samples.Length - done)) is > 0 and var read)
            foreach (float sample in buffer.AsSpan(0, read)) samples[done++] = ToShort(sample);
        bool isFull = done == samples.Length;
        return new(isFull ? samples : samples[..done], reader.Channels, reader.SampleRate, HasMore: isFull && done < most);
    }

    static T WrapErrors<T>(Func<T> read)
    {
        try { return read(); }
        catch (Exception e) when (e is not (InvalidDataException or OutOfMemoryException))
        {
            throw new InvalidDataException($"its Ogg Vorbis data are damaged: {e.Message}", e);
        }
    }

    static short ToShort(float sample) => (short)(Math.Clamp(sample, -1, 1) * short.MaxValue);
}
