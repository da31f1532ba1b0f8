/*
 * Exercises host calls whose results arrive later: web requests, sound recording, scheduled
 * notifications and picked images. A test makes the call through HostBridge or a client wrapper,
 * then collects the answer with Wait, with host.Messages or from host.Shown. Every test has its
 * own TestHost, but SDL's hints and the count of active timers belong to the whole process, so
 * these tests must not run beside others.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Client.Core;
using Client.Platform;
using EbonEngine;
using SDL;
using TestServer;

namespace Host.Tests;

/// <summary>The host's asynchronous services, which answer with messages.</summary>
[TestClass(DisableParallelization = true)]
public sealed class ServiceTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_web_request_answers_with_the_text_or_with_error()
    {
        using var server = new WebServer();
        server.Put("/config", "hello"u8.ToArray());
        // The page was stored without a query, so the query must not hinder finding it. A missing
        // page, a file address and a text that is no address all give the same "error".
        Assert.Equal(new("HttpGetResponse", "hello"), AnswerTo(server.Url + "/config?a=1"));
        Assert.Equal(new("HttpGetResponse", "error"), AnswerTo(server.Url + "/none"));
        Assert.Equal(new("HttpGetResponse", "error"), AnswerTo("file:///etc/hostname"));
        Assert.Equal(new("HttpGetResponse", "error"), AnswerTo("no address"));

        HostMessage AnswerTo(string address)
        {
            HostBridge.Call("DoGetRequest", address);
            // Single also checks that a request is answered by exactly one message.
            return Wait().Single();
        }
    }

    [Fact]
    public void The_microphone_is_recorded_into_a_file_that_plays()
    {
        // The audio library's file driver stands in for a microphone and delivers a tone at half amplitude.
        string input = Path.Combine(Application.Folders.Cache, "in.raw");
        // 200,000 samples of 16 bits with a peak of 16384, half of full scale. The index steps by
        // two bytes, so one wave takes about 157 samples.
        byte[] tone = new byte[400_000];
        for (int i = 0; i < tone.Length; i += 2) BinaryPrimitives.WriteInt16LittleEndian(tone.AsSpan(i), (short)(16384 * Math.Sin(i / 50.0)));
        File.WriteAllBytes(input, tone);
        // Both hints must be in place before the first recording opens the audio driver.
        Hint(SDL3.SDL_HINT_AUDIO_DRIVER, "disk");
        Hint(SDL3.SDL_HINT_AUDIO_DISK_INPUT_FILE, input);

        HostBridge.Call("startRecord", Application.Folders.Writable);
        // Several level messages may have come in one batch; the last is the most recent.
        var level = Wait()[^1];
        Assert.Equal("SoundRecorderHelper_VolumeChanged", level.Operation);
        Assert.InRange(int.Parse(level.Text), 40, 55);
        HostBridge.Call("stopRecord");
        var end = Wait()[^1];
        // The text is the file's name below the record folder, then @ and 1 for success; a failure
        // reads "error@0". Cutting two characters therefore leaves the name alone.
        Assert.Matches(@"^local/\w+\.wav@1$", end.Text);
        // Skips the 44 bytes of the WAV header and looks for a peak near the tone's 16384.
        Assert.InRange(MemoryMarshal.Cast<byte, short>(ReadRecord(end).AsSpan(44)).ToArray().Max(), (short)13_000, (short)18_000);

        // The next recording, of silence, has nothing of the first.
        File.WriteAllBytes(input, new byte[tone.Length]);
        HostBridge.Call("startRecord", Application.Folders.Writable);
        Wait();
        HostBridge.Call("stopRecord");
        byte[] silence = ReadRecord(Wait()[^1]);
        // The search gives -1 when all bytes are zero, but also for an empty span, so the length
        // is checked as well.
        Assert.Equal((true, -1), (silence.Length > 44, silence.AsSpan(44).IndexOfAnyExcept((byte)0)));

        HostBridge.Call("playRecord", end.Text[..^2], Application.Folders.Writable);
        // Frames go on with no time added until the sound is heard, so it cannot play to its end
        // while the test waits.
        Assert.True(SpinWait.SpinUntil(() => { host.Stage.Step(delta: 0); return host.Stage.Sound.Heard.Count == 1; }, 60_000));
        HostBridge.Call("endRecord");
        Assert.Empty(host.Stage.Sound.Heard);

        HostBridge.Call("startRecord", Path.Combine(Application.Folders.Cache, "in.raw")); // a file, in which no folder can be made
        Wait();
        HostBridge.Call("stopRecord");
        Assert.Equal("error@0", Wait()[^1].Text);

        Hint(SDL3.SDL_HINT_AUDIO_DRIVER, "none");
        HostBridge.Call("startRecord", Application.Folders.Writable);
        // Without an audio driver the failure is announced by startRecord itself, so there is
        // nothing to wait for or to stop.
        Assert.Equal([new("SoundRecorderHelper_OnRecordFinish", "error@0")], host.Messages());

        static byte[] ReadRecord(HostMessage end) => File.ReadAllBytes(Path.Combine(Application.Folders.Writable, "record", end.Text[..^2]));

        static unsafe void Hint(ReadOnlySpan<byte> name, string value)
        {
            fixed (byte* at = name) SDL3.SDL_SetHint(at, (byte*)Marshal.StringToCoTaskMemUTF8(value));
        }
    }

    [Fact]
    public void Scheduled_notifications_appear_unless_they_are_cancelled()
    {
        var notices = new NoticePush();
        notices.readyForNotificationService();
        notices.scheduleNotification(1, 5, "later", "text", 0);
        notices.scheduleNotification(2, 0, "now", "text", 0);
        // The list is filled from another thread, hence the lock while it is polled.
        Assert.True(SpinWait.SpinUntil(() => { lock (host.Shown) return host.Shown.Count > 0; }, 60_000));
        HostBridge.Call("scheduleNotification", 3, 0, null, "no title", 0);
        Assert.True(SpinWait.SpinUntil(() => { lock (host.Shown) return host.Shown.Count > 1; }, 60_000));
        // Replaces notification 1 with the longest possible delay. If that overflowed, the notice
        // would appear at once and the next line would find a third entry.
        notices.scheduleNotification(1, int.MaxValue, "much later", "text", int.MaxValue);
        Assert.Equal(["now: text", ": no title"], host.Shown);

        // Nobody waits for the minutes to pass. Other timers may come and go meanwhile, but not that many.
        long timers = Timer.ActiveCount;
        for (int id = 10; id < 210; id++) notices.scheduleNotification(id, 5, "never", "text", 0);
        for (int id = 10; id < 110; id++) notices.unscheduleNotification(id);
        // 200 were scheduled and 100 cancelled, so about 100 timers remain; the margin of 50
        // allows for timers of other code.
        Assert.InRange(Timer.ActiveCount - timers, 50, 150);
        notices.unscheduleAllNotifications();
        Assert.InRange(Timer.ActiveCount - timers, -50, 50);
    }

    [Fact]
    public void A_picked_image_is_scaled_down_with_its_aspect_ratio()
    {
        host.Picture = Path.Combine(Application.Folders.Writable, "large.jpg");
        Directory.CreateDirectory(Application.Folders.Writable);
        File.WriteAllBytes(host.Picture, new Image(400, 200).EncodeJpeg());
        HostBridge.Call("openPhotoLibrary");
        string picked = Assert.Single(host.Messages()).Text;

        string small = Path.Combine(Application.Folders.Cache, "small.jpg");
        // The wrapper gets paths that start at the cache folder, the bridge call below gets full
        // ones. The 400 by 200 image must fit into 300 by 50, so the height decides: a quarter of
        // the size, 100 by 50.
        Assert.True(new ImagePicker().ResizeJpegImage("/" + Path.GetFileName(picked), "/small.jpg", 300, 50, 80));
        var picture = Image.Decode(File.ReadAllBytes(small), small);
        Assert.Equal((100, 50), (picture.Width, picture.Height));
        Assert.False(HostBridge.Call<bool>("resizeJpegImage", small + "none", small, 100, 100, 80));
    }

    [Fact]
    public void Each_picked_photo_has_its_own_file_and_is_scaled_down_whatever_its_size()
    {
        Directory.CreateDirectory(Application.Folders.Writable);
        List<string> picked = [];
        foreach (byte[] photo in (byte[][])[new Image(9000, 90).EncodeJpeg(), new Image(90, 9000).EncodePng()])
        {
            // Both photos are picked from the same path, so the copies must have different names
            // or the second would replace the first. The first is a JPEG despite its ending.
            host.Picture = Path.Combine(Application.Folders.Writable, "photo.png");
            File.WriteAllBytes(host.Picture, photo);
            HostBridge.Call("openPhotoLibrary");
            picked.Add(Assert.Single(host.Messages()).Text);
        }
        string small = Path.Combine(Application.Folders.Cache, "small.jpg");
        // The sizes follow the order of picking, and each round removes the photo it has used.
        // 9000 by 90 shrinks by ten to 900 by 9, and the other likewise.
        Assert.All([(900, 9), (9, 900)], size =>
        {
            Assert.True(new ImagePicker().ResizeJpegImage("/" + Path.GetFileName(picked[0]), "/small.jpg", 900, 900, 80));
            var picture = Image.Decode(File.ReadAllBytes(small), small);
            Assert.Equal(size, (picture.Width, picture.Height));
            picked.RemoveAt(0);
        });
    }

    /// <summary>
    /// Polls for up to a minute and returns the first batch that is not empty; messages that come
    /// later are left for the next call. Callers take the last of the batch or insist on a single
    /// one.
    /// </summary>
    List<HostMessage> Wait()
    {
        List<HostMessage> messages = [];
        Assert.True(SpinWait.SpinUntil(() => { host.Activity.TakeMessages(messages); return messages.Count > 0; }, 60_000));
        return messages;
    }
}
