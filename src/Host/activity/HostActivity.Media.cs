/*
 * Registers the calls for voice, reminders, pictures, location, video and text input. Recording,
 * reminders and picture work go to helper objects, while features a desktop lacks get fixed or
 * empty answers, so that scripts still receive a reply. Results that come later, such as a picked
 * picture, are sent as messages instead of being returned. The current video and keyboard are
 * local variables that the handlers share.
 */
using EbonEngine;

namespace Host;

public sealed partial class HostActivity
{
    readonly VoiceRecorder recorder;
    readonly Reminders reminders;

    void AnswerForVoice()
    {
        Answer("setChatKey", (string _) => { });
        Answer("VoiceSetPath", (string _) => { });
        Answer("SetVoiceUseCompactCodec", (bool _) => { });
        // There is no speech recognition here. Both services use this one call, so both get a failure.
        Answer("VoiceStart", () =>
        {
            Send("ChatVoiceHelper_OnVoiceFinish", "");
            Send("SpeechVoiceHelper_OnVoiceFinish", "error");
        });
        Answer("VoiceStop", () => { });
        Answer("VoiceCancel", () => { });

        Answer("startRecord", recorder.Record);
        Answer("stopRecord", recorder.Stop);
        Answer("playRecord", recorder.Play);
        Answer("endRecord", recorder.End);
    }

    void AnswerForReminders()
    {
        Answer("readyForNotificationService", () => { });
        Answer("scheduleNotification", (int id, int delayMinutes, string? title, string? content, int periodMinutes) =>
            reminders.Set(id, delayMinutes, title, content, periodMinutes));
        Answer("unscheduleNotification", reminders.Cancel);
        Answer("unscheduleAllNotifications", reminders.CancelAll);
    }

    void AnswerForMedia()
    {
        Answer("openPhotoLibrary", () =>
        {
            // The cache path is read before the picker opens and kept for its callback. If nothing
            // is picked, the callback gets null and the scripts get an empty path.
            string cache = Application.Folders.Cache;
            desktop.PickPicture(file => Send("ImagePicker_OnPickFinish", file is null ? "" : Pictures.CopyInto(cache, file)));
        });
        // There is no camera, so the result is empty.
        Answer("openCamera", () => Send("ImagePicker_OnPickFinish", ""));
        Answer("resizeJpegImage", Pictures.Shrink);
        Answer("updatePhoto", (string file) => Pictures.AddToLibrary(file));

        // A desktop has no location service.
        Answer("startUpdatingLocation", () => { });
        Answer("stopUpdatingLocation", () => { });
        Answer("isPendingUpdate", () => false);
        Answer("setPendingUpdate", (bool _) => { });
        Answer("getLatitude", () => 0.0);
        Answer("getLongitude", () => 0.0);
        Answer("calcGPSDistance", MetresBetween);

        const int none = 0, playing = 1, ended = 2, failed = 3;
        // Shared by the four video handlers below. Opening another video replaces the reference.
        // Until the first one is opened, the state is 0, and pausing or resuming does nothing.
        FullScreenVideo? video = null;
        Answer("openvideo", (string file) => { video = new(file); });
        // The order of the cases matters: a video that has both failed and ended reports 3, not 2.
        // A paused video still counts as playing.
        Answer("getVideoState", () => video switch { null => none, { Failed: true } => failed, { Ended: true } => ended, _ => playing });
        Answer("PauseVideo", () => { if (video is not null) video.Paused = true; });
        Answer("ResumeVideo", () => { if (video is not null) video.Paused = false; });

        // Kept after input ends, so that scripts can still read the text and the done state.
        // Before the first showSoftInput, the text is empty and both states are false.
        SoftKeyboard? keyboard = null;
        // Only the initial text and the secure flag are used; the other arguments just match the
        // call's signature.
        Answer("showSoftInput", (string text, int _, bool _, bool _, bool secure, bool _, string _, int _) =>
        {
            keyboard = SoftKeyboard.Open(text, secure);
        });
        Answer("hostkeyboardIsActive", () => keyboard is { Active: true });
        Answer("hostkeyboardSetActive", (bool active) => { if (keyboard is not null) keyboard.Active = active; });
        Answer("hostkeyboardIsDone", () => keyboard is { Done: true });
        Answer("hostkeyboardGetText", () => keyboard?.Text ?? "");
        Answer("hostkeyboardSetText", (string text) => { if (keyboard is not null) keyboard.Text = text; });
        // A physical keyboard covers none of the screen.
        Answer("hostKeyboardGetHeight", () => 0);
    }

    /// <summary>The great-circle distance (haversine) between two positions in degrees.</summary>
    static double MetresBetween(float latitude, float longitude, float otherLatitude, float otherLongitude)
    {
        const double earthRadius = 6_371_000;
        // The casts make the subtractions run in double, not float.
        double north = double.DegreesToRadians(otherLatitude - (double)latitude), east = double.DegreesToRadians(otherLongitude - (double)longitude);
        // The haversine term runs from 0 for equal positions to 1 for opposite points of the
        // globe. From (0, 0) to (0, 90) it is sin²(45°) = 0.5, which gives 2 × 6,371,000 × π/4,
        // about 10,007,543 metres.
        double half = Math.Pow(Math.Sin(north / 2), 2)
            + Math.Cos(double.DegreesToRadians(latitude)) * Math.Cos(double.DegreesToRadians(otherLatitude)) * Math.Pow(Math.Sin(east / 2), 2);
        // Rounding can lift the root slightly above 1 for nearly opposite points, where Asin would
        // return NaN; Min prevents that.
        return 2 * earthRadius * Math.Asin(Math.Min(1, Math.Sqrt(half)));
    }
}
