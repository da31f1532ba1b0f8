using System.Numerics;
using EbonEngine;

namespace Client.Render;

/// <summary>What a screen transition needs of a scene effect that plays on top of it.</summary>
public interface ITransitionEffect
{
    GameObject? GetGameobject();
    void SetLocalPosition(Vector3 position);
    void SetHideObject(bool hide);
}
