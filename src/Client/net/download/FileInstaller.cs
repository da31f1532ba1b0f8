using System.Buffers;
using System.Security.Cryptography;
using Client.Core;
using EbonEngine;

namespace Client.Net;

/// <summary>
/// Verifies one file from the server, stores it and records it, whether it was downloaded or extracted from an archive. Archives are not
/// recorded. A failure to write or to record is an <see cref="IOException"/>. When a file is installed twice at the same time, each
/// installation writes a temporary file, and the last one to end stays. Only <see cref="InstallInPlace"/> needs the destination for itself.
/// </summary>
/// <param name="file">What the server's list says about the file, and its destination.</param>
sealed class FileInstaller(IDownloadOwner owner, DownResInfo file)
{
    const int BufferSize = 1 << 20;

    /// <summary>
    /// Scripts and their archives, the logic module, bundles (they hold shaders and behaviour), the database that holds
    /// bundles, and the remote list, which holds the digests of all of these.
    /// </summary>
    static readonly string[] alwaysVerified = [".pak", ".lua", "/kro.bytes", ".ebon3d", "jwdb", "_remote_file.json"];

    /// <summary>The MD5 of the content that was last verified, whether it matched or not.</summary>
    public string Md5 { get; private set; } = "";
    /// <summary>The MD5 is compared whatever the file's name and the configuration.</summary>
    public bool RequiresDigest { get; init; }

    /// <summary>Whether the file must have the listed MD5. Files that decide which code runs always must, regardless of the configuration.</summary>
    public static bool NeedsDigest(IDownloadOwner owner, string path) =>
        owner.BCheckMd5 || alwaysVerified.Any(ending => path.EndsWith(ending, StringComparison.OrdinalIgnoreCase));

    /// <summary>False when the content is not the listed file; the installed one then stays as it is.</summary>
    public bool Install(Stream content)
    {
        FileHelperEx.MakeFolderOf(file.OutputPath);
        using var replacement = new ReplacingFile(file.OutputPath);
        Md5 = CopyAndHash(content, replacement.Stream);
        if (!IsListedFile(replacement.Stream.Length)) return false;
        BeginReplacing();
        replacement.Commit(flushToDisk: true);
        Require(IsArchive || owner.UpdateRes(file.Path, file.version, Md5));
        return true;
    }

    /// <summary>
    /// To be called before anything is written straight to the destination. From here until the new file is recorded, the file counts as
    /// not downloaded, also when the program ends meanwhile.
    /// </summary>
    public void BeginReplacing() => Require(IsArchive || owner.BeginReplacing(file.Path, file.version));

    /// <summary>For a file that was written straight to its destination. False when it is not the listed one; it is then deleted.</summary>
    public bool InstallInPlace()
    {
        long length;
        // Flush needs the write access.
        using (var written = new FileStream(file.OutputPath, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite))
        {
            written.Flush(flushToDisk: true);
            Md5 = CopyAndHash(written, Stream.Null);
            length = written.Length;
        }
        bool isListed = IsListedFile(length);
        Require(IsArchive || (isListed ? owner.UpdateRes(file.Path, file.version, Md5) : owner.Forget(file.Path)));
        if (!isListed) File.Delete(file.OutputPath);
        return isListed;
    }

    /// <summary>Whether the destination has the listed MD5 already. For archives, which have no record that could tell.</summary>
    public bool IsInPlace() => new FileInfo(file.OutputPath) is { Exists: true } found && (file.size <= 0 || found.Length == file.size)
        && Digests.Md5file(file.OutputPath).Equals(file.md5, StringComparison.OrdinalIgnoreCase);

    bool IsListedFile(long length)
    {
        if (IsTooLong(length)) return false;
        if (RequiresDigest || NeedsDigest(owner, file.Path)) return Md5.Equals(file.md5, StringComparison.OrdinalIgnoreCase);
        return file.size <= 0 || length == file.size;
    }

    /// <summary>
    /// A list may give no size, or a wrong one for a file whose digest matches. So no file is too long up to the size from which downloads are
    /// resumed.
    /// </summary>
    bool IsTooLong(long length) => file.size > 0 && length > Math.Max(file.size, WWWDownloader2.sizeAllowResumeDownload);

    bool IsArchive => file.FileType == FileType.ZipFile && !file.Path.EndsWith("jwdb", StringComparison.Ordinal);

    void Require(bool isRecorded)
    {
        if (!isRecorded) throw new IOException($"{file.Path} could not be recorded");
    }

    /// <summary>Stops early when the content is too long: an archive entry may inflate without end.</summary>
    string CopyAndHash(Stream source, Stream target)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
        byte[] buffer = ArrayPool<byte>.Shared.Rent(BufferSize);
        try
        {
            for (long copied = 0; !IsTooLong(copied) && source.Read(buffer) is > 0 and var read; copied += read)
            {
                hash.AppendData(buffer, 0, read);
                target.Write(buffer, 0, read);
            }
        }
        finally { ArrayPool<byte>.Shared.Return(buffer); }
        return Convert.ToHexStringLower(hash.GetHashAndReset());
    }
}
