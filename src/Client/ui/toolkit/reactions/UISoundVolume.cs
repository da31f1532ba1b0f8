using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Makes a slider control the volume of <see cref="UIPlaySound"/> and PentoTools.PlaySound. For the other sounds, call
/// soundManager's SetSoundVolume.
/// </summary>
[Requires<UISlider>]
public sealed partial class UISoundVolume : ScriptBehaviour
{
    UISlider mSlider = null!;

    protected override void OnCreated()
    {
        mSlider = GameObject.Get<UISlider>()!;
        mSlider.value = PentoTools.soundVolume;
        EventDelegate.Add(mSlider.onChange, OnChange);
    }

    void OnChange() => PentoTools.soundVolume = mSlider.value;
}
