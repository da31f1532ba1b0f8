namespace Client.Core;

/// <summary>Developers' switches that the diagnostics set and lower folders read.</summary>
static class DebugSwitches
{
    public static bool HideAllEffects { get; set; }
}
