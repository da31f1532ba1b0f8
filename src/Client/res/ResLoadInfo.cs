/*
 * Carries the outcome of one lookup: a name and the status that tells where the file lies. The
 * path getters and GetData check that status first, then ask the service and keep the answer. The
 * status is fixed at construction, so a file that is replaced later needs a new lookup.
 */
using Client.Core;
using static Client.Res.LocalResourceStatus;

namespace Client.Res;

sealed partial class ResService
{
    /// <summary>The resolved location of one resource. Its paths and bytes are cached on first use.</summary>
    internal sealed class ResLoadInfo(ResService service, string m_name, LocalResourceStatus m_status)
    {
        /// <summary>
        /// A null result is not kept, so the next call asks the service again.
        /// </summary>
        string? m_path_for_read, m_path_for_loadfromfile;
        byte[]? m_data;

        /// <summary>The normalised path.</summary>
        public string Name => m_name;
        public LocalResourceStatus Status => m_status;

        public bool Exist() => m_status != RESOURCE_NOT_FOUND;
        /// <summary>A downloaded file may be corrupt, and can be downloaded again.</summary>
        public bool IsDownload => m_status == READ_PERSISTENTDATA;
        /// <summary>
        /// With OpenOBB set no resource has a path, and GetData is the only way to its content.
        /// </summary>
        public bool CanLoadWithPath() => Exist() && !CommonConst.OpenOBB && m_status != READ_DATABASE_FROM_NET;

        public string? GetPathForRead() =>
            HasPath(nameof(GetPathForRead)) ? m_path_for_read ??= service.GetFilePathWithVersion(m_name, m_status) : null;

        /// <summary>The path to open a bundle by.</summary>
        public string? GetPathForLoadfromfile() => HasPath(nameof(GetPathForLoadfromfile))
            ? m_path_for_loadfromfile ??= service.GetFilePathWithVersionForLoadFromFile(m_name, m_status) : null;

        public byte[]? GetData()
        {
            // Every caller gets the same array, so changing it changes what the others see.
            if (Exist()) return m_data ??= Read();
            JLog.LogError("ResLoadInfo.GetData  error  res not exist!\tres[{0}]", m_name);
            return null;
        }

        public override string ToString() => $"\nres_name:{m_name},\nres_status:{m_status}";

        /// <summary>
        /// If a download has vanished, the service looks for another copy, so the bytes may come
        /// from elsewhere than Status says.
        /// </summary>
        byte[]? Read() => CommonConst.OpenOBB && m_status == READ_STREAMINGASSETS
            ? Ebon3DHelper.readObbBytesFromAssets4K(Locations.WithoutSlash(m_name)) : service.ReadFileWithVersion(m_name, m_status);

        bool HasPath(string asked)
        {
            if (CanLoadWithPath()) return true;
            JLog.LogError("ResLoadInfo.{0}  error  res {1}\tres[{2}]", asked, Exist() ? "is in database, cannot load with path!" : "not exist!", m_name);
            return false;
        }
    }
}
