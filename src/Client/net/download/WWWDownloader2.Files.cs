using System.Buffers;
using System.Globalization;
using System.Net.Http.Headers;
using Client.Core;
using EbonEngine;

namespace Client.Net;

public sealed partial class WWWDownloader2
{
    /// <summary>A list may be wrong: a larger file grows its buffer as it comes.</summary>
    const int LargestFirstBuffer = 256 << 20;

    /// <summary>An ordinary file: buffered in memory, then installed.</summary>
    DownloadResult FetchToMemory(DownResInfoEx record, FileInstaller installer)
    {
        var content = new MemoryStream();
        using (var message = new HttpRequestMessage(HttpMethod.Get, record.Url))
        using (var reply = Send(message, record))
        {
            if (reply.Status == 204)
            {
                JLog.Log("receive stream is null!!");
                return DownloadResult.FAILED;
            }
            content.Capacity = Math.Clamp(record.size, 0, LargestFirstBuffer);
            // Something else may answer in the server's place, such as a captive portal, and proves nothing about the file.
            record.MayComeLater |= reply.Headers.ContentType?.MediaType == "text/html";
            Copy(reply, content, record.size > 0 ? Math.Max(record.size, sizeAllowResumeDownload) : HttpReply.MaxBodyLength);
        }

        content.Position = 0;
        if (!installer.Install(content)) return Mismatch(record, installer);
        record.md5 = installer.Md5;
        record.size = (int)content.Length;
        record.Buffer = content.Length == content.Capacity ? content.GetBuffer() : content.ToArray();
        Interlocked.Add(ref _downloadSizeForProgress, record.size);
        return DownloadResult.SUCCESS;
    }

    /// <summary>
    /// A large file: written to its destination as it arrives. Until it is complete a side file names its version, so that the
    /// next attempt, perhaps in another run, knows whether it can resume.
    /// </summary>
    DownloadResult FetchToFile(DownResInfoEx record, FileInstaller installer)
    {
        string path = record.OutputPath;
        FileHelperEx.MakeFolderOf(path);
        installer.BeginReplacing();
        long length = ResumableLength(path, record.version);
        if (length == 0)
        {
            File.Delete(path);
            ReplacingFile.Write(SideFileOf(path), System.Text.Encoding.ASCII.GetBytes(record.version.ToString(CultureInfo.InvariantCulture)));
        }

        if (length >= record.size) Interlocked.Add(ref _downloadSizeForProgress, (int)length);
        else
        {
            FetchRest(record, length);
            length = new FileInfo(path).Length;
            if (length < record.size) throw new IOException($"only {length} of {record.size} bytes came");
        }

        bool isListed = installer.InstallInPlace();
        File.Delete(SideFileOf(path)); // until here the next attempt needs it, to know the file again
        if (!isListed) return Mismatch(record, installer);
        record.md5 = installer.Md5;
        return DownloadResult.SUCCESS;
    }

    /// <summary>Bytes that earlier attempts have downloaded of that version of a large file.</summary>
    internal static long ResumableLength(string path, int version)
    {
        string side = SideFileOf(path);
        bool canResume = File.Exists(path) && File.Exists(side) && File.ReadAllText(side) == version.ToString(CultureInfo.InvariantCulture);
        return canResume ? new FileInfo(path).Length : 0;
    }

    internal static string SideFileOf(string path) => path + ".version";

    static DownloadResult Mismatch(DownResInfoEx record, FileInstaller installer)
    {
        JLog.Log("[KeyPath]md5 error    path[{0}]   need_to_public_md5[{1}] really_download_md5[{2}]", record.Path, record.md5, installer.Md5);
        record.IsReplaced = installer.Md5 == record.OtherMd5;
        record.OtherMd5 = installer.Md5;
        return DownloadResult.MD5_NOT_MATCH;
    }

    /// <summary>
    /// Requests the missing range. Something else may answer in the server's place, such as a captive portal, so a reply is
    /// appended only when its range and length are those of this file.
    /// </summary>
    void FetchRest(DownResInfoEx record, long start)
    {
        string path = record.OutputPath;
        using var message = new HttpRequestMessage(HttpMethod.Get, record.Url) { Headers = { Range = new RangeHeaderValue(start, null) } };
        try
        {
            using var reply = Send(message, record);
            bool isRest = reply.Status == 206;
            var range = reply.Headers.ContentRange;
            if (isRest && range?.From != start) throw new HttpFailure($"the server resumes at {range?.From} instead of {start}");
            long? size = isRest ? range!.Length ?? range.To + 1 : reply.Headers.ContentLength;
            if (size is null) FetchUnmeasured(record, reply);
            else if (size != record.size) throw AnotherFile();
            else
            {
                using var file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.ReadWrite, bufferSize: 0);
                file.SetLength(isRest ? start : 0); // a server without ranges sends the whole file
                file.Position = file.Length;
                Interlocked.Add(ref _downloadSizeForProgress, (int)file.Length);
                Copy(reply, file, size.Value - file.Length, countsAsProgress: true);
            }
        }
        catch (HttpFailure e) when (e.Status == 416)
        {
            File.WriteAllBytes(path, []); // the server's file is shorter than the local part, so they are different files
            throw;
        }
    }

    /// <summary>A reply without a length goes to a temporary file: only its end shows whether it is the requested one.</summary>
    void FetchUnmeasured(DownResInfoEx record, HttpReply reply)
    {
        using var whole = new ReplacingFile(record.OutputPath);
        Copy(reply, whole.Stream, record.size, countsAsProgress: true);
        if (whole.Stream.Length < record.size) throw AnotherFile();
        whole.Commit();
    }

    static HttpFailure AnotherFile() => new("the server has another file of that name", status: 200);

    /// <param name="longest">The most bytes to accept; a longer reply is another file.</param>
    /// <param name="countsAsProgress">
    /// For <see cref="FetchToFile"/>: the bytes count as they come, and the copy ends when the workers are told to stop.
    /// </param>
    void Copy(HttpReply reply, Stream target, long longest, bool countsAsProgress = false)
    {
        if (reply.Headers.ContentLength > longest) throw AnotherFile();
        byte[] buffer = ArrayPool<byte>.Shared.Rent(downloadBufferSize);
        try
        {
            while (reply.Read(buffer, 0, buffer.Length) is > 0 and var read)
            {
                if (countsAsProgress && !workers.IsRunning) throw new OperationCanceledException("download stopped");
                if ((longest -= read) < 0) throw AnotherFile();
                target.Write(buffer, 0, read);
                Interlocked.Add(ref _downloadSizeForSpeed, read);
                if (countsAsProgress) Interlocked.Add(ref _downloadSizeForProgress, read);
            }
        }
        finally { ArrayPool<byte>.Shared.Return(buffer); }
    }
}
