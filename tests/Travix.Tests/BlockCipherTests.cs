using System.Runtime.InteropServices;

namespace Travix.Tests;

public class BlockCipherTests
{
    const uint Key = 0xC0FFEE11;

    [Fact]
    public void The_table_and_the_cipher_match_known_values()
    {
        Assert.Equal(0x55C636E2u, CryptTable.Words[0]);
        Assert.Equal(0x02BE0170u, CryptTable.Words[1]);
        Assert.Equal(0x193AA698u, CryptTable.Words[0x400]);
        Assert.Equal(0x7303286Cu, CryptTable.Words[1279]);

        uint[] words = [0, 1, 0xDEADBEEF, 0x20202020];
        new BlockCipher(Key).Encrypt(words);
        Assert.Equal([0xBB410EB5, 0x5734A8C8, 0x124BAEBC, 0x51109B62], words);
    }

    [Theory]
    [InlineData(0), InlineData(3), InlineData(4), InlineData(6), InlineData(4099)]
    public void Decryption_restores_a_buffer_and_trailing_bytes_stay_unchanged(int length)
    {
        byte[] plain = Noise(length);
        byte[] data = plain.ToArray();

        new BlockCipher(Key).Encrypt(data);
        Assert.Equal(plain[(length & ~3)..], data[(length & ~3)..]);
        if (length >= 4) Assert.NotEqual(plain[..4], data[..4]);

        new BlockCipher(Key).Decrypt(data);
        Assert.Equal(plain, data);
    }

    [Fact]
    public void Chunks_encrypt_to_the_same_bytes_as_the_whole_buffer()
    {
        byte[] whole = Noise(1026);
        byte[] pieces = whole.ToArray();
        new BlockCipher(Key).Encrypt(whole);

        var cipher = new BlockCipher(Key);
        cipher.Encrypt(pieces.AsSpan(0, 400));
        cipher.Encrypt(MemoryMarshal.Cast<byte, uint>(pieces.AsSpan(400, 4)));
        cipher.Encrypt(pieces.AsSpan(404));
        Assert.Equal(whole, pieces);

        cipher = new BlockCipher(Key);
        cipher.Decrypt(pieces.AsSpan(0, 8));
        cipher.Decrypt(pieces.AsSpan(8));
        Assert.Equal(Noise(1026), pieces);
    }

    [Theory]
    [InlineData(0, "scripts/Main.lua", 0x6E63BD98)]
    [InlineData(1, "scripts/Main.lua", 0xB5A1AE0B)]
    [InlineData(2, "scripts/Main.lua", 0x88FA8032)]
    [InlineData(0, "SCRIPTS/MAIN.LUA", 0x9B0074D6)]
    [InlineData(2, "", 0x7FED7FED)]
    public void A_text_has_one_hash_per_type_and_case_counts(uint type, string text, uint hash) =>
        Assert.Equal(hash, CryptTable.HashString(type, text));

    [Fact]
    public void A_character_beyond_the_table_fails_the_hash()
    {
        CryptTable.HashString(0, "\u04FF");
        Assert.Throws<ArgumentOutOfRangeException>(() => CryptTable.HashString(0, "\u0500"));
        Assert.Throws<ArgumentOutOfRangeException>(() => CryptTable.HashString(0x01000000, "a"));
    }

    static byte[] Noise(int length)
    {
        byte[] bytes = new byte[length];
        new Random(7).NextBytes(bytes);
        return bytes;
    }
}
