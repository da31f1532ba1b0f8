using Client.Core;
using Client.Res;

namespace Client.Update;

/// <summary>A state of the update flow. It tells the log when it begins and ends.</summary>
public abstract class UpdateState : IGameStateListner
{
    public abstract string StateName { get; }

    /// <summary>Counts how often the state has been entered and left: whoever comes back later sees whether it is still the same visit.</summary>
    protected int Visit { get; private set; }

    protected static UpdateControllerEx Flow => UpdateControllerEx.Instance;
    protected static UILoadPanel View => UILoadPanel.Instance;
    /// <summary>The server's version, unless the package is newer: no download overrides a newer packaged file.</summary>
    protected static int VersionAfterUpdate => Math.Max(ClientInfo.remoteResVersion, ResService.Instance.GetOriginVersion());

    public override void OnStateEnter(StateMachineState state)
    {
        Visit++;
        JLog.Log("Enter State: {0}", StateName);
    }

    public override void OnStateQuit(StateMachineState state)
    {
        Visit++;
        JLog.Log("Quit State: {0}", StateName);
    }

    /// <summary>The view's text of that key, or the default.</summary>
    protected static string Text(string key, string text) => View.TextOf(key, text);
}

/// <summary>A text whose row of dots grows each second, so that the player sees that something goes on.</summary>
sealed class DottedText(string text, int dots = 0)
{
    const int MostDots = 6;
    float passed;

    public string Text { get; set; } = text;

    /// <summary>The text, when it is time to show it again.</summary>
    public string? Next(float elapseTime)
    {
        passed += elapseTime;
        if (passed <= 1) return null;
        passed = 0;
        string shown = Text + new string('.', dots);
        dots = dots == MostDots ? 1 : dots + 1;
        return shown;
    }
}
