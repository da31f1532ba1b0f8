namespace Client.Diag;

readonly record struct Alert(string Type, string Content, bool IsUpload);

/// <summary>Carries alerts from worker threads to the main thread.</summary>
sealed class AlertInbox
{
    /// <summary>No frames run while the application is paused, but workers may go on failing.</summary>
    const int Capacity = 256;

    readonly Lock gate = new();
    readonly Queue<Alert> alerts = [];

    public void Add(Alert alert)
    {
        lock (gate)
            if (alerts.Count < Capacity && !alerts.Contains(alert)) alerts.Enqueue(alert);
    }

    public bool TryTake(out Alert alert)
    {
        lock (gate) return alerts.TryDequeue(out alert);
    }
}
