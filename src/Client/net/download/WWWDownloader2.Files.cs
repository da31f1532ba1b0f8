using System.Buffers;
using System.Globalization;
using System.Net.Http.Headers;
using Client.Core;
using EbonEngine;

namespace Client.Net;

public sealed partial class WWWDownloader2
{
    /// <summary>An ordinary file: held whole, verified, then written once.</summary>
    DownloadResult FetchToMemory(DownResInfoEx record)
    {
        var content = new MemoryStream(Math.Clamp(record.size, 0, sizeAllowResumeDownload));
        using (var message = new HttpRequestMessage(HttpMethod.Get, record.Url))
        using (var reply = Ask(message))
        {
            if (reply.Status == 204)
            {
                JLog.Log("receive stream is null!!");
                return DownloadResult.FAILED;
            }
            Copy(reply, content, record.size > 0 ? Math.Max(record.size, sizeAllowResumeDownload) : HttpReply.LongestBody);
        }

        byte[] bytes = content.Length == content.Capacity ? content.GetBuffer() : content.ToArray();
        if (!Verify(record, Digests.MD5Buffer(bytes), sizeFits: record.size <= 0 || bytes.Length == record.size)) return DownloadResult.MD5_NOT_MATCH;
        (record.size, record.Buffer) = (bytes.Length, bytes);
        if (!Store(record, bytes)) return DownloadResult.FAILED;
        Interlocked.Add(ref _downloadSizeForProgress, record.size);
        return DownloadResult.SUCCESS;
    }

    bool Store(DownResInfoEx record, byte[] bytes)
    {
        // The database of resources has a place of its own, which its path doesn't tell.
        bool isDatabase = record.Path.EndsWith("jwdb", StringComparison.Ordinal);
        if (record.FileType == FileType.NormalFile && !isDatabase)
            return owner.UpdateResData(record.Path, record.version, record.md5, bytes);
        if (!FileHelperEx.WriteFile(bytes, record.OutputPath, false)) return false;
        if (isDatabase) owner.UpdateRes(record.Path, record.version, record.md5);
        return true;
    }

    /// <summary>
    /// A large file: written to its place as it arrives. Until it is whole a side file names its version, so that the next
    /// attempt, perhaps in another run, knows whether it can go on.
    /// </summary>
    DownloadResult FetchToFile(DownResInfoEx record)
    {
        record.RetryTime = owner.MaxRetryTime + 1; // what has come is kept: trying again is the player's choice
        string path = record.OutputPath, side = path + ".version", version = record.version.ToString(CultureInfo.InvariantCulture);
        FileHelperEx.MakeFolderOf(path);
        if (!File.Exists(path) || !File.Exists(side) || File.ReadAllText(side) != version)
        {
            File.Delete(path);
            ReplacingFile.Write(side, System.Text.Encoding.ASCII.GetBytes(version));
        }

        long length = File.Exists(path) ? new FileInfo(path).Length : 0;
        if (length >= record.size) Interlocked.Add(ref _downloadSizeForProgress, (int)length);
        else
        {
            FetchRest(record, length);
            length = new FileInfo(path).Length;
            if (length < record.size) throw new IOException($"only {length} of {record.size} bytes came");
            File.Delete(side);
        }

        string md5 = Digests.Md5file(path);
        if (Verify(record, md5, sizeFits: length == record.size))
        {
            owner.UpdateRes(record.Path, record.version, record.md5);
            return DownloadResult.SUCCESS;
        }
        owner.UpdateRes(record.Path, 0, md5);
        File.Delete(path);
        return DownloadResult.MD5_NOT_MATCH;
    }

    /// <summary>
    /// Asks for what is missing. Somebody else may answer in the server's place, such as the login page of a network, so only
    /// what is sure to be of this file joins what is there already.
    /// </summary>
    void FetchRest(DownResInfoEx record, long start)
    {
        string path = record.OutputPath;
        using var message = new HttpRequestMessage(HttpMethod.Get, record.Url) { Headers = { Range = new RangeHeaderValue(start, null) } };
        try
        {
            using var reply = Ask(message);
            bool isRest = reply.Status == 206;
            var range = reply.Headers.ContentRange;
            if (isRest && range?.From != start) throw new HttpFailure($"the server goes on at {range?.From} instead of {start}");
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
            File.WriteAllBytes(path, []); // its file ends before this one: nothing here can be trusted
            throw;
        }
    }

    /// <summary>A reply that does not tell its length shows only at its end whether it is the file. Until then it lies beside it.</summary>
    void FetchUnmeasured(DownResInfoEx record, HttpReply reply)
    {
        using var whole = new ReplacingFile(record.OutputPath);
        Copy(reply, whole.Stream, record.size, countsAsProgress: true);
        if (whole.Stream.Length < record.size) throw AnotherFile();
        whole.Commit();
    }

    static HttpFailure AnotherFile() => new("the server has another file of that name");

    /// <param name="longest">Of what is still to come. A reply that goes on beyond that is not what was asked for.</param>
    void Copy(HttpReply reply, Stream target, long longest, bool countsAsProgress = false)
    {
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
