using System.Buffers.Binary;
using Client.Core;
using Travix;

namespace Client.Script;

// Loads archives from memory into a separate directory tree. The client does not use this tree: PackageAnalyser reads its scripts.
public sealed partial class LuaLoader
{
    internal const uint WINCLIENT_SCRIPT_FILE = ScriptArchive.FourCC, SCRIPT_FILE_VERSION = ScriptArchive.Version;

    /// <summary>The archive key: derived from the seed file, or else the library's default.</summary>
    internal static uint ENCRYPT_SEED = ScriptArchive.DefaultKey;

    /// <summary>A directory with its subdirectories and files.</summary>
    public sealed record DirNode(string dir_name)
    {
        public readonly Dictionary<string, DirNode> subdir_map = [];
        public readonly Dictionary<string, FileNode> curfile_map = [];
    }

    /// <summary>A file entry: the index of its archive, its offset, and its stored and decompressed lengths.</summary>
    public readonly record struct FileNode(string file_name, int file_data_num, uint file_offset, uint file_length, uint file_orient_length);

    readonly List<ScriptArchive> m_file_buff_vec = [];
    readonly DirNode m_root_path = new("");

    public int GetLuaPakCount() => m_file_buff_vec.Count;

    /// <summary>Adds an archive's entries. A corrupt archive, or one with an entry that already exists, adds nothing.</summary>
    public bool ParsePackageFile(byte[]? stream)
    {
        if (stream is null) return false;
        string? fault = stream.Length == 0 ? "Can't find lua data"
            : Word(stream, 0) != WINCLIENT_SCRIPT_FILE ? "Lua Pak File Format Error!"
            : Word(stream, 4) != SCRIPT_FILE_VERSION ? "Lua Pak File Update!" : null;
        if (fault is not null)
        {
            JLog.Log(fault);
            return false;
        }

        ScriptArchive archive;
        try { archive = new ScriptArchive(stream, ENCRYPT_SEED); }
        catch (InvalidDataException) { return false; }
        if (archive.Entries.Any(entry => GetFileNode(entry.Name, out _))) return false;
        foreach (var entry in archive.Entries)
            InsertFileNode(m_root_path, new FileNode(entry.Name, m_file_buff_vec.Count, entry.Offset, entry.StoredLength, entry.Length));
        m_file_buff_vec.Add(archive);
        UnusedAssets.CollectGarbage();
        return true;
    }

    /// <summary>Inserts an entry at its path, creating directories as needed. Returns false if it already exists.</summary>
    public bool InsertFileNode(DirNode parent, FileNode node)
    {
        var folder = parent;
        string[] path = Split(node.file_name);
        foreach (string name in path[..^1])
        {
            if (!folder.subdir_map.TryGetValue(name, out var inner)) folder.subdir_map.Add(name, inner = new DirNode(name));
            folder = inner;
        }
        return folder.curfile_map.TryAdd(path[^1], node with { file_name = path[^1] });
    }

    public bool GetFileNode(string path, out FileNode node) => FindFileNode(path, m_root_path, out node);

    public bool FindFileNode(string path, DirNode start, out FileNode node)
    {
        node = default;
        var folder = start;
        string[] names = Split(path);
        foreach (string name in names[..^1])
            if (!folder.subdir_map.TryGetValue(name, out folder)) return false;
        return folder.curfile_map.TryGetValue(names[^1], out node);
    }

    /// <summary>Null for a missing or corrupt entry.</summary>
    public byte[]? GetFileBuff(string file_path) => GetFileNode(file_path, out var node) ? GetFileBuffByNode(node) : null;

    public byte[]? GetFileBuffByNode(FileNode node)
    {
        byte[] content = new byte[node.file_orient_length];
        var entry = new ScriptArchive.Entry(node.file_name, node.file_offset, node.file_length, node.file_orient_length);
        return m_file_buff_vec[node.file_data_num].Open(entry, content) ? content : null;
    }

    static string[] Split(string path) => (path.StartsWith('/') ? path[1..] : path).Split('/');
    static uint Word(byte[] stream, int offset) => stream.Length < offset + 4 ? 0 : BinaryPrimitives.ReadUInt32LittleEndian(stream.AsSpan(offset));
}
