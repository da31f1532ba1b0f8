using System.Runtime.InteropServices;
using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Travix;

/// <summary>
/// One writer of a log file that others may write, read and move at the same time. A line is in the file when the call returns,
/// whole and behind every earlier one, so nothing is lost when the process ends, however it ends.
/// A file that cannot be opened or written loses its lines: logging never fails its caller.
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
    /// Writes the head, the text and a line break at once. A text may end within a character that the next text goes on with:
    /// the character then stands in the next line.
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
                RandomAccess.Write(file, line.AsSpan(0, length), 0); // the place has no effect: the system appends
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

    /// <summary>Makes the system put every write at the end of the file as it is then; the runtime itself remembers a place.</summary>
    [LibraryImport("libc", EntryPoint = "fcntl")]
    private static partial int SetFlags(SafeFileHandle file, int command, int flags);
}
