/*
 * Runs the same 64 KiB through the project's compressor and through ZLibStream, in both
 * directions. Both inflaters read the stream that Fill makes with the project's own Deflate.
 */
using System.IO.Compression;
using System.Text;
using BenchmarkDotNet.Attributes;
using Travix;

namespace Bench;

/// <summary>Deflates and inflates a script of 64 KiB, against the runtime's own streams.</summary>
[MemoryDiagnoser]
public class CompressorBenchmark
{
    /// <summary>
    /// Prices repeat only after 1,000 lines (0, 919, 838 and so on). The text must reach 65,536
    /// bytes, or the slice throws.
    /// </summary>
    readonly byte[] plain = Encoding.UTF8.GetBytes(string.Concat(Enumerable.Range(0, 3_000)
        .Select(n => $"items[{n}] = {{ price = {n * 7919 % 1000} }}\n")))[..65_536];
    readonly byte[] inflated = new byte[65_536];
    readonly byte[] buffer = new byte[Compressor.DeflateBound(65_536)];
    byte[] stream = [];

    /// <summary>
    /// The range copies the array, so later deflating into buffer leaves stream intact.
    /// </summary>
    [GlobalSetup]
    public void Fill() => stream = buffer[..Compressor.Deflate(buffer, plain)];

    [Benchmark(Baseline = true)]
    public void DeflateByRuntime()
    {
        using var deflater = new ZLibStream(new MemoryStream(buffer), CompressionLevel.Fastest);
        deflater.Write(plain);
    }

    [Benchmark]
    public int Deflate() => Compressor.Deflate(buffer, plain);

    [Benchmark]
    public void InflateByRuntime()
    {
        using var inflater = new ZLibStream(new MemoryStream(stream), CompressionMode.Decompress);
        inflater.ReadExactly(inflated);
    }

    [Benchmark]
    public int Inflate() => Compressor.Inflate(stream, inflated);
}
