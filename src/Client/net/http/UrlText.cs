namespace Client.Net;

/// <summary>Addresses as the texts that scripts and settings hand over.</summary>
static class UrlText
{
    /// <summary>For the log: a query may hold the player's login.</summary>
    public static string Shown(string? url) => url is null ? "" : Split(url).Address;

    /// <summary>At the first "?"; without one there is no query.</summary>
    public static (string Address, string? Query) Split(string url)
    {
        int mark = url.IndexOf('?');
        return mark < 0 ? (url, null) : (url[..mark], url[(mark + 1)..]);
    }
}
