using System.Numerics;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// Turns its object about the world's vertical axis while it is switched on. Scripts add it to a model by name:
/// <c>model:AddComponent("ModelRotateHelp", false)</c>. Afterwards, <c>model:SetRotateByEuler(Vector3.zero) model:RefreshDir()</c> lets the
/// model look along its heading again.
/// </summary>
public sealed partial class ModelRotateHelp : ScriptBehaviour
{
    /// <summary>Degrees per frame.</summary>
    [Stored] public float mRotateSpeed = 2;
    [Stored] public bool mSwitch = true;

    /// <param name="speed">Degrees per frame.</param>
    public void SetRotateSpeed(float speed) => mRotateSpeed = speed;
    public void EnableRotate(bool flag) => mSwitch = flag;

    protected override void OnUpdate()
    {
        if (mSwitch) Transform.Rotate(Vector3.UnitY, mRotateSpeed, Space.World);
    }
}
