/*
 * Runs one background thread that probes the file with ffprobe, decodes the whole sound track with
 * ffmpeg, then streams raw frames from another ffmpeg run into a bounded queue. The consumer polls
 * Ready and Error, takes frames from the queue and hands the buffers back for reuse. Dispose only
 * cancels a token, upon which the thread kills its child process and completes the queue.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace EbonEngine;

/// <summary>
/// Decodes a video a few frames ahead with an ffmpeg child process, which can neither stall a frame nor crash the game on a
/// damaged file.
/// </summary>
sealed class VideoReader : IDisposable
{
    const int Ahead = 4, MaxSide = 1920;
    readonly BlockingCollection<byte[]> frames = new(Ahead);
    readonly ConcurrentBag<byte[]> free = [];
    readonly CancellationTokenSource stop = new();
    /// <summary>
    /// Set after the size, rate, length and sound. Being volatile, it guarantees that a thread
    /// which sees true also sees those values.
    /// </summary>
    volatile bool ready;
    volatile string? error;

    public VideoReader(string file) => new Thread(() => Read(file)) { IsBackground = true, Name = "Video" }.Start();

    public int Width { get; private set; }
    public int Height { get; private set; }
    /// <summary>Frames per second.</summary>
    public double Rate { get; private set; }
    public float Length { get; private set; }
    public AudioClip? Sound { get; private set; }

    /// <summary>The properties above are valid, and the first frame is decoded.</summary>
    public bool Ready => ready && (frames.Count > 0 || AtEnd);
    /// <summary>
    /// Needs both a finished thread and an empty queue, so frames still waiting are taken first.
    /// </summary>
    public bool AtEnd => frames.IsCompleted;
    public string? Error => error;

    /// <summary>RGBA pixels, bottom row first. Pass the buffer to <see cref="Recycle"/> afterwards.</summary>
    public bool TryTake([NotNullWhen(true)] out byte[]? frame) => frames.TryTake(out frame);
    public void Recycle(byte[] frame) => free.Add(frame);
    /// <summary>
    /// Does not wait for the thread, which may still be ending its child process.
    /// </summary>
    public void Dispose() => stop.Cancel();

    void Read(string file)
    {
        try
        {
            if (!File.Exists(file)) throw new FileNotFoundException($"there is no file {file}");
            bool sound = ReadMetadata(file);
            if (sound) Sound = new(Path.GetFileName(file), Run("ffmpeg", ["-i", "file:" + file, "-vn", "-ac", "2", "-ar", "44100", "-f", "wav", "-"], ReadAll));
            ready = true;
            // The invariant culture keeps a decimal comma out of the argument. Forcing a constant
            // rate lets the player compute a frame's time from its number.
            string rate = Rate.ToString(CultureInfo.InvariantCulture);
            int count = Run("ffmpeg", ["-noautorotate", "-i", "file:" + file, "-an", "-r", rate,
                "-vf", $"scale={Width}:{Height},vflip", "-pix_fmt", "rgba", "-f", "rawvideo", "-"], ReadFrames);
            if (count == 0) throw new InvalidDataException("it has no video frames");
        }
        catch (OperationCanceledException) { }
        catch (System.ComponentModel.Win32Exception) { error = "the program ffmpeg is not installed"; }
        catch (Exception e) { error = e.Message; }
        // Reached after success, failure and cancellation alike; otherwise AtEnd would stay false.
        frames.CompleteAdding();
    }

    /// <summary>Reads the size, frame rate and duration. True if the file has an audio stream.</summary>
    bool ReadMetadata(string file)
    {
        byte[] text = Run("ffprobe", ["-show_entries", "stream=codec_type,width,height,avg_frame_rate:format=duration",
            "-of", "default=noprint_wrappers=1", "file:" + file], ReadAll);
        bool sound = false, video = false;
        foreach (string line in System.Text.Encoding.UTF8.GetString(text).Split('\n'))
        {
            if (line.Split('=') is not [var name, var value]) continue;
            switch (name)
            {
                case "codec_type":
                    // Tells which kind of stream the following lines describe. Without it, the
                    // "0/0" rate of an audio stream could replace the video's.
                    video = value == "video";
                    sound |= value == "audio";
                    break;
                case "width" when video: Width = int.Parse(value, CultureInfo.InvariantCulture); break;
                case "height" when video: Height = int.Parse(value, CultureInfo.InvariantCulture); break;
                case "avg_frame_rate" when video && value.Split('/') is [var frames, var seconds]:
                    // For example, "30000/1001" gives about 29.97.
                    Rate = double.Parse(frames, CultureInfo.InvariantCulture) / double.Parse(seconds, CultureInfo.InvariantCulture);
                    break;
                // An unreadable duration such as "N/A" gives 0 and is no error.
                case "duration": float.TryParse(value, CultureInfo.InvariantCulture, out float length); Length = length; break;
            }
        }
        if (Width < 1 || Height < 1) throw new InvalidDataException("it has no video frames");
        if (!(Rate is >= 1 and <= 120)) Rate = 30;   // also for "0/0", which is NaN
        // Limits the longer side and never enlarges: 3840x2160 gives 0.5 and so 1920x1080, while
        // 640x480 keeps its size.
        double shrink = Math.Min(1, (double)MaxSide / Math.Max(Width, Height));
        (Width, Height) = (Math.Max((int)(Width * shrink), 1), Math.Max((int)(Height * shrink), 1));
        return sound;
    }

    static byte[] ReadAll(Stream output)
    {
        var all = new MemoryStream();
        output.CopyTo(all);
        return all.ToArray();
    }

    int ReadFrames(Stream output)
    {
        for (int count = 0; ; count++)
        {
            if (!free.TryTake(out byte[]? frame)) frame = new byte[Width * Height * 4];
            // A pipe delivers a frame in pieces, so this reads on until the buffer is full. An
            // incomplete last frame is not counted or queued.
            if (output.ReadAtLeast(frame, frame.Length, throwOnEndOfStream: false) < frame.Length) return count;
            // Blocks while four frames are waiting, which in turn holds ffmpeg back. Cancelling
            // ends the wait with an exception.
            frames.Add(frame, stop.Token);
        }
    }

    /// <summary>The protocol whitelist keeps a playlist inside the file from opening network addresses.</summary>
    T Run<T>(string program, string[] arguments, Func<Stream, T> read)
    {
        using var process = new Process { StartInfo = new(program, ["-v", "error", "-protocol_whitelist", "file,pipe", .. arguments]) };
        process.StartInfo.RedirectStandardInput = true;   // or ffmpeg would take the keys typed in the terminal
        process.StartInfo.RedirectStandardOutput = true;
        process.StartInfo.RedirectStandardError = true;
        string problem = "";
        // Keeps the first line that is not empty, as the message for a failing exit code.
        process.ErrorDataReceived += (_, line) => { if (problem == "") problem = line.Data ?? ""; };
        stop.Token.ThrowIfCancellationRequested();
        process.Start();
        // Drains the error output during the read; a full pipe would block the child.
        process.BeginErrorReadLine();
        // Killing the child ends a blocked read. If the token is already cancelled, the callback
        // runs at once.
        using (stop.Token.Register(process.Kill))
        {
            try
            {
                var result = read(process.StandardOutput.BaseStream);
                process.WaitForExit();
                // Comes before the exit code check, so that a killed child counts as cancelled and
                // not as a broken file.
                stop.Token.ThrowIfCancellationRequested();
                return process.ExitCode == 0 ? result : throw new InvalidDataException(problem);
            }
            finally { if (!process.HasExited) process.Kill(); }
        }
    }
}
