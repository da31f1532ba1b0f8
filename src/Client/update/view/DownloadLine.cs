namespace Client.Update;

/// <summary>The words that tell how far a download is, in the player's language.</summary>
sealed record DownloadLine(string Title, string Done, string Of, string Speed, string Unit)
{
    public static DownloadLine Read(UILoadPanel view)
    {
        return new(Text("downing_files", "正在下载最新文件"), Text("downloading_tips1", "已下载"), Text("downloading_tips2", "M/"),
            Text("downloading_tips3", "M, 下载速度:"), Text("downloading_tips4", "KB/s"));

        string Text(string key, string text)
        {
            view.ReadLoadingModuleString(key, ref text);
            return text;
        }
    }

    /// <summary>In MiB and KB a second, with two decimals.</summary>
    public string Text(float done, float total, float speed) => $"{Done}{done:N2}{Of}{total:N2}{Speed}{speed:N2}{Unit}";
}
