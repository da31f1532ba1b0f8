/*
 * Registers, by name, the calls that let scripts read the game package and copy parts of it into
 * the writable folder. Both trees are built from Application.Folders at each use, so a handler
 * works with the folders set at that moment.
 */
using EbonEngine;

namespace Host;

public sealed partial class HostActivity
{
    static FileTree Package => new(Application.Folders.Package);
    static FileTree Writable => new(Application.Folders.Writable);

    void AnswerForFiles()
    {
        Answer("readBytesFromAssets", (string path) => Package.Read(path));
        Answer("getPakFiles", (string folder) => Package.Names(folder));
        Answer("IsFileExist", (string name) => Package.Find(name) is not null);

        Answer("exportResourceFile", (string name, bool overwrite) => Package.Copy(name, Writable, name, overwrite));
        Answer("exportResourceFile2OtherPath",
            (string source, string target, bool overwrite) => Package.Copy(source, Writable, target, overwrite));
        // A folder without a listing gives false, an empty listing true. Copying stops at the
        // first failure and leaves the earlier copies in place.
        Answer("exportResourceDirectory", (string folder, bool overwrite) =>
            Package.FilesBelow(folder) is { } files && files.All(file => Package.Copy(file, Writable, file, overwrite)));

        Answer("IsOpenObb", () => settings.ExpansionFolder is null ? 0 : 1);
        Answer("readObbBytesFromAssets4K", (string path) => settings.ExpansionFolder is { } folder ? new FileTree(folder).Read(path) : null);
    }
}
