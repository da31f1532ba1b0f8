namespace Client.Core;

static class Define
{
    /// <summary>The magic number of a settings file, little-endian.</summary>
    public const int WINCLIENT_COOKIE_FILE = 0x434F4F4B;
    public const int COOKIE_FILE_VERSION = 1;
    /// <summary>The global Lua table of persistent settings.</summary>
    public const string COOKIE_VAR = "Cookies";
    /// <summary>The table that is saved when no table path is given.</summary>
    public const string COOKIE_COMMON = "common";
    public const string COOKIE_FILE_PATH = "./cookies/";
    /// <summary>The encryption key of settings files. Changing it makes players' existing files unreadable.</summary>
    public const uint CFGFILE_SEED = 0x5E7B1D09;
}
