using EbonEngine;

namespace Client.Actor;

/// <summary>
/// What one effect adds to a model's materials, and how that changes over time. An effect never touches the model itself: the model
/// composes its effects in the order in which they began, so each can end without undoing another.
/// </summary>
abstract class ModelEffect
{
    /// <summary>Shader values for the whole model.</summary>
    public PropertySet Values { get; } = new();
    /// <summary>Replaces the model's colour; its alpha is not used.</summary>
    public Color? Tint { get; protected set; }
    /// <summary>Replaces the alpha of the model's colour.</summary>
    public float? Alpha { get; protected set; }

    /// <summary>Changes a copy of each of the model's materials. Null for an effect that needs none.</summary>
    public virtual Action<Material>? ChangeMaterial => null;
    /// <summary>The model has been given other materials since the effect began, which it no longer changes.</summary>
    public bool LeavesMaterials { get; set; }
    /// <summary>Its values stay when it is over, until a script changes them or returns the model to its normal look.</summary>
    public virtual bool Stays => false;

    /// <summary>One frame. False when the effect is over.</summary>
    public abstract bool Step();
}
