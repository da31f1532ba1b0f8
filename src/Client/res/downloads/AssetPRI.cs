namespace Client.Res;

/// <summary>How urgent a load or a download is; the smaller the sooner. The last two belong to the background download.</summary>
public enum AssetPRI
{
    DownloadPRI_Necessary, DownloadPRI_Superlative, DownloadPRI_Layout, DownloadPRI_High, DownloadPRI_Common, DownloadPRI_Low,
    DownloadPRI_VeryLow, DownloadPRI_Bottom,
    /// <summary>An end marker.</summary>
    DownloadPRI_Max,
}
