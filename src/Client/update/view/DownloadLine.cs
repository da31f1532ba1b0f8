namespace Client.Update;

/// <summary>The localized parts of the download progress line.</summary>
sealed record DownloadLine(string Title, string Done, string Of, string Speed, string Unit)
{
    public static DownloadLine Read(UILoadPanel view) =>
        new(view.TextOf("downing_files", "正在下载最新文件"), view.TextOf("downloading_tips1", "已下载"), view.TextOf("downloading_tips2", "M/"),
            view.TextOf("downloading_tips3", "M, 下载速度:"), view.TextOf("downloading_tips4", "KB/s"));

    /// <summary>In MiB and KB/s, with two decimals.</summary>
    public string Text(float done, float total, float speed) => $"{Done}{done:N2}{Of}{total:N2}{Speed}{speed:N2}{Unit}";
}
