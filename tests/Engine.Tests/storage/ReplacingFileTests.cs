/*
 * Checks that a ReplacingFile changes its target only on Commit and then as a whole, even with
 * several writers open at once.
 */
using EbonEngine;

namespace Engine.Tests;

public sealed class ReplacingFileTests
{
    [Fact]
    public void Two_writers_of_one_file_each_replace_it_by_their_whole_content()
    {
        string folder = Directory.CreateTempSubdirectory("files").FullName, path = folder + "/file";
        using (ReplacingFile first = new(path), second = new(path), third = new(path))
        {
            first.Stream.Write("a long content"u8);
            second.Stream.Write("short"u8);
            // The third writer is never committed, so disposing of it must discard its text. The
            // folder listing below shows that no temporary file remains.
            third.Stream.Write("not complete"u8);
            first.Commit();
            Assert.Equal("a long content", File.ReadAllText(path));
            second.Commit();
            Assert.Equal("short", File.ReadAllText(path));
        }
        ReplacingFile.Write(path, "new"u8);
        Assert.Equal("new", File.ReadAllText(path));
        Assert.Equal([path], Directory.GetFiles(folder));
        Directory.Delete(folder, recursive: true);
    }
}
