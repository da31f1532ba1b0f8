using System.Globalization;
using Client.Core;
using EbonEngine;

namespace Client.Platform;

/// <summary>
/// The host's second speech service, which also saves the audio to a file: the callback gets a number and another text after the recognised
/// one.
/// </summary>
public sealed class SpeechVoiceHelper : VoiceHelper<SpeechVoiceHelper>
{
    /// <summary>Lets the service save its audio in the writable folder. A desktop ignores it.</summary>
    public void VoiceSetPath() => HostBridge.Call("VoiceSetPath", Application.Folders.Writable);
    /// <summary>A desktop ignores it.</summary>
    public void SetVoiceUseCompactCodec(bool isSet) => HostBridge.Call("SetVoiceUseCompactCodec", isSet);

    /// <param name="s_result">A text, a number and another text, joined by "@". Anything else is a failure.</param>
    internal void OnVoiceFinish(string s_result)
    {
        if (s_result.Split('@') is [not "error" and var text, var second, var third, ..]
            && int.TryParse(second, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number))
            m_voice_finish_handler?.Call(true, text, number, third);
        else m_voice_finish_handler?.Call(false, "error", 0, "");
    }
}
