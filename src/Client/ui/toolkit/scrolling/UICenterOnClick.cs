using EbonEngine;

namespace Client.Toolkit;

/// <summary>On an item of a scroll view: a click brings it into the middle.</summary>
public sealed partial class UICenterOnClick : ScriptBehaviour
{
    void OnClick()
    {
        if (GameObject.GetInParents<UICenterOnChild>() is { Running: true } center) center.CenterOn(Transform);
        else if (GameObject.GetInParents<UIScrollView>() is { panel: not null } view) UICenterOnChild.Center(view, Transform, 6);
    }
}
