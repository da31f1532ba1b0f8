namespace Host;

/// <summary>Scheduled notifications, optionally repeating. They do not outlive the process.</summary>
sealed class Reminders(Action<string, string> show) : IDisposable
{
    readonly Dictionary<int, Timer> timers = [];

    /// <summary>Replaces the reminder with the same id. A period of 0 shows it once.</summary>
    public void Set(int id, int delayMinutes, string? title, string? content, int periodMinutes)
    {
        Cancel(id);
        timers[id] = new Timer(_ => show(title ?? "", content ?? ""), null, Minutes(delayMinutes),
            periodMinutes > 0 ? Minutes(periodMinutes) : Timeout.InfiniteTimeSpan);
    }

    public void Cancel(int id)
    {
        if (timers.Remove(id, out var timer)) timer.Dispose();
    }

    public void CancelAll()
    {
        foreach (var timer in timers.Values) timer.Dispose();
        timers.Clear();
    }

    public void Dispose() => CancelAll();

    /// <summary>A timer cannot wait longer than 49 days.</summary>
    static TimeSpan Minutes(int minutes) => TimeSpan.FromMinutes(Math.Clamp(minutes, 0, 49 * 24 * 60));
}
