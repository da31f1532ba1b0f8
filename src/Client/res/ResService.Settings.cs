/*
 * Presents the resource service to ClientInfo as IInstalledResources, the role its constructor
 * registers, and copies configuration switches into the singleton's properties.
 */
using Client.Core;

namespace Client.Res;

// Connects the resource service to the configuration.
sealed partial class ResService : IInstalledResources
{
    int IInstalledResources.Version { get => GetGlobalVersion(); set => SetGlobalVersion(value); }
    int IInstalledResources.Level { get => GetLocalLevel(); set => SetLocalLevel(value); }
    /// <summary>
    /// A db_version of 0 or less counts as lacking; NeverDownloadSqlite is asked only then. Each
    /// read also logs the database versions.
    /// </summary>
    bool IInstalledResources.LacksDatabase => !VerifyDataDB() && !NeverDownloadSqlite();

    /// <summary>
    /// The service holds copies, so call this again after the configuration changes.
    /// </summary>
    internal static void ReadSettings()
    {
        var service = Instance;
        service.BResReadOutSide = ClientInfo.ReadConfigBool("read_out_res_first");
        JLog.Log("ResService BResReadOutSide: {0}", service.BResReadOutSide);

        // Unlike other switches this one is on when it is missing.
        bool isChecked = true;
        if (ClientInfo.HasConfig("check_md5")) ClientInfo.ReadConfigBool("check_md5", ref isChecked);
        service.BCheckMd5 = isChecked;
        service.ResDownloadTimeoutSecond = ClientInfo.ReadConfigNumber("res_download_timeout_second");
    }
}
