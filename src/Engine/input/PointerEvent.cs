using System.Numerics;

namespace EbonEngine;

/// <summary>A finger or a mouse button goes down or up.</summary>
/// <param name="Pointer">The ID of the finger; -1, -2 and -3 for the left, right and middle mouse button.</param>
/// <param name="Position">Pixels from the window's bottom left.</param>
/// <param name="TapCount">As in <see cref="Touch"/>; 0 for a mouse button.</param>
public readonly record struct PointerEvent(int Pointer, bool IsDown, Vector2 Position, int TapCount = 0);
