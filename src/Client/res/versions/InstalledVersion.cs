using Client.Core;

namespace Client.Res;

/// <summary>
/// The version of the installed game, and what an update must remember to keep it true when it is interrupted or rolled back. The
/// README of this folder compares the numbers.
/// </summary>
/// <param name="stored">The info database, which holds the numbers. A missing one reads as 0.</param>
sealed class InstalledVersion(WritableFolder stored)
{
    int m_temp_version = int.MinValue;

    /// <summary>The version of the files in use.</summary>
    public int Local
    {
        get => stored["local_version"] is not 0 and var version ? version
            : int.TryParse(FileHelperEx.ReadAllTextInStreamingAsset("version/version.txt"), out int packaged) ? packaged : 0;
        set => stored["local_version"] = value;
    }

    /// <summary>The version of the package at the last start.</summary>
    public int Origin { get => stored["origin_version"]; set => stored["origin_version"] = value; }

    /// <summary>The version whose files the resume file lists; -1 when there is none.</summary>
    public int Temporary
    {
        get => m_temp_version = stored["tmp_version"];
        set
        {
            if (value == m_temp_version) return;
            m_temp_version = value;
            stored["tmp_version"] = value;
        }
    }

    /// <summary>The version that the latest update began to install, whether it finished or not.</summary>
    public int Target { get => stored["target_version"]; set => stored["target_version"] = value; }

    /// <summary>The server's version, unless the package is newer: no download overrides a newer packaged file.</summary>
    public int After(int remoteVersion) => Math.Max(remoteVersion, Origin);

    /// <summary>Whether this device has started an update to a version that the server has since rolled back.</summary>
    public bool IsAheadOf(int remoteVersion) => Math.Max(Local, Target) > After(remoteVersion);

    /// <summary>Makes the next update compare all files. False when the number cannot be stored.</summary>
    public bool ReturnToOrigin()
    {
        Target = Math.Max(Local, Target);
        Temporary = -1;
        Local = Origin;
        return Local == Origin;
    }
}
