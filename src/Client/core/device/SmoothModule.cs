using EbonEngine;

namespace Client.Core;

/// <summary>
/// Rates the frame rate as high, medium or low, so that scripts and components can reduce their load. The rating uses the average
/// of the last 15 seconds without the worst one, and is updated only when that average drops. Nothing in the client measures the frame
/// rate for it, so scripts always read the level as high.
/// </summary>
public class SmoothModule : Singleton<SmoothModule>
{
    public enum SmoothLevel { SHigh, SMedium, SLow }

    const int STAT_SECOND = 15, TIME_ONE_SECOND = 1000000;
    /// <summary>The smallest drop of the average, in frames per second, that updates the level.</summary>
    const int MinFpsDrop = 4;

    readonly int[] m_fps_list = new int[STAT_SECOND];
    int fps_counter, last_ave_fps;
    // Microseconds since the start
    float s_last_time, m_last_change_level_time;
    float s_fps_high_medium_divide, s_fps_medium_low_divide;
    SmoothLevel m_client_smooth_level;

    /// <summary>Sets the frame rate thresholds for the high and the medium level.</summary>
    public void SetSmoothFpsConfig(int h_m_divide, int m_l_divide)
    {
        s_fps_high_medium_divide = h_m_divide;
        s_fps_medium_low_divide = m_l_divide;
    }

    /// <summary>Always 0, which stands for high.</summary>
    public int GetSmoothLevel() => (int)m_client_smooth_level;

    /// <summary>Counts one frame. The level stays high unless this is called every frame.</summary>
    internal void OnUpdate()
    {
        float now = (ulong)(Time.RealNow * (double)TIME_ONE_SECOND);
        fps_counter++;
        if (now - s_last_time <= TIME_ONE_SECOND) return;
        if (SceneLoading.IsSettling)
        {
            fps_counter = 0;
            s_last_time = m_last_change_level_time = now;
            return;
        }

        s_last_time = now;
        Array.Copy(m_fps_list, 0, m_fps_list, 1, STAT_SECOND - 1);
        m_fps_list[0] = fps_counter;
        fps_counter = 0;
        if (now - m_last_change_level_time <= STAT_SECOND * (float)TIME_ONE_SECOND) return;

        int average = Average(m_fps_list);
        if (last_ave_fps - average >= MinFpsDrop) ChangeLevel(average, now);
        last_ave_fps = average;
    }

    internal static int Average(int[] seconds) => (seconds.Sum() - seconds.Min()) / (seconds.Length - 1);

    void ChangeLevel(int average, float now)
    {
        var level = average > s_fps_high_medium_divide ? SmoothLevel.SHigh
            : average > s_fps_medium_low_divide ? SmoothLevel.SMedium : SmoothLevel.SLow;
        if (level == m_client_smooth_level) return;
        JLog.Log("---------SmoothLevel->ave_fps : {0} ----------", average);
        m_client_smooth_level = level;
        m_last_change_level_time = now;
    }
}
