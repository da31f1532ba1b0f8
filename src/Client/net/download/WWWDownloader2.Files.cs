using System.Buffers;
using System.Globalization;
using System.Net.Http.Headers;
using Client.Core;
using Client.Update;

namespace Client.Net;

public sealed partial class WWWDownloader2
{
    /// <summary>An ordinary file: held whole, verified, then written once.</summary>
    DownloadResult FetchToMemory(DownResInfoEx record)
    {
        var content = new MemoryStream(Math.Max(0, record.size));
        using (var message = new HttpRequestMessage(HttpMethod.Get, record.Url))
        using (var reply = Ask(message))
        {
            if (reply.Status == 204)
            {
                JLog.Log("receive stream is null!!");
                return DownloadResult.FAILED;
            }
            Copy(reply, content);
        }

        byte[] bytes = content.Length == content.Capacity ? content.GetBuffer() : content.ToArray();
        if (!Verify(record, Util.MD5Buffer(bytes))) return DownloadResult.MD5_NOT_MATCH;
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

        long length;
        using (var file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.ReadWrite, bufferSize: 0))
        {
            if (file.Length >= record.size) Interlocked.Add(ref _downloadSizeForProgress, (int)file.Length);
            else
            {
                FetchRest(record, file);
                if (file.Length < record.size) throw new IOException($"only {file.Length} of {record.size} bytes came");
                File.Delete(side);
            }
            length = file.Length;
        }

        string md5 = Util.Md5file(path);
        if (Verify(record, md5, sizeFits: length == record.size))
        {
            owner.UpdateRes(record.Path, record.version, record.md5);
            return DownloadResult.SUCCESS;
        }
        owner.UpdateRes(record.Path, 0, md5);
        File.Delete(path);
        return DownloadResult.MD5_NOT_MATCH;
    }

    void FetchRest(DownResInfoEx record, FileStream file)
    {
        long start = file.Length;
        using var message = new HttpRequestMessage(HttpMethod.Get, record.Url) { Headers = { Range = new RangeHeaderValue(start, null) } };
        try
        {
            using var reply = Ask(message);
            var range = reply.Headers.ContentRange;
            // Somebody else may answer in the server's place, such as the login page of a network: that must not cost what is there.
            if ((reply.Status == 206 ? range?.Length : reply.Headers.ContentLength) < record.size) throw new HttpFailure("the server has another file of that name");
            if (reply.Status != 206) start = 0; // it sends the whole file
            else if (range?.From != start) throw new HttpFailure($"the server goes on at {range?.From} instead of {start}");

            file.SetLength(start);
            file.Position = start;
            Interlocked.Add(ref _downloadSizeForProgress, (int)start);
            Copy(reply, file, countsAsProgress: true);
        }
        catch (HttpFailure e) when (e.Status == 416)
        {
            file.SetLength(0); // its file ends before this one: nothing here can be trusted
            throw;
        }
    }

    void Copy(HttpReply reply, Stream target, bool countsAsProgress = false)
    {
        byte[] buffer = ArrayPool<byte>.Shared.Rent(downloadBufferSize);
        try
        {
            while (reply.Read(buffer, 0, buffer.Length) is > 0 and var read)
            {
                if (countsAsProgress && !workers.IsRunning) throw new OperationCanceledException("download stopped");
                target.Write(buffer, 0, read);
                Interlocked.Add(ref _downloadSizeForSpeed, read);
                if (countsAsProgress) Interlocked.Add(ref _downloadSizeForProgress, read);
            }
        }
        finally { ArrayPool<byte>.Shared.Return(buffer); }
    }
}
