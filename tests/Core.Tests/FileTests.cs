using Client.Core;
using Client.Toolbox;
using static Fixtures.Installation;

namespace Core.Tests;

public sealed class FileTests : IDisposable
{
    readonly Installation client = new();
    public void Dispose() => client.Dispose();

    [Fact]
    public void The_writable_copy_of_a_file_overrides_the_packaged_one_until_it_is_deleted()
    {
        Put(client.Package, "misc/a.txt", "\uFEFFpackaged");
        FileHelperEx.WriteAllText("misc//a.txt", "written");
        Assert.Equal("written", FileHelperEx.ReadAllText("/misc/a.txt"));
        Assert.Equal(client.Writable + "/misc/a.txt", Util.GetReadablePath("misc/a.txt"));
        File.Delete(client.Writable + "/misc/a.txt");
        Assert.Equal("\uFEFFpackaged", FileHelperEx.ReadAllText("/misc/a.txt"));
        Assert.Equal(client.Package + "/misc/a.txt", Util.GetReadablePath("misc/a.txt"));
        Assert.Equal("", FileHelperEx.ReadAllText("misc/b.txt"));
        Assert.Null(FileHelperEx.ReadAllBytes("misc/b.txt"));
    }

    [Fact]
    public void A_failed_write_leaves_the_file_as_it_was_and_says_why()
    {
        string file = Put(client.Writable, "a/b.bin", "before");
        Assert.False(FileHelperEx.WriteFile(null, file, false));
        Assert.False(FileHelperEx.WriteFile(new FailingStream(), file));
        Assert.Equal("before", File.ReadAllText(file));
        Assert.Equal([file], Directory.GetFiles(client.Writable + "/a"));
        Assert.Equal(2, client.LogLines.Length);
        Assert.All(client.LogLines, line => Assert.StartsWith($"WriteFile error   file[{file}]   error[", line));
        Assert.EndsWith("error[the line is cut]", client.LogLines[1]);

        Assert.False(FileHelperEx.WriteFile([1], file + "/below a file", false));
        Assert.StartsWith("CreateParentDirectory error   file[", client.LogLines[^1]);
    }

    [Fact]
    public void A_stream_is_copied_in_chunks_of_the_buffer_and_a_path_is_trimmed()
    {
        byte[] content = [.. Enumerable.Range(1, 20).Select(static i => (byte)i)];
        byte[] buffer = new byte[8];
        Assert.True(FileHelperEx.WriteFile(new MemoryStream(content), client.Writable + "/x/y/copy", buffer));
        Assert.Equal([17, 18, 19, 20, 13, 14, 15, 16], buffer);
        Assert.True(FileHelperEx.WriteFile([1, 2], $" {client.Writable}/x/z/plain ", needEncrypt: true));
        Assert.Equal(content, File.ReadAllBytes(client.Writable + "/x/y/copy"));
        Assert.Equal([1, 2], File.ReadAllBytes(client.Writable + "/x/z/plain"));
    }

    [Theory]
    [InlineData("../escaped"), InlineData("a/../../escaped"), InlineData("/../writable2/escaped")]
    public void Paths_that_escape_the_writable_folder_are_not_written(string name)
    {
        FileHelperEx.WriteAllBytes(name, [1]);
        Assert.False(FileHelperEx.WriteFile([1], Util.GetWritablePath(name), false));
        Assert.Equal(2, client.LogLines.Count(line => line.Contains("out of the writable folder")));
        Assert.Empty(Directory.GetFiles(Path.GetDirectoryName(client.Writable)!, "escaped", SearchOption.AllDirectories));
    }

    [Fact]
    public void Nothing_outside_the_writable_folder_is_read_or_moved()
    {
        string outside = Put(client.Writable + "/..", "other.db", "not ours"), log = Put(client.Writable + "/..", "other.log", "not ours either");
        Assert.Null(FileHelperEx.ReadAllBytes("../other.db"));
        Assert.False(SQLTools.OpenOrCreateDB(out _, "../other.db", allowDeleteDB: true));
        foreach (string named in (string[])["../other.db", "log_/../../other.log", "preferences.json"])
        {
            Put(client.Writable, "preferences.json", "kept");
            Put(client.Writable, "log.in", named);
            using var files = new LogFiles(client.Writable, DateTime.Now);
        }
        Assert.Equal(("not ours", "not ours either"), (File.ReadAllText(outside), File.ReadAllText(log)));
        Assert.Equal("kept", File.ReadAllText(client.Writable + "/preferences.json"));
    }

    [Theory, InlineData("/to"), InlineData("/to/")]
    public void Archive_entries_cannot_escape_the_target_folder(string target)
    {
        string zip = client.Writable + "/a.zip";
        using (var archive = System.IO.Compression.ZipFile.Open(zip, System.IO.Compression.ZipArchiveMode.Create))
            foreach (string name in (string[])["in/a.txt", "../out.txt"])
                using (var writer = new StreamWriter(archive.CreateEntry(name).Open())) writer.Write(name);
        Assert.True(FileHelperEx.UnzipToDirectory(client.Writable + target, zip));
        Assert.Equal([client.Writable + "/to/in/a.txt"], Directory.GetFiles(client.Writable, "*.txt", SearchOption.AllDirectories));
        File.WriteAllText(zip, "no archive");
        Assert.False(FileHelperEx.UnzipToDirectory(client.Writable + target, zip));
    }

    [Fact]
    public void Files_are_joined_in_order_and_a_missing_one_leaves_no_result()
    {
        string a = Put(client.Writable, "a", "1"), b = Put(client.Writable, "b", "2"), joined = client.Writable + "/joined";
        Assert.True(FileHelperEx.FileConcat(joined, new([a, b]), false));
        Assert.Equal("12", File.ReadAllText(joined));
        Assert.False(FileHelperEx.FileConcat(joined, new([a]), false));
        Assert.False(FileHelperEx.FileConcat(joined, new([a, "missing", b]), true));
        Assert.False(File.Exists(joined));
    }

    sealed class FailingStream : MemoryStream
    {
        public override int Read(Span<byte> buffer) => Position++ == 0 ? 1 : throw new IOException("the line is cut");
    }
}
