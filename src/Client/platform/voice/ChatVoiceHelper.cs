using Client.Core;
using Scripting;

namespace Client.Platform;

/// <summary>The host's first speech service, which gives only the text.</summary>
public sealed class ChatVoiceHelper : VoiceHelper<ChatVoiceHelper>
{
    /// <summary>The speech service's key. A desktop ignores it.</summary>
    public void setChatKey(string key) => HostBridge.Call("setChatKey", key);

    public LuaFunction? GetVoiceFinishHandler() => m_voice_finish_handler;
    public LuaFunction? GetVolumeChangeHandler() => m_volume_change_handler;

    /// <summary>The client calls it with the host's result. An empty text is a failure, whatever <paramref name="isSuc"/> says.</summary>
    public void OnVoiceFinish(string? resultMsg, bool isSuc) => m_voice_finish_handler?.Call(!string.IsNullOrEmpty(resultMsg), resultMsg);
}
