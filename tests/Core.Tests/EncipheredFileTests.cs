using Client.Core;

namespace Core.Tests;

public sealed class EncipheredFileTests : IDisposable
{
    readonly Installation client = new();
    readonly string path;

    public EncipheredFileTests()
    {
        path = client.Writable + "/a.bin";
        TextEncrypt.Enabled = true;
        TextEncrypt.Key = 0x12345678;
    }

    public void Dispose()
    {
        TextEncrypt.Enabled = false;
        client.Dispose();
    }

    [Theory]
    [InlineData(0), InlineData(3), InlineData(6), InlineData(3 * 1024 * 1024 + 5)]
    public void A_file_encrypted_in_place_decrypts_from_disk_and_from_memory(int length)
    {
        byte[] plain = new byte[length];
        new Random(1).NextBytes(plain);
        File.WriteAllBytes(path, plain);
        DataEncrypt.EncryptFile(path);

        byte[] stored = File.ReadAllBytes(path);
        Assert.Equal([0xB8, 0x22, 0, 0, 0x78, 0x56, 0x34, 0x12], stored[..8]);
        Assert.Equal(12 + length, stored.Length);
        Assert.True(DataEncrypt.LoadEncryptBufferByPath(path, out byte[]? fromDisk));
        Assert.True(DataEncrypt.LoadEncryptBufferFromMemory(ref stored));
        Assert.True(plain.AsSpan().SequenceEqual(fromDisk) && plain.AsSpan().SequenceEqual(stored));
        Assert.Equal([path], Directory.GetFiles(client.Writable));
    }

    [Fact]
    public void A_file_without_the_header_of_the_current_key_is_plaintext()
    {
        File.WriteAllText(path, "0123456789abcdef");
        DataEncrypt.EncryptFile(path);
        TextEncrypt.Key++;
        byte[] otherKey = File.ReadAllBytes(path), before = [.. otherKey], tooShort = [0xB8, 0x22, 0, 0, 0x79, 0x56, 0x34, 0x12];
        Assert.True(DataEncrypt.IsBufferEncrypt(tooShort));
        Assert.False(DataEncrypt.LoadEncryptBufferFromMemory(ref tooShort));
        Assert.False(DataEncrypt.LoadEncryptBufferFromMemory(ref otherKey));
        Assert.False(DataEncrypt.LoadEncryptBufferByPath(path, out _));
        Assert.Equal(before, otherKey);
    }

    [Theory]
    [InlineData(2u, 2)]
    [InlineData(20u, 20)]
    [InlineData(uint.MaxValue, -1)]
    public void The_stored_length_is_used_unless_it_is_implausibly_large(uint stored, int expected)
    {
        byte[] file = [.. DataEncrypt.GetBytes(8888), .. DataEncrypt.GetBytes(TextEncrypt.Key), .. DataEncrypt.GetBytes(stored), 1, 2, 3, 4, 5, 6, 7, 8];
        File.WriteAllBytes(path, file);
        bool opened = DataEncrypt.LoadEncryptBufferByPath(path, out byte[]? body);
        Assert.Equal(expected >= 0, opened);
        Assert.Equal(opened, DataEncrypt.LoadEncryptBufferFromMemory(ref file));
        if (opened) Assert.Equal((expected, expected), (body!.Length, file.Length));
        else Assert.Equal(2, client.LogLines.Count(line => line.Contains("damaged")));
    }

    [Theory]
    [InlineData(12345, "fwvw/isvmdf/Otfdwgl_ypdu_kmd.agzr")]
    [InlineData(-7, "rxtg/twecbh/Soefmbm_ryqe_pix.pdbx")]
    [InlineData(int.MinValue, "zgar/aliqxt/Wbulfhu_zrgd_myf.sula")]
    public void Obfuscated_names_round_trip_with_the_key(int key, string turned)
    {
        const string Name = "pack/dbpack/Android_data_res.jwdb";
        TextEncrypt.Key = (uint)key;
        Assert.Equal(turned, ROTEncrypt.Encode(Name));
        Assert.Equal(Name, ROTEncrypt.Decode(turned));
        TextEncrypt.Enabled = false;
        Assert.Equal(Name, ROTEncrypt.Encode(Name));
    }

    [Fact]
    public void With_encryption_off_data_passes_unchanged_and_one_line_is_logged()
    {
        byte[] stored = DataEncrypt.Encipher("plain"u8, TextEncrypt.Key), loaded = stored;
        TextEncrypt.Enabled = false;
        File.WriteAllBytes(path, stored);
        DataEncrypt.EncryptFile(path);
        Assert.Equal(stored, File.ReadAllBytes(path));
        Assert.False(DataEncrypt.LoadEncryptBufferByPath(path, out _) || DataEncrypt.LoadEncryptBufferFromMemory(ref loaded));
        Assert.Same(stored, loaded);
        Assert.Equal(["LoadEncryptBufferFromMemory "], client.LogLines);
    }
}
