using System.Numerics;

namespace EbonEngine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Cancelled }

/// <summary>A finger on the screen, or the mouse with its left button held, in this frame.</summary>
/// <param name="FingerId">The smallest number that was free when the touch began; constant until it ends.</param>
/// <param name="Position">Pixels from the window's bottom left.</param>
/// <param name="TapCount">1 for a single tap, 2 for a double tap, and so on.</param>
/// <param name="IsMouse">The touch is simulated by the mouse, and also appears in the mouse state.</param>
public readonly record struct Touch(int FingerId, TouchPhase Phase, Vector2 Position, int TapCount, bool IsMouse = false);
