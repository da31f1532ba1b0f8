using System.Numerics;

namespace Client.Toolkit;

/// <summary>A list with its own scrolling, which receives its items' drag events through <see cref="UIDragScrollView"/>.</summary>
public interface IDragSystem
{
    void Press(bool pressed);
    void Drag(Vector2 delta);
}
