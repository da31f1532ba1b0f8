namespace EbonEngine;

/// <summary>What the player does, as it stands in this frame.</summary>
public sealed class InputState
{
}
