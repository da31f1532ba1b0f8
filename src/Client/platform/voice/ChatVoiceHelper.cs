using Client.Core;
using Scripting;

namespace Client.Platform;

/// <summary>
/// Speech recognition through the host's first speech service. The result arrives as a host message when the player has finished,
/// and goes to the callbacks of the latest start.
/// </summary>
public sealed class ChatVoiceHelper : Singleton<ChatVoiceHelper>
{
    public static LuaFunction? m_voice_finish_handler, m_volume_change_handler;

    public void setChatKey(string key) => HostBridge.Call("setChatKey", key);

    public bool VoiceStart(LuaFunction? voice_finish_handler, LuaFunction? volume_change_handler)
    {
        m_voice_finish_handler = voice_finish_handler;
        m_volume_change_handler = volume_change_handler;
        HostBridge.Call("VoiceStart");
        return true;
    }

    public bool VoiceStop()
    {
        HostBridge.Call("VoiceStop");
        return true;
    }

    public bool VoiceCancel()
    {
        HostBridge.Call("VoiceCancel");
        return true;
    }

    public LuaFunction? GetVoiceFinishHandler() => m_voice_finish_handler;
    public LuaFunction? GetVolumeChangeHandler() => m_volume_change_handler;

    /// <summary>An empty text is a failure, whatever <paramref name="isSuc"/> says.</summary>
    public void OnVoiceFinish(string? resultMsg, bool isSuc) => m_voice_finish_handler?.Call(!string.IsNullOrEmpty(resultMsg), resultMsg);

    public void OnVolumeChange(int volume) => m_volume_change_handler?.Call(volume);
}
