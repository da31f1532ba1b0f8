using System.Numerics;
using Client.Instances;

namespace Client.Fx;

/// <summary>What effects need of the model that they are attached to.</summary>
public interface IFxModel
{
    /// <summary>What the log calls the model.</summary>
    string Description { get; }
    /// <summary>The model's object, with its bones and its collider.</summary>
    Instance? ModelInstance { get; }

    /// <summary>Its effects are then hidden too, wherever they are.</summary>
    bool IsHidden { get; }
    /// <summary>
    /// Where the model is seen, in the engine's coordinates; a story may have carried it away from the position that the game has given
    /// it. A rider's is that of its mount.
    /// </summary>
    Vector3 ShownPosition { get; }
    /// <summary>The rotation that it will have when its present turn is done.</summary>
    Vector3 GetWantedEulerAngle();
    /// <summary>The same without the tilt of the 2D view.</summary>
    Vector3 GetWantedEulerAngleWithoutAdjustAngle();

    AttachedFX? AttachFx(AttachFxBuildInfo? buildInfo);
    bool RemoveStaticFx(AttachedFX? fx);
    void RemoveAllAttachedFX();
}
