/*
 * Covers Util's path helpers: slash clean-up, download URLs, and the lookup of packaged files
 * through a JSON name map. The map lies in the package folder under the MD5 of the package name,
 * so tests put it there before the first lookup. ClientInfo's values are static and outlive a
 * test.
 */
using System.Text;
using Client.Core;
using Client.Toolbox;
using static Fixtures.Installation;

namespace Core.Tests;

public sealed class PathTests : IDisposable
{
    readonly Installation client = new();
    public void Dispose() => client.Dispose();

    /// <summary>
    /// One pass turns each double slash into one without looking at the result again, so "a///b"
    /// keeps a double slash. For "//a", stripping removes just the first slash.
    /// </summary>
    [Theory]
    [InlineData("a/b", "/a/b", "a/b"), InlineData("/a//b", "/a/b", "a/b"), InlineData("a///b", "/a//b", "a//b")]
    [InlineData("", "/", ""), InlineData("//a", "/a", "/a")]
    public void Paths_are_normalised_in_one_pass(string name, string normalised, string stripped)
    {
        Assert.Equal(normalised, Util.NormalizePath(name));
        Assert.Equal(stripped, Util.StripFirstSplash(name));
    }

    [Fact]
    public void A_download_URL_always_uses_the_current_server_version()
    {
        ClientInfo.resRoot = "http://a";
        ClientInfo.resRootBak = "http://b";
        ClientInfo.remoteResVersion = 7;
        // The 12 passed in is ignored in favour of remoteResVersion, 7.
        Assert.Equal("http://a//x/y?v=7", Util.GetHTTPDownloadPath("x//y", 12, false));
        ClientInfo.bOpenUrlRewrite = true;
        // Here the backup root is used, and the version also appears as a folder.
        Assert.Equal("http://b/mobileclient_version_7//x?v=7", Util.GetHTTPDownloadPath("x", 12, true));
        ClientInfo.bOpenUrlRewrite = false;
    }

    [Fact]
    public void Packaged_files_are_resolved_through_the_name_map()
    {
        Put(client.Package, Util.MD5Buffer(Encoding.UTF8.GetBytes(client.PackageName)), """{"a/b.bin":"x1","a/gone":"x2"}""");
        Put(client.Package, "x1", "");
        Assert.Equal(client.Package + "/x1", Util.GetReadOnlyPath("/a/b.bin"));
        Assert.Equal(client.Package + "/x1", Util.GetReadOnlyPath(@"\a\b.bin"));
        Assert.Equal(client.Package + "/a/c", Util.GetReadOnlyPath("a/c"));
        Assert.EndsWith("!assets/x1", Util.GetReadOnlyPathForLoadFromFile("a/b.bin"));
        Assert.DoesNotContain(client.LogLines, line => line.StartsWith("找不到"));
        Util.GetReadOnlyPath("a/gone");
        // A mapped name without a file is logged with both names, unlike a name that the map
        // lacks.
        Assert.Equal("找不到混淆后的资源路径 x2，原路径为 a/gone", client.LogLines[^1]);
    }

    [Fact]
    public void A_corrupt_name_map_logs_one_error_and_leaves_names_unchanged()
    {
        Put(client.Package, Util.MD5Buffer(Encoding.UTF8.GetBytes(client.PackageName)), """{"a/b.bin":""");
        Assert.Equal(client.Package + "/a/b.bin", Util.GetReadOnlyPath("a/b.bin"));
        // The second lookup must not report the damaged map again.
        Assert.Equal(client.Package + "/a/b.bin", Util.GetReadOnlyPath("a/b.bin"));
        Assert.Single(client.LogLines, line => line.Contains("damaged"));
    }
}
