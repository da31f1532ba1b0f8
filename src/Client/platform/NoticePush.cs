using Client.Core;

namespace Client.Platform;

/// <summary>Local notifications, scheduled and shown by the host.</summary>
public class NoticePush
{
    /// <summary>Shows it after the delay, and again after each period.</summary>
    public void scheduleNotification(int id, int delayMinutes, string title, string content, int periodMinutes) =>
        HostBridge.Call("scheduleNotification", id, delayMinutes, title, content, periodMinutes);
    public void unscheduleNotification(int idx) => HostBridge.Call("unscheduleNotification", idx);
    public void unscheduleAllNotifications() => HostBridge.Call("unscheduleAllNotifications");
    public void readyForNotificationService() => HostBridge.Call("readyForNotificationService");
}
