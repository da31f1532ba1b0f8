using System.Text;
using EbonEngine;

namespace Client.Core;

/// <summary>
/// The state of a staged logic module. If exactly one flag is set, the staged module is used instead of the packaged one.
/// </summary>
public class DllStatus
{
    const string FileName = "dll_status.txt";

    /// <summary>Freshly downloaded: for the next start only.</summary>
    public bool Replace;
    /// <summary>Left from an earlier update and still the one to use.</summary>
    public bool Update;

    // Does not use Locations, which is not initialised yet when this is read.
    static string StatusFile => Application.Folders.Writable + "/" + FileName;

    internal static DllStatus Read()
    {
        try
        {
            return File.Exists(StatusFile) && JsonHelper.ToObjectByPath<DllStatus>(StatusFile) is { } status ? status : new();
        }
        catch (Exception e)
        {
            Log.Error($"{FileName} cannot be read: {e.Message}");
            return new();
        }
    }

    public static void SetDllStatus(bool replace, bool update) =>
        ReplacingFile.Write(StatusFile, Encoding.UTF8.GetBytes(JsonHelper.ToJson(new DllStatus { Replace = replace, Update = update })));
}
