using Client.Core;
using Client.Res;

namespace Client.Update;

/// <summary>A state of the update flow. It logs its entry and exit.</summary>
public abstract class UpdateState : IGameStateListner
{
    public abstract string StateName { get; }

    /// <summary>Incremented on entry and exit. A callback that captured an earlier value is stale and must do nothing.</summary>
    protected int Visit { get; private set; }

    protected static UpdateControllerEx Flow => UpdateControllerEx.Instance;
    protected static UILoadPanel View => UILoadPanel.Instance;
    protected static int VersionAfterUpdate => ResService.Instance.Installed.After(ClientInfo.remoteResVersion);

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

/// <summary>A status text that gains a trailing dot each second, as a sign of activity.</summary>
sealed class DottedText(string text, int dots = 0)
{
    const int MaxDots = 6;
    float passed;

    public string Text { get; set; } = text;

    /// <summary>The next text once a second, otherwise null.</summary>
    public string? Next(float elapseTime)
    {
        passed += elapseTime;
        if (passed <= 1) return null;
        passed = 0;
        string shown = Text + new string('.', dots);
        dots = dots == MaxDots ? 1 : dots + 1;
        return shown;
    }
}
