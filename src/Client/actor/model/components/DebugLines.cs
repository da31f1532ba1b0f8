using EbonEngine;

namespace Client.Actor;

/// <summary>On a camera: draws the lines that were added during the frame over its image, once.</summary>
sealed partial class DebugLines : ScriptBehaviour
{
    public LineBatch Lines { get; } = new();

    protected override void OnAfterRender()
    {
        Lines.Draw();
        Lines.Clear();
    }
}
