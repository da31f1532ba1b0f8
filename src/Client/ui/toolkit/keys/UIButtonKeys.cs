using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Legacy key navigation of older layouts, with explicit neighbours only. A script that sets them calls <see cref="Upgrade"/> afterwards.
/// </summary>
public sealed partial class UIButtonKeys : UIKeyNavigation
{
    [Stored] public UIButtonKeys? selectOnClick, selectOnUp, selectOnDown, selectOnLeft, selectOnRight;

    protected override void OnEnabled()
    {
        Upgrade();
        base.OnEnabled();
    }

    /// <summary>Takes over the settings of older layouts, as happens by itself when the component is enabled.</summary>
    public void Upgrade()
    {
        Take(ref onClick, ref selectOnClick);
        Take(ref onUp, ref selectOnUp);
        Take(ref onDown, ref selectOnDown);
        Take(ref onLeft, ref selectOnLeft);
        Take(ref onRight, ref selectOnRight);
    }

    void Take(ref GameObject? link, ref UIButtonKeys? old)
    {
        if (old == null) return;
        if (link == null) link = old.GameObject;
        old = null;
        constraint = Constraint.Explicit;
    }
}
