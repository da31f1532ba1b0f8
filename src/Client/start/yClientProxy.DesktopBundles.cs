using Client.Core;
using Client.Platform;
using Client.Toolbox;

namespace Client.Start;

// For developers: copies bundles built for desktops to the folders of the client's own platform.
public sealed partial class yClientProxy
{
    static readonly string[] desktopBundles =
        ["assetbundle/windows/shader/", "assetbundle/windows/gui/Font/", "assetbundle/windows/2dmap/Component/"];

    /// <summary>Copies them into the package and into the writable folder.</summary>
    public static void HandleReadMobileResource()
    {
        foreach (string folder in desktopBundles)
        {
            string source = Util.GetReadOnlyPath(folder);
            if (!Directory.Exists(source))
            {
                JLog.LogError("Copy sourceDir {0}  failed,  File Exist ? ", source);
                continue;
            }
            string target = folder.Replace("windows", YDevice.Instance.GetPlatForm());
            var files = new List<string>();
            FindFilesAllDictory(source, files);
            foreach (string file in files)
            {
                if (file.Contains(".svn")) continue;
                string name = target + Path.GetRelativePath(source, file);
                FileHelperEx.CopyFile(file, Util.GetReadOnlyPath(name), over_ride: true);
                FileHelperEx.CopyFile(file, Util.GetWritablePath(name), over_ride: true);
            }
        }
    }

    /// <summary>Adds every file below a folder, those of its subfolders first.</summary>
    public static void FindFilesAllDictory(string path, List<string> files)
    {
        foreach (string folder in Directory.GetDirectories(path)) FindFilesAllDictory(folder, files);
        files.AddRange(Directory.GetFiles(path));
    }
}
