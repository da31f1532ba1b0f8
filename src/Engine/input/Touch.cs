using System.Numerics;

namespace EbonEngine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Cancelled }

/// <summary>
/// A finger on the screen, or the mouse with its left button held, as it stands in this frame.
/// </summary>
/// <param name="FingerId">The smallest number that was free when the finger came down; it keeps it until it is gone.</param>
/// <param name="Position">Pixels from the window's bottom left.</param>
/// <param name="TapCount">2 when it came down shortly after another tap at the same place, and so on.</param>
/// <param name="IsMouse">Not a finger: whoever reads the mouse as well hears of it there, too.</param>
public readonly record struct Touch(int FingerId, TouchPhase Phase, Vector2 Position, int TapCount, bool IsMouse = false);
