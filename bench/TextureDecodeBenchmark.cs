/*
 * Times 64 decodes of one generated WebP image, through the client's decoder and through bare
 * library calls. Setup encodes the image and starts the decoder with the thread count under test,
 * so neither is measured. The decoder's benchmark queues all its requests, then updates the
 * decoder until the callbacks have counted them.
 */
using BenchmarkDotNet.Attributes;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Bench;

/// <summary>
/// 64 images of 512 x 512 decoded into materials by the decoder's threads, against the WebP library alone on the same number of plain
/// threads.
/// </summary>
[ShortRunJob]
public class TextureDecodeBenchmark
{
    const int Count = 64, Side = 512;

    byte[] webp = [];
    Stage stage = null!;
    int decoded;

    [Params(1, 2, 4)]
    public int Threads { get; set; }

    /// <summary>Without alpha, images of this size are decoded to 16 bits per pixel.</summary>
    [Params(true, false)]
    public bool HasAlpha { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        Console.SetOut(TextWriter.Null);
        stage = new Stage();
        CommonConst.MaxOneFrameDecodeTextureCount = 1;
        var image = new Image(Side, Side);
        var random = new Random(1);
        // Channel c of pixel (x, y) is x/4 + y/4 * c plus noise of 0 to 23; alpha is 255. At x =
        // 100, y = 40, channel 2 gives 25 + 20 = 45 before noise. Sums above 255 wrap in the cast.
        for (int i = 0; i < image.Pixels.Length; i++)
            image.Pixels[i] = (byte)(i % 4 == 3 ? 255 : i / 4 % Side / 4 + i / 4 / Side / 4 * (i % 4) + random.Next(24));
        webp = image.EncodeWebP(quality: 80);
        TexDecoder.Instance.Start();
        TexDecoder.Instance.SetDecodeTextureThreadCount(Threads);
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        TexDecoder.Instance.OnDestroy();
        TexDecoder.DestroyInstance();
        stage.Dispose();
    }

    [Benchmark(Baseline = true)]
    public void LibraryAlone()
    {
        int next = 0;
        Thread[] threads = [.. Enumerable.Range(0, Threads).Select(_ => new Thread(() =>
        {
            // Each thread reuses its own buffer. The shared counter hands out 1 to 64 once each,
            // and a higher number ends the thread.
            byte[] pixels = new byte[Side * Side * 4];
            while (Interlocked.Increment(ref next) <= Count) LibWebP.Decode(webp, Side, Side, TextureFormat.Rgba32, pixels);
        }))];
        foreach (var thread in threads) thread.Start();
        foreach (var thread in threads) thread.Join();
    }

    [Benchmark]
    public void DecoderThreads()
    {
        decoded = 0;
        for (int i = 0; i < Count; i++)
        {
            TexDecoder.AddMultiDecodeInfo($"{i}", "", Material.Create(null), webp, HasAlpha ? webp : null,
                TextureCategory.SceneTexture, (_, _) => decoded++, false);
            TexDecoder.StartMultiDecode($"{i}", TexDecodeType.WebP, TexDecodePriority.SCENE);
        }
        while (decoded < Count)
        {
            int before = decoded;
            TexDecoder.Instance.OnUpdate();
            // Sleeps only when the update completed nothing.
            if (decoded == before) Thread.Sleep(1);
        }
    }
}
