namespace Host;

/// <summary>
/// Keeps a second game out of the folder with the player's files, where the older progress of one would replace that of the other.
/// </summary>
static class FolderLock
{
    /// <returns>The lock, which also ends with the process; null while another game holds it.</returns>
    public static Stream? Take(string folder)
    {
        string file = Path.Combine(folder, "running.lock");
        try { return new FileStream(file, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None); }
        catch (IOException) when (File.Exists(file)) { return null; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return Stream.Null; } // no game can save anything here
    }
}
