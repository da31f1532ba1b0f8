using Client.Core;

namespace Client.Res;

/// <summary>
/// The version and level of the installed game, and what an update must remember to keep them true when it is interrupted or rolled
/// back. The README of this folder compares the numbers.
/// </summary>
/// <param name="stored">The info database, which holds the numbers. A missing one reads as 0.</param>
sealed class InstalledVersion(WritableFolder stored)
{
    int m_temp_version = int.MinValue;

    /// <summary>The version of the files in use.</summary>
    public int Local
    {
        get => stored["local_version"] is not 0 and var version ? version : Packaged("version/version.txt");
        set => stored["local_version"] = value;
    }

    /// <summary>How much of the game is installed; 40 is everything.</summary>
    public int Level { get => stored["local_level"]; set => stored["local_level"] = value; }

    /// <summary>The version and level of the package at the last start.</summary>
    public int Origin { get => stored["origin_version"]; set => stored["origin_version"] = value; }
    public int OriginLevel { get => stored["origin_level"]; set => stored["origin_level"] = value; }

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

    /// <summary>The package lacked files, so it follows the server's lists even when it is newer than the server.</summary>
    bool NeedsLists => OriginLevel != ClientInfo.FullLevel;

    /// <summary>The version that an update leaves. No download overrides a newer packaged file.</summary>
    public int After(int remoteVersion) => NeedsLists ? remoteVersion : Math.Max(remoteVersion, Origin);

    /// <summary>Whether this device has started an update to a version that the server has since rolled back.</summary>
    public bool IsAheadOf(int remoteVersion) =>
        Math.Max(Local, Target) > Math.Max(remoteVersion, Origin) || NeedsLists && Target > remoteVersion;

    /// <summary>
    /// Call when a package has been installed. Its numbers are stored last: if the process is killed before that, the next start finds
    /// the package new again.
    /// </summary>
    /// <param name="temporary">The version that the resume file belongs to; -1 for none.</param>
    public void StartFrom(int packageVersion, int packageLevel, int temporary)
    {
        Use(packageVersion, packageLevel, temporary);
        Origin = packageVersion;
        OriginLevel = packageLevel;
    }

    /// <summary>
    /// Only the package's files are certain any more, so the next update compares all others, and a package that lacks files asks for
    /// them again. False when the numbers cannot be stored.
    /// </summary>
    /// <param name="version">That of the file lists in use: the package's, or the server's if they are older.</param>
    public bool ReturnTo(int version)
    {
        Target = Math.Max(Local, Target);
        Use(version, OriginLevel, temporary: -1);
        return Local == version && Level == OriginLevel;
    }

    /// <summary>For a first start without the update flow, which would store it.</summary>
    public void UsePackagedLevel() => Level = Packaged("version/level.txt");

    static int Packaged(string file) => int.TryParse(FileHelperEx.ReadAllTextInStreamingAsset(file), out int number) ? number : 0;

    void Use(int version, int level, int temporary)
    {
        Local = version;
        Level = level;
        Temporary = temporary;
    }
}
