using System.Runtime.InteropServices;
using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Travix;

/// <summary>
/// An unbuffered, append-only log writer; other writers may share the file. Each line is written whole before the call returns,
/// so a crash loses nothing. Never throws: if the file cannot be written, lines are dropped.
/// </summary>
public sealed partial class LogFile : IDisposable
{
    readonly Lock gate = new();
    readonly SafeFileHandle? file;
    readonly Encoder encoder = new UTF8Encoding(encoderShouldEmitUTF8Identifier: false).GetEncoder();
    byte[] line = new byte[4096];

    public LogFile(string path)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
            file = File.OpenHandle(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
            SetFlags(file, SetStatusFlags, Append);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
        {
        }
    }

    public void WriteLine(ReadOnlySpan<char> text) => WriteLine([], text);

    /// <summary>
    /// Writes the header, the text and a newline in one write. If the text ends inside a surrogate pair, that character appears
    /// at the start of the next line's text.
    /// </summary>
    public void WriteLine(ReadOnlySpan<byte> head, ReadOnlySpan<char> text)
    {
        lock (gate)
        {
            if (file is null or { IsClosed: true }) return;
            int longest = head.Length + Encoding.UTF8.GetMaxByteCount(text.Length) + 1;
            if (line.Length < longest) line = new byte[longest];
            head.CopyTo(line);
            int length = head.Length + encoder.GetBytes(text, line.AsSpan(head.Length), flush: false);
            line[length++] = (byte)'\n';
            try
            {
                RandomAccess.Write(file, line.AsSpan(0, length), 0); // the offset is ignored in append mode
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
            }
        }
    }

    public void Dispose()
    {
        lock (gate)
            file?.Dispose();
    }

    const int SetStatusFlags = 4, Append = 0x400;

    /// <summary>Used to set O_APPEND. The runtime's own append mode tracks a position, which is wrong with several writers.</summary>
    [LibraryImport("libc", EntryPoint = "fcntl")]
    private static partial int SetFlags(SafeFileHandle file, int command, int flags);
}
