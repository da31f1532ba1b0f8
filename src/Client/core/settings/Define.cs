namespace Client.Core;

static class Define
{
    /// <summary>A settings file begins with these 32 bits, little-endian.</summary>
    public const int WINCLIENT_COOKIE_FILE = 0x434F4F4B;
    public const int COOKIE_FILE_VERSION = 1;
    /// <summary>The scripts' global table of everything that outlives a run.</summary>
    public const string COOKIE_VAR = "Cookies";
    /// <summary>What is saved when a write names no table.</summary>
    public const string COOKIE_COMMON = "common";
    public const string COOKIE_FILE_PATH = "./cookies/";
    /// <summary>Scrambles every settings file. Players' files are bound to it: with another value they no longer read.</summary>
    public const uint CFGFILE_SEED = 0x5E7B1D09;
}
