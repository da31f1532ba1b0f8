using System.Runtime;

namespace Host;

/// <summary>
/// Multicore JIT: the runtime records which methods start-up compiles, and at the next start compiles them on another core while
/// the window opens. This measured faster than ahead-of-time compilation.
/// </summary>
static class StartProfile
{
    const string FileName = "start.profile";

    /// <summary>Call once, as early as possible. If the folder is not writable, start-up is only slower.</summary>
    public static void Use(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            ProfileOptimization.SetProfileRoot(folder);
            ProfileOptimization.StartProfile(FileName);
            // The runtime has read the profile and will write a new one. Deleting it keeps a corrupt file from breaking the next
            // start too.
            File.Delete(Path.Combine(folder, FileName));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
    }
}
