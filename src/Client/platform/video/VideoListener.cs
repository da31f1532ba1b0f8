using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Platform;

/// <summary>Asks the host in every frame how its video is doing, and tells scripts: once of its beginning and its end, and of errors.</summary>
public sealed partial class VideoListener : ScriptBehaviour
{
    internal enum VIDEOSTATE { None, Openning, Reached, PlayError }

    LuaFunction? mOpenListener, mReachedListener, mEncounteredErrorListener;
    /// <summary>The scripts have been told of the beginning, and of the end.</summary>
    bool mOpen, mStop;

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

    internal void VideoReached() => TellEnd("VideoReached");
    internal void VideoStop() => TellEnd("VideoStop");

    void TellEnd(string reason)
    {
        if (mStop) return;
        JLog.Log(reason);
        if (mReachedListener == null) return;
        mReachedListener.Call();
        mStop = true;
    }

    void VideoEncounteredError() => mEncounteredErrorListener?.Call();
}
