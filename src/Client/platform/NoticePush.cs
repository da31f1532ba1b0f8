using Client.Core;

namespace Client.Platform;

/// <summary>Local notifications, scheduled and shown by the host. On a desktop they end with the program.</summary>
public class NoticePush
{
    /// <summary>Replaces the notification with the same id.</summary>
    /// <param name="delayMinutes">Until it is first shown.</param>
    /// <param name="periodMinutes">Between its repeats; 0 shows it once.</param>
    public void scheduleNotification(int id, int delayMinutes, string title, string content, int periodMinutes) =>
        HostBridge.Call("scheduleNotification", id, delayMinutes, title, content, periodMinutes);
    public void unscheduleNotification(int idx) => HostBridge.Call("unscheduleNotification", idx);
    public void unscheduleAllNotifications() => HostBridge.Call("unscheduleAllNotifications");
    /// <summary>Needed on phones only.</summary>
    public void readyForNotificationService() => HostBridge.Call("readyForNotificationService");
}
