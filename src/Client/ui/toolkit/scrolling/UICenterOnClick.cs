using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Centres an item in its scroll view when it is clicked. While the list moves there, for about half a second, a tap does not click.
/// The first and the last item have empty room beside them then, which the next touch closes, unless the items' parent has a
/// <see cref="UICenterOnChild"/>.
/// </summary>
public sealed partial class UICenterOnClick : ScriptBehaviour
{
    void OnClick()
    {
        if (GameObject.GetInParents<UICenterOnChild>() is { Running: true } center) center.CenterOn(Transform);
        else if (GameObject.GetInParents<UIScrollView>() is { panel: not null } view) UICenterOnChild.Center(view, Transform, 6);
    }
}
