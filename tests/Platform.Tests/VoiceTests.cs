/*
 * Plays the host's part for the voice helpers, the sound recorder and the location service. The
 * constructor has the host note each request in the asked list, while the script callbacks are
 * recorded in scripts.Heard, so requests and results are checked apart. Host results are sent as
 * an operation name with one text, and a stage step follows before the callbacks are compared.
 * Reading Heard empties it, so a later check sees just what came after the previous one.
 */
using Client.Core;
using Client.Platform;
using EbonEngine;

namespace Platform.Tests;

/// <summary>Speech, recordings and location: the host's results and the script callbacks that receive them.</summary>
public sealed class VoiceTests : IDisposable
{
    readonly Scripts scripts = new();
    readonly List<string> asked = [];

    public VoiceTests()
    {
        _ = new GameObject("GameMain");
        scripts.Run("PlatformTable = {common = {}}");
        PlatformMsgHandler.Init();
        foreach (string method in (string[])["VoiceStart", "VoiceStop", "VoiceCancel", "stopRecord"])
            scripts.Host.Activity.Answer(method, () => asked.Add(method));
        scripts.Host.Activity.Answer("startRecord", (string folder) => asked.Add("startRecord"));
    }

    public void Dispose() => scripts.Dispose();

    /// <summary>
    /// Gives the full path for a name relative to the record folder, the same form of name that
    /// MoveRecord and RemoveRecord take.
    /// </summary>
    static string Record(string name) => Path.Combine(Application.Folders.Writable, "record", name);

    [Fact]
    public void Host_voice_results_reach_the_callbacks_of_the_latest_start()
    {
        // Both "old" callbacks are replaced by the next start, so neither may appear among the
        // results.
        ChatVoiceHelper.Instance.VoiceStart(scripts.Hearing("old"), scripts.Hearing("oldLevel"));
        ChatVoiceHelper.Instance.VoiceStart(scripts.Hearing("chat"), scripts.Hearing("chatLevel"));
        SpeechVoiceHelper.Instance.VoiceStart(scripts.Hearing("speech"), scripts.Hearing("speechLevel"));
        SoundRecorder.Instance.StartRecord(scripts.Hearing("old"), scripts.Hearing("oldLevel"));
        SoundRecorder.Instance.StartRecord(scripts.Hearing("record"), scripts.Hearing("recordLevel"));
        // Chat and speech ask the host through the same VoiceStart method; their results are told
        // apart only by the prefix of the operation name.
        Assert.Equal(["VoiceStart", "VoiceStart", "VoiceStart", "startRecord", "startRecord"], asked);
        Assert.True(Directory.Exists(Record("local")));

        (string Operation, string Text, string? Heard)[] answers =
        [
            ("ChatVoiceHelper_OnVoiceFinish", "hello", "chat,true,hello"),
            ("ChatVoiceHelper_OnVoiceFinish", "", "chat,false,"),
            ("ChatVoiceHelper_OnVolumeChange", "7", "chatLevel,7"),
            ("ChatVoiceHelper_OnVolumeChange", "loud", null),
            ("SpeechVoiceHelper_OnVoiceFinish", "hello@3@a/b.amr", "speech,true,hello,3,a/b.amr"),
            ("SpeechVoiceHelper_OnVoiceFinish", "error", "speech,false,error,0,"),
            ("SpeechVoiceHelper_OnVoiceFinish", "hello@x", "speech,false,error,0,"),
            ("SpeechVoiceHelper_OnVolumeChange", "8", "speechLevel,8"),
            ("SoundRecorderHelper_OnRecordFinish", "local/a.wav@4", "record,true,local/a.wav,4"),
            ("SoundRecorderHelper_OnRecordFinish", "error@0", "record,false,error,0"),
            ("SoundRecorderHelper_OnRecordFinish", "a", "record,false,error,0"),
            ("SoundRecorderHelper_VolumeChanged", "9", "recordLevel,9"),
        ];
        // An "@" separates the parts of a text: "hello@3@a/b.amr" arrives as hello, 3 and a/b.amr.
        // A text with too few parts, such as "hello@x", is reported as an error with 0 and an
        // empty name.
        foreach (var (operation, text, _) in answers) scripts.Host.Activity.Send(operation, text);
        scripts.Host.Stage.Step();
        // OfType drops the null entry: the volume "loud" is no number, so no callback is expected
        // for it, and twelve answers give eleven calls.
        Assert.Equal(answers.Select(static answer => answer.Heard).OfType<string>(), scripts.Heard);
    }

    [Fact]
    public void Recordings_are_moved_and_deleted_only_inside_their_folder()
    {
        var recorder = SoundRecorder.Instance;
        Installation.Put(Record("local"), "a.amr", "sound");
        string outside = Installation.Put(Application.Folders.Writable, "settings.cfg", "kept");

        // Moving a file onto itself must leave it in place, since the next move still needs it.
        // That move also has to create the folders sent and x.
        recorder.MoveRecord("local/a.amr", "local/a.amr");
        recorder.MoveRecord("local/a.amr", "sent/x/a.amr");
        Assert.Equal((false, "sound"), (File.Exists(Record("local/a.amr")), File.ReadAllText(Record("sent/x/a.amr"))));
        // Assert.Throws wants the exact type, so the missing source here is told apart from the
        // plain IOException for a path that leaves the folder. In the next line "../settings.cfg"
        // does exist, so its failure cannot come from a missing file.
        Assert.Throws<FileNotFoundException>(() => recorder.MoveRecord("local/a.amr", "sent/x/a.amr"));
        Assert.Throws<IOException>(() => recorder.MoveRecord("../settings.cfg", "a"));
        Assert.Throws<IOException>(() => recorder.MoveRecord("sent/x/a.amr", "../settings.cfg"));
        // Unlike a move, a removal outside the folder or of a missing file is ignored without an
        // exception.
        recorder.RemoveRecord("../settings.cfg");
        recorder.RemoveRecord("missing");
        recorder.RemoveRecord("sent/x/a.amr");
        Assert.Equal(("kept", false), (File.ReadAllText(outside), File.Exists(Record("sent/x/a.amr"))));
    }

    [Fact]
    public void A_polled_position_is_reported_once()
    {
        var service = LocationService.Instance;
        bool pending = false;
        scripts.Host.Activity.Answer("isPendingUpdate", () => pending);
        // The service clears the flag through this answer once it has reported, so the second of
        // the two updates below stays silent.
        scripts.Host.Activity.Answer("setPendingUpdate", (bool value) => { pending = value; });
        scripts.Host.Activity.Answer("getLatitude", () => 52.5);
        scripts.Host.Activity.Answer("getLongitude", () => 13.25);
        service.SetCallBack(scripts.Hearing("position"));
        service.update();
        pending = true;
        service.update();
        service.update();
        Assert.Equal(["position,52.5,13.25"], scripts.Heard);

        // The function passed is not the one that was set, yet the pending position afterwards
        // reaches neither of them.
        service.UnsetCallBack(scripts.Hearing("other"));
        pending = true;
        service.update();
        Assert.Empty(scripts.Heard);
        // One degree of latitude is about 111.2 km and the result is in metres. Read as longitude
        // at latitude 13, the same step would be only about 108.3 km, so the range also proves
        // that latitude comes first.
        Assert.InRange(service.calcGPSDistance(new(52, 13), new(53, 13)), 111_000, 111_400);
    }
}
