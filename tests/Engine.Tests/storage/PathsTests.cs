/*
 * Pins down Paths.Below, which joins a folder and a name and gives null unless the result lies
 * strictly inside the folder.
 */
using EbonEngine;

namespace Engine.Tests;

public sealed class PathsTests
{
    /// <summary>
    /// "../xy/a" leads to /home/xy/a, which begins with the text "/home/x" but is outside that
    /// folder. An empty name and "a/.." lead to the folder itself and are refused too.
    /// </summary>
    [Theory]
    [InlineData("/home/x", "a/b", "/home/x/a/b"), InlineData("/home/x/", "/a", "/home/x/a"), InlineData("/home/x/../y", "a/../b", "/home/y/b")]
    [InlineData("/", "a", "/a"), InlineData("/home/x", "..a", "/home/x/..a")]
    [InlineData("/home/x", "../a", null), InlineData("/home/x", "../xy/a", null), InlineData("/home/x", "a/../../x", null)]
    [InlineData("/home/x", "", null), InlineData("/home/x/", "a/..", null), InlineData("/home/x", @"..\a", null), InlineData("/home/x", "a\0", null)]
    public void A_name_resolves_inside_its_folder_or_not_at_all(string folder, string name, string? path) => Assert.Equal(path, Paths.Below(folder, name));
}
