using System.Numerics;
using Client.Instances;

namespace Client.Fx;

/// <summary>What effects need of the model that they are attached to.</summary>
public interface IFxModel
{
    /// <summary>The model's object, with its bones and its collider.</summary>
    Instance? ModelInstance { get; }

    /// <summary>In the engine's coordinates.</summary>
    Vector3 GetPosition();
    /// <summary>The rotation that it will have when its present turn is done.</summary>
    Vector3 GetWantedEulerAngle();
    /// <summary>The same without the tilt of the 2D view.</summary>
    Vector3 GetWantedEulerAngleWithoutAdjustAngle();

    AttachedFX? AttachFx(AttachFxBuildInfo? buildInfo);
    bool RemoveStaticFx(AttachedFX? fx);
    void RemoveAllAttachedFX();
}
