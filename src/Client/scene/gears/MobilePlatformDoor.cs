/*
 * Holds a lift door's stored local positions and jumps to one when told; PlaceDoors in
 * MobilePlatform picks beginGo while the next trip leads to the end point, and beginBack
 * otherwise.
 */
using System.Numerics;
using EbonEngine;

namespace Client.World;

/// <summary>A part of a lift that jumps to one local position at the start point and to another at the end point.</summary>
public sealed partial class MobilePlatformDoor : GearParent
{
    [Stored] public Vector3 beginGo, beginBack = new(0, 100, 0), moving;

    /// <summary>
    /// Runs inside the base constructor but after the field initialisers, so a later setter call
    /// replaces the default beginBack of (0, 100, 0).
    /// </summary>
    protected override void Init()
    {
        RegisterVector3PropFun(nameof(beginGo), SetBeginGo);
        RegisterVector3PropFun(nameof(beginBack), SetBeginBack);
        RegisterVector3PropFun(nameof(moving), SetMovePoint);
    }

    public override List<string> GetNeedSaveFloatProp() => [];
    public override List<string> GetNeedSaveIntProp() => [];
    public override List<string> GetNeedSaveBoolProp() => [];
    /// <summary>
    /// Export looks these up by reflection, so each must name a public field; it silently skips a
    /// name it cannot find.
    /// </summary>
    public override List<string> GetNeedSaveVector3Prop() => [nameof(beginGo), nameof(beginBack), nameof(moving)];

    public void SetBeginGo(Vector3 position) => beginGo = position;
    public void SetBeginBack(Vector3 position) => beginBack = position;
    public void SetMovePoint(Vector3 position) => moving = position;

    public void ChangeBeginGo() => Transform.LocalPosition = beginGo;
    public void ChangeBeginBack() => Transform.LocalPosition = beginBack;
    public void ChangeMoving() => Transform.LocalPosition = moving;

    protected override void OnStart()
    {
        ID = 0;
        gearType = "MobilePlatformDoor";
    }
}
