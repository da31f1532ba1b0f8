using System.Runtime;

namespace Host;

/// <summary>
/// Much of a start is the compiling of methods that run for the first time. The runtime notes which they are, and in the
/// next start another core compiles them while the window opens. That measured quicker than code compiled ahead of time.
/// </summary>
static class StartProfile
{
    const string FileName = "start.profile";

    /// <summary>Once, as early as the folder is known. Without a folder that can be written the start only takes longer.</summary>
    public static void Use(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            ProfileOptimization.SetProfileRoot(folder);
            ProfileOptimization.StartProfile(FileName);
            // The runtime has read it and writes a new one. So a damaged file can spoil one start, and never the next.
            File.Delete(Path.Combine(folder, FileName));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
    }
}
