using System.Numerics;

namespace Client.Toolkit;

/// <summary>A list that scrolls in its own way and hears of drags on its items through their <see cref="UIDragScrollView"/>.</summary>
public interface IDragSystem
{
    void Press(bool pressed);
    void OnDragStart();
    void Drag(Vector2 delta);
    void OnDragEnd();
}
