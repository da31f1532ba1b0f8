using System.IO.Compression;
using System.Text;
using EbonEngine;

namespace Client.Core;

public static partial class FileHelperEx
{
    /// <summary>Writes a file at an absolute path. If the file is encrypted, the caller's buffer is encrypted in place.</summary>
    public static bool WriteFile(byte[]? buffer, string dst, bool needEncrypt)
    {
        dst = dst.Trim();
        return CreateParentDirectory(dst) && Try("WriteFile error   file[{0}]   error[{1}]", dst, () =>
        {
            ArgumentNullException.ThrowIfNull(buffer);
            using var file = new ReplacingFile(dst);
            if (needEncrypt && TextEncrypt.Enabled)
            {
                Span<byte> header = stackalloc byte[DataEncrypt.HeaderLength];
                DataEncrypt.WriteHeader(header, (uint)buffer.Length);
                file.Stream.Write(header);
                DataEncrypt.EncryptHashTableData(buffer, TextEncrypt.Key);
            }
            file.Stream.Write(buffer);
            file.Commit();
        });
    }

    /// <summary>Copies a stream to a file, in chunks of the buffer's size. The stream stays open.</summary>
    public static bool WriteFile(Stream stream, string dst, byte[]? buffer = null) =>
        CreateParentDirectory(dst) && Try("WriteFile error   file[{0}]   error[{1}]", dst, () =>
        {
            buffer ??= new byte[4096];
            using var file = new ReplacingFile(dst);
            while (stream.Read(buffer) is > 0 and var read) file.Stream.Write(buffer, 0, read);
            file.Commit();
        });

    /// <summary>Copies a packaged file to a full path.</summary>
    public static bool ExportFile(string source_path, string destination_path, bool needEncrypt) =>
        WriteFile(ReadAllBytesInStreamingAsset(source_path), destination_path, needEncrypt);

    /// <summary>Copies a packaged file to its place in the writable folder.</summary>
    public static bool ExportFile(string path, bool needEncrypt) => ExportFile(path, Locations.Writable(path), needEncrypt);

    public static void WriteAllBytes(string path, byte[] content) =>
        Replace("WriteAllBytes {0} error: {1}", path, Locations.Writable(path), content);

    public static void WriteAllBytesAbs(string path, byte[] content) =>
        Replace("WriteAllBytesAbs {0} error: {1}", path, path, content);

    public static void WriteAllText(string path, string content) =>
        Replace("WriteAllText {0} error: {1}", path, Locations.Writable(path), Encoding.UTF8.GetBytes(content));

    /// <summary>Creates the file's parent folder and any missing ancestors.</summary>
    public static bool CreateParentDirectory(string file) =>
        Try("CreateParentDirectory error   file[{0}]    error[{1}]", file, () => MakeFolderOf(file));

    public static bool CopyFile(string src_path, string dest_path, bool over_ride)
    {
        if (!File.Exists(src_path) || !CreateParentDirectory(dest_path)) return false;
        try
        {
            if (!over_ride && File.Exists(dest_path)) throw new IOException("the file is there already");
            using var copy = new ReplacingFile(dest_path);
            Append(src_path, copy);
            copy.Commit();
            return true;
        }
        catch (Exception e)
        {
            JLog.LogError("CopyFile error    from[{0}]   to[{1}] error[{2}]", src_path, dest_path, e.Message);
            return false;
        }
    }

    /// <summary>Concatenates the queued files, dequeuing each. If one is missing, an existing destination file is deleted.</summary>
    public static bool FileConcat(string dest_file, Queue<string> src_file_list, bool over_ride)
    {
        if (File.Exists(dest_file) && !over_ride || !CreateParentDirectory(dest_file)) return false;
        bool complete = true;
        return Try("FileConcat error  to file[{0}]    error[{1}]", dest_file, () =>
        {
            using var joined = new ReplacingFile(dest_file);
            while (complete && src_file_list.TryDequeue(out string? source))
            {
                complete = File.Exists(source);
                if (complete) Append(source, joined);
            }
            if (complete) joined.Commit();
            else File.Delete(dest_file);
        }) && complete;
    }

    /// <summary>Extracts an archive into a folder. Entries whose paths would escape the folder are skipped.</summary>
    public static bool UnzipToDirectory(string target_path, string zip_file_path)
    {
        try
        {
            Directory.CreateDirectory(target_path);
            using var archive = ZipFile.OpenRead(zip_file_path);
            foreach (var entry in archive.Entries)
            {
                if (Paths.Below(target_path, entry.FullName.Replace('\\', '/')) is not { } file) continue;
                if (entry.Name.Length == 0)
                {
                    Directory.CreateDirectory(file);
                    continue;
                }
                MakeFolderOf(file);
                using var content = entry.Open();
                using var extracted = new ReplacingFile(file);
                content.CopyTo(extracted.Stream);
                extracted.Commit();
            }
            return true;
        }
        catch (Exception e)
        {
            JLog.LogError("UnzipToDirectory  zipfile[{0}]    targetpath[{1}]   error[{2}]", zip_file_path, target_path, e.Message);
            return false;
        }
    }

    static void Append(string source, ReplacingFile target)
    {
        using var content = File.OpenRead(source);
        content.CopyTo(target.Stream);
    }

    static void Replace(string failure, string name, string file, byte[] content) => Try(failure, name, () =>
    {
        MakeFolderOf(file);
        ReplacingFile.Write(file, content);
    });

    /// <summary>
    /// Creates the parent folder; every write calls this. Names can come from servers, so it throws if the path escapes the
    /// writable folder.
    /// </summary>
    internal static void MakeFolderOf(string file)
    {
        if (EscapesWritableFolder(file)) throw new IOException("the path leads out of the writable folder");
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
    }

    /// <summary>Whether a path starts in the writable folder and escapes it, such as "/writable/../other".</summary>
    internal static bool EscapesWritableFolder(string file)
    {
        string root = Locations.WritableFolder;
        return root.Length > 0 && file.StartsWith(root + "/", StringComparison.Ordinal) && !Paths.IsBelow(root, file);
    }

    static bool Try(string failure, string name, Action write)
    {
        try
        {
            write();
            return true;
        }
        catch (Exception e)
        {
            JLog.LogError(failure, name, e.Message);
            return false;
        }
    }
}
