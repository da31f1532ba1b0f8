namespace EbonEngine;

/// <summary>The part of the desktop that a window takes up, in points.</summary>
public sealed record WindowPlace(int X, int Y, int Width, int Height, bool IsFullScreen);
