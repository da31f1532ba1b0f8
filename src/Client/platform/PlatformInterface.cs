namespace Client.Platform;

/// <summary>
/// A native platform library's place. This platform has none, so it answers for itself. Scripts have a table of the same
/// name, which must stay theirs: the class is not for them.
/// </summary>
static class PlatformInterface
{
    internal const string PLATFORMDLL = "platform";
    internal static int GetUsedMemory() => 0;
}
