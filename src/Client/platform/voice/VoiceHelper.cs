using Client.Core;
using Scripting;

namespace Client.Platform;

/// <summary>
/// Speech recognition through one of the host's services. The results arrive as host messages and go to the callbacks of the latest
/// start, which each service has for itself.
/// </summary>
public abstract class VoiceHelper<T> : Singleton<T> where T : class, new()
{
    public static LuaFunction? m_voice_finish_handler, m_volume_change_handler;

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

    public void OnVolumeChange(int volume) => m_volume_change_handler?.Call(volume);
}
