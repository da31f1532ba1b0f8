using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Platform;

/// <summary>
/// Polls the host's video state. <see cref="VideoManager"/> has the start and end functions called before the video opens, and each runs only
/// once. So from here only an error reaches the scripts, in every frame.
/// </summary>
public sealed partial class VideoListener : ScriptBehaviour
{
    internal enum VIDEOSTATE { None, Openning, Reached, PlayError }

    LuaFunction? mOpenListener, mReachedListener, mEncounteredErrorListener;
    /// <summary>Whether the start and end callbacks have run.</summary>
    bool mOpen, mStop;
    string? lastReason;

    internal void InitListener(LuaFunction? openListen, LuaFunction? reachedListen, LuaFunction? encounteredErrorListen)
    {
        mOpenListener = openListen;
        mReachedListener = reachedListen;
        mEncounteredErrorListener = encounteredErrorListen;
    }

    protected override void OnUpdate()
    {
        switch (VideoTools.getVideoState())
        {
            case VIDEOSTATE.Openning: VideoOpening(); break;
            case VIDEOSTATE.Reached: VideoReached(); break;
            case VIDEOSTATE.PlayError: VideoEncounteredError(); break;
        }
    }

    internal void VideoOpening()
    {
        if (mOpen || mOpenListener == null) return;
        mOpenListener.Call();
        mOpen = true;
    }

    internal void VideoReached() => NotifyEnd("VideoReached");
    internal void VideoStop() => NotifyEnd("VideoStop");

    void NotifyEnd(string reason)
    {
        if (mStop) return;
        if (reason != lastReason) JLog.Log(lastReason = reason);   // without an end function, the end is reported in every frame
        if (mReachedListener == null) return;
        mReachedListener.Call();
        mStop = true;
    }

    void VideoEncounteredError() => mEncounteredErrorListener?.Call();
}
