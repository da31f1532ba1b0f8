namespace Client.Res;

/// <summary>The priority of a load or download; lower values go first. VeryLow and Bottom are for the background download.</summary>
public enum AssetPRI
{
    DownloadPRI_Necessary, DownloadPRI_Superlative, DownloadPRI_Layout, DownloadPRI_High, DownloadPRI_Common, DownloadPRI_Low,
    DownloadPRI_VeryLow, DownloadPRI_Bottom,
    /// <summary>An end marker.</summary>
    DownloadPRI_Max,
}
