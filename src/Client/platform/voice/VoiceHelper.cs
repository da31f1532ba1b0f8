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

    /// <summary>A desktop recognises no speech, so the first function gets false soon afterwards.</summary>
    /// <param name="voice_finish_handler">Gets whether it succeeded, and the text.</param>
    /// <param name="volume_change_handler">Gets the input level while the player speaks.</param>
    public bool VoiceStart(LuaFunction? voice_finish_handler, LuaFunction? volume_change_handler)
    {
        m_voice_finish_handler = voice_finish_handler;
        m_volume_change_handler = volume_change_handler;
        HostBridge.Call("VoiceStart");
        return true;
    }

    /// <summary>Ends the recording; the text follows.</summary>
    public bool VoiceStop()
    {
        HostBridge.Call("VoiceStop");
        return true;
    }

    /// <summary>Ends the recording without a result, except for the failure that <see cref="VoiceStart"/> reports on a desktop.</summary>
    public bool VoiceCancel()
    {
        HostBridge.Call("VoiceCancel");
        return true;
    }

    /// <summary>The client calls it with the host's input level.</summary>
    public void OnVolumeChange(int volume) => m_volume_change_handler?.Call(volume);
}
