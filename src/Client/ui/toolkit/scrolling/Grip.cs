using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A pointer that holds something draggable, such as a list by one of its items. A hidden or destroyed item gets no release
/// event, so the owner asks once per frame whether the grip is lost. Hiding and showing within a frame keeps it.
/// </summary>
/// <param name="Touch">Null for a press that a script makes outside of any touch.</param>
/// <param name="Item">The component that forwards the pointer's events, if it is known.</param>
readonly record struct Grip(int ID, UICamera.MouseOrTouch? Touch, Behaviour? Item)
{
    public static Grip OfCurrentTouch(Behaviour? item = null) =>
        new(UICamera.currentTouchID, UICamera.currentTouch is { pressStarted: true } touch ? touch : null, item);

    public bool IsLost => Item is { Running: false } || Touch is { HoldsObject: false };
}
