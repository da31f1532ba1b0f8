/*
 * Covers the way from WebP bytes to textures, first by calling WebPConvert directly, then through
 * the TexDecoder queue. The direct tests check row order, pixel format, scaling and rejection. The
 * queue tests hand in requests with Add, release them per key with StartMultiDecode, and pump
 * OnUpdate in WaitFor, where the callbacks append to answers in order of arrival. The scales and
 * the decoder are shared static state, so Dispose restores both after each test.
 */
using Client.Core;
using Client.Res;
using EbonEngine;
using static Client.Res.TexDecodePriority;
using static Client.Res.TextureCategory;

namespace Res.Tests;

public sealed class TextureDecodingTests : IDisposable
{
    static readonly byte[] picture = Picture(200, 200);
    readonly Installation client = new();
    readonly List<(string Key, string Name, bool Succeeded)> answers = [];

    public void Dispose()
    {
        // A scale left below 1 would shrink the pictures of later tests.
        CommonConst.SceneWebpScale = CommonConst.ModelWebpScale = CommonConst.FxWebpScale = CommonConst.UIWebpScale = 1;
        TexDecoder.Instance.OnDestroy();
        TexDecoder.DestroyInstance();
        client.Dispose();
    }

    /// <summary>A lossless image, blue with a red bottom row.</summary>
    static byte[] Picture(int width, int height, byte alpha = 255)
    {
        var image = new Image(width, height);
        // The first width pixels are the bottom row. In a 5 by 3 picture, pixels 0 to 4 are red
        // and 5 to 14 blue, at four bytes each.
        for (int i = 0; i < width * height; i++)
            ((ReadOnlySpan<byte>)(i < width ? [255, 0, 0, alpha] : [0, 0, 255, alpha])).CopyTo(image.Pixels.AsSpan(i * 4));
        return image.EncodeWebP();
    }

    /// <summary>
    /// A translucent picture keeps four bytes a pixel even when RGB565 is requested; an opaque one
    /// takes three, or two in RGB565. There red is 0xF800 and blue 0x001F, which appear low byte
    /// first as 00f8 and 1f00.
    /// </summary>
    [Theory]
    [InlineData(128, true, "ff000080", "0000ff80")]
    [InlineData(255, false, "ff0000", "0000ff")]
    [InlineData(255, true, "00f8", "1f00")] // RGB565 in this machine's byte order
    public void An_image_becomes_a_texture_with_its_bottom_row_first(byte alpha, bool useRGB565, string bottom, string above)
    {
        // The texture has to stay readable here, because its pixels are fetched on the next line.
        var texture = WebPConvert.ConvertTextureImmediately(Picture(5, 3, alpha), UITexture, useRGB565, nolongerReadable: false)!;
        string pixels = Convert.ToHexStringLower(texture.GetPixels());
        Assert.Equal(string.Concat(Enumerable.Repeat(bottom, 5)) + string.Concat(Enumerable.Repeat(above, 10)), pixels);
        Assert.False(WebPConvert.ConvertTextureImmediately(Picture(5, 3, alpha), UITexture, useRGB565, nolongerReadable: true)!.Readable);
    }

    [Fact]
    public void Images_are_scaled_by_category_and_rejected_when_missing_corrupt_or_too_large()
    {
        (CommonConst.SceneWebpScale, CommonConst.ModelWebpScale, CommonConst.FxWebpScale, CommonConst.UIWebpScale) = (0.2f, 0.3f, 0.4f, 0.5f);
        // The values follow the order of the enum. Two neighbouring categories share the effect
        // scale 0.4, and the last one is not scaled.
        Assert.Equal([0.2f, 0.3f, 0.4f, 0.4f, 0.5f, 1], Enum.GetValues<TextureCategory>().Select(WebPConvert.GetWebpScaleByType));
        // Half of 513 is 256.5, which is cut to 256; half of 1 would be cut to 0, but a side never
        // falls below 1 here.
        var scaled = WebPConvert.ConvertTextureImmediately(Picture(513, 1), UITexture, false, false)!;
        Assert.Equal((256, 1), (scaled.Width, scaled.Height));
        Assert.True(WebPConvert.HaveAlpha(Picture(1, 1, alpha: 0)));

        // 1024 by 1024 is still accepted and one row more is not. Too large and missing images
        // give null, whereas corrupt or truncated data throws, so callers have to handle both
        // outcomes.
        Assert.NotNull(WebPConvert.ConvertTextureImmediately(Picture(1024, 1024), OtherTexture, false, false));
        Assert.Null(WebPConvert.ConvertTextureImmediately(Picture(1024, 1025), OtherTexture, false, false));
        Assert.Null(WebPConvert.ConvertTextureImmediately(null, OtherTexture, false, false));
        Assert.Throws<InvalidDataException>(() => WebPConvert.ConvertTextureImmediately([1, 2, 3], OtherTexture, false, false));
        Assert.Throws<InvalidDataException>(() => WebPConvert.ConvertTextureImmediately(Picture(64, 64)[..^20], OtherTexture, false, false));
    }

    /// <summary>
    /// The first case is the only one to get RGB565. Each of the others changes one thing: the
    /// property name, the lossless flag, the height or the width. The last two show that one side
    /// of 256 is not enough when the other is 128.
    /// </summary>
    [Theory]
    [InlineData(256, 256, "_MainTex", false, TextureFormat.Rgb565)]
    [InlineData(256, 256, "_NormalMap", false, TextureFormat.Rgb24)]
    [InlineData(256, 256, "", true, TextureFormat.Rgb24)]
    [InlineData(256, 128, "", false, TextureFormat.Rgb24)]
    [InlineData(128, 256, "", false, TextureFormat.Rgb24)]
    public void Large_opaque_images_use_RGB565_unless_lossless_or_normal_maps(int width, int height, string property, bool lossless,
        TextureFormat format)
    {
        byte[] image = Picture(width, height);
        Assert.Equal(format, FormatOf(null));
        // With a separate alpha image the result needs an alpha channel, so it is Rgba32 in all
        // five cases.
        Assert.Equal(TextureFormat.Rgba32, FormatOf(image));

        TextureFormat FormatOf(byte[]? alpha) => WebPConvert.ConvertTextureByThread("key",
            new() { Jpg_buf = image, Alpha_buf = alpha, mainTxtPropertyName = property, lossless = lossless }).Format;
    }

    [Fact]
    public void Decoded_images_arrive_one_per_frame_by_priority_and_in_order_within_a_key()
    {
        Material[] materials = [.. Enumerable.Range(0, 4).Select(_ => Material.Create(null))];
        Add("scene", "1", materials[0], SceneTexture);
        Add("scene", "2", materials[1], SceneTexture);
        Add("atlas", "3", materials[2], UITexture);
        Add("atlas", "4", materials[3], UITexture);
        // The scene key is released first, but the decoder starts only after both keys are queued.
        // Priority alone therefore decides that the atlas pictures, 3 and 4, come before 1 and 2.
        TexDecoder.StartMultiDecode("scene", TexDecodeType.WebP, SCENE);
        TexDecoder.StartMultiDecode("atlas", TexDecodeType.WebP, UI);
        TexDecoder.Instance.Start();
        WaitFor(4);
        Assert.Equal(["3", "4", "1", "2"], answers.Select(answer => answer.Name));
        Assert.All(materials, material => Assert.Equal((200, false), (material.MainTexture!.Width, material.MainTexture.Readable)));
        // The texture is named after the key, not after the texture name given in the request.
        Assert.Equal(("scene", WrapMode.Clamp), (materials[0].MainTexture!.Name, materials[0].MainTexture!.Wrap));
    }

    [Fact]
    public void Each_request_calls_back_once_on_success_or_failure_and_in_order_within_a_key()
    {
        // Unlike in the priority test, the decoder runs before anything is queued, so requests
        // arrive while its threads are working.
        TexDecoder.Instance.Start();
        TexDecoder.Instance.SetDecodeTextureThreadCount(4);
        var taken = Material.Create(null);
        var gone = Material.Create(null);
        // A material that already has a texture and one that is destroyed both make their request
        // fail, although the picture itself is good.
        taken.MainTexture = Texture.White;
        EngineObject.DestroyNow(gone);
        for (int i = 0; i < 100; i++)
        {
            Add($"{i}", "taken", taken, UITexture);
            Add($"{i}", "damaged", Material.Create(null), UITexture, [1, 2, 3]);
            Add($"{i}", "missing", Material.Create(null), UITexture, null);
            Add($"{i}", "gone", gone, SceneTexture);
            Add($"{i}", "good", Material.Create(null), SceneTexture);
            TexDecoder.StartMultiDecode($"{i}", TexDecodeType.WebP, (TexDecodePriority)(i % 5));
            // After key i there have been 5 * (i + 1) requests, so i = 10 waits for 55 answers in
            // total. The threads then run dry and must wake up again for the next key.
            if (i % 10 == 0) WaitFor(5 * i + 5);   // until the threads have nothing else to do
        }
        WaitFor(500);
        var keys = answers.GroupBy(static answer => answer.Key, static answer => answer.Name).ToArray();
        Assert.Equal(100, keys.Length);
        // Quick failures must not overtake slower decodes of the same key, even with four threads.
        Assert.All(keys, static names => Assert.Equal(["taken", "damaged", "missing", "gone", "good"], names));
        Assert.All(answers, answer => Assert.Equal(answer.Name == "good", answer.Succeeded));
    }

    void Add(string key, string name, Material? material, TextureCategory category) => Add(key, name, material, category, picture);

    void Add(string key, string name, Material? material, TextureCategory category, byte[]? picture) => TexDecoder.AddMultiDecodeInfo(
        key, name, material, "_MainTex", picture, "", null, category, (done, response) => answers.Add((done, response.Request.Tex_name, response.Succeeded)));

    /// <summary>
    /// Pumps the decoder until answers holds count entries in total, not count more. Each OnUpdate
    /// may deliver at most one answer, which is checked on every pass. After 60 seconds the wait
    /// gives up and reports how many came.
    /// </summary>
    void WaitFor(int count)
    {
        int before = answers.Count;
        Assert.True(SpinWait.SpinUntil(() =>
        {
            TexDecoder.Instance.OnUpdate();
            Assert.InRange(answers.Count - before, 0, 1);
            before = answers.Count;
            return before >= count;
        }, 60_000), $"{answers.Count} of {count} pictures came back");
    }
}
