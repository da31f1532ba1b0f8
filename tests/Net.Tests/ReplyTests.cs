/*
 * Checks the helpers that rename an address's endpoint, pack its parameters into an encrypted JSON
 * object, and decrypt or split replies. No server is needed, but ConfuseParamUtil keeps its key
 * and vector in static members, which the constructor sets before each test.
 */
using System.Security.Cryptography;
using System.Text;
using Client.Net;
using TestServer;

namespace Net.Tests;

public sealed class ReplyTests
{
    /// <summary>
    /// Used as UTF-8 bytes, they have valid AES sizes: 32 for the key and 16 for the vector.
    /// </summary>
    const string Key = "0123456789abcdef0123456789abcdef", Vector = "fedcba9876543210";

    public ReplyTests()
    {
        ConfuseParamUtil.myKey = Key;
        ConfuseParamUtil.myIV = Vector;
    }

    /// <summary>
    /// The name also occurs in the host, and 'p' in 'http', 'api' and 'php', so replacing by text
    /// alone would damage the address.
    /// </summary>
    [Theory]
    [InlineData("http://h/api/login.php", "http://h/api/gateway_v2.php")]
    [InlineData("http://login.x/api/login", "http://login.x/api/gateway_v2")]
    [InlineData("http://h/api/p.php", "http://h/api/gateway_v2.php")]
    [InlineData("http://h/api/", "http://h/api/"), InlineData("http://login.x", "http://login.x"), InlineData("", "")]
    public void The_gateway_replaces_only_the_endpoint_name(string url, string replaced) =>
        Assert.Equal(replaced, ConfuseParamUtil.ReplaceLinkInterfaceName(url));

    /// <summary>
    /// Values are taken as they stand: '%41' is not decoded, only the first '=' splits, and a
    /// repeated name gives a second member.
    /// </summary>
    [Theory]
    [InlineData("http://h/api/login.php?a=1&b=x=y&c&a=%41", """{"ts_module":"login","a":"1","b":"x=y","c":"","a":"%41",""")]
    [InlineData("http://h/api/login?", """{"ts_module":"login",""")]
    [InlineData("http://h/api/login?a=\",\"x\":\"\\\n", """{"ts_module":"login","a":"\",\"x\":\"\\\u000a",""")]
    public void Parameters_become_members_of_one_JSON_object(string url, string text)
    {
        string sent = ConfuseParamUtil.AESDecrypt(ConfuseParamUtil.EncryptLinkParametersPost(url)!, Key, Vector);
        Assert.StartsWith(text + "\"request_time\":\"", sent);
        // Skips the 16 characters of "request_time":" and drops the closing quote and brace.
        long time = long.Parse(sent[(text.Length + 16)..^2]);
        Assert.InRange(time, DateTimeOffset.UtcNow.ToUnixTimeSeconds() - 60, DateTimeOffset.UtcNow.ToUnixTimeSeconds());
    }

    [Fact]
    public void A_reply_is_decrypted_unless_it_is_a_plain_error_message()
    {
        Assert.Equal("a warning", ConfuseParamUtil.GetResultFromBinaryEncryptData("A Warning"u8.ToArray()));
        Assert.Equal("an error", ConfuseParamUtil.GetResultFromBinaryEncryptData("An Error"u8.ToArray()));
        // Fifteen bytes are less than one AES block.
        Assert.Equal("", ConfuseParamUtil.GetResultFromBinaryEncryptData(new byte[15]));

        // A cipher text that holds the word by chance.
        byte[] chance = [0xFF, .. "warning"u8, 0, 1, 2, 3, 4, 5, 6, 7];
        using var cipher = Aes.Create();
        cipher.Key = Encoding.UTF8.GetBytes(Key);
        // The first block also serves as the vector for encrypting an empty text. The second block
        // therefore decrypts to valid padding, and the first to 16 bytes of arbitrary text.
        string text = ConfuseParamUtil.GetResultFromBinaryEncryptData([.. chance, .. cipher.EncryptCbc(Array.Empty<byte>(), chance)]);
        Assert.True(text.Length > 0 && !text.Contains("warning"));
        // Nine characters are no valid AES key length, which gives null and not an exception.
        Assert.Null(ConfuseParamUtil.AESEncrypt("text", "short key", Vector));
    }

    [Theory]
    [InlineData("success", "success|")]
    [InlineData("ok", "ok|")]
    [InlineData("successful", "success|")]
    [InlineData("failure&msg=a=b", "failure|a=b")]
    [InlineData("a&b", "a|&b")]
    public void A_state_reply_is_split_at_its_first_separators(string reply, string parts)
    {
        string heard = "";
        // Appending to the text would reveal a second call of the callback.
        HTTPParser.ParseToJson(reply, (state, value) => heard += $"{state}|{value}");
        Assert.Equal(parts, heard);
    }

    [Fact]
    public void The_configuration_reply_has_two_sections_between_markers()
    {
        string reply = Encoding.UTF8.GetString(WebReply.Configuration("{}", "MobileTable = {}").Body);
        Assert.Equal(("{}", "MobileTable = {}"), (HTTPParser.ParseVantrelJson(reply), HTTPParser.ParseVantrelLua(reply)));
        // A start marker without its end is refused, and so are markers in the wrong order.
        Assert.Throws<FormatException>(() => HTTPParser.ParseVantrelJson("vantrel_json_start:{}"));
        Assert.Throws<FormatException>(() => HTTPParser.ParseVantrelLua("vantrel_lua_end vantrel_lua_start:"));
    }
}
