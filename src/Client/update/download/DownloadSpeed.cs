namespace Client.Update;

/// <summary>The mean of the last five seconds, in bytes per millisecond, which is displayed as KB/s.</summary>
sealed class DownloadSpeed
{
    const int MaxHistorySize = 5;
    readonly float[] samples = new float[MaxHistorySize];
    float lastTime;
    long lastBytes;
    int next;

    public float Average => samples.Average();

    public void Reset()
    {
        Array.Clear(samples);
        lastTime = 0;
        lastBytes = 0;
    }

    /// <param name="bytes">The total since the program started.</param>
    public void Measure(float seconds, long bytes)
    {
        float passed = (seconds - lastTime) * 1000;
        if (passed < 1000) return;
        if (lastTime > 0)
        {
            samples[next] = Math.Max(bytes - lastBytes, 0) / passed;
            next = (next + 1) % MaxHistorySize;
        }
        lastTime = seconds;
        lastBytes = bytes;
    }
}
