using System.Globalization;
using Client.Core;
using EbonEngine;
using Scripting;

namespace Client.Platform;

/// <summary>Speech recognition through the host's second speech service, which also saves the audio to a file.</summary>
public sealed class SpeechVoiceHelper : Singleton<SpeechVoiceHelper>
{
    static LuaFunction? m_voice_finish_handler, m_volume_change_handler;

    public void VoiceSetPath() => HostBridge.Call("VoiceSetPath", Application.Folders.Writable);
    public void SetVoiceUseCompactCodec(bool isSet) => HostBridge.Call("SetVoiceUseCompactCodec", isSet);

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

    /// <param name="s_result">A text, a number and another text, joined by "@". Anything else is a failure.</param>
    internal void OnVoiceFinish(string s_result)
    {
        if (s_result.Split('@') is [not "error" and var text, var second, var third, ..]
            && int.TryParse(second, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number))
            m_voice_finish_handler?.Call(true, text, number, third);
        else m_voice_finish_handler?.Call(false, "error", 0, "");
    }

    internal void OnVolumeChange(int volume) => m_volume_change_handler?.Call(volume);
}
