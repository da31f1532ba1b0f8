namespace Client.Platform;

/// <summary>
/// Stands in for the native platform library, which this platform lacks. It must not be exposed to Lua: scripts have their own
/// table of this name.
/// </summary>
static class PlatformInterface
{
    internal const string PLATFORMDLL = "platform";
    internal static int GetUsedMemory() => 0;
}
