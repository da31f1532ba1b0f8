using System.Numerics;
using Client.Core;
using Client.Script;
using EbonEngine;

namespace Client.World;

/// <summary>
/// A lift between a start and an end point, fenced on the path-finding map by four lines. This base never moves by itself:
/// <see cref="MobilePlatformBaseOnAvatar"/> is the working subclass. Scripts are notified through "SetLiftState".
/// </summary>
public partial class MobilePlatform : GearParent
{
    internal enum LiftState { Destroyed = -1, Boarded = 0, AtEnd = 1, AtStart = 2 }

    /// <summary>When an edge of the fence is open. With any other value it is always blocked.</summary>
    const int OpenAtStart = 0, OpenAtEnd = 1;

    public MobilePlatformDoor[] doors = [];
    public MobilePlatformGear? gear;
    public WexoSimpleMotor? motor;

    /// <summary>The present or next trip goes to the end point.</summary>
    public bool pathDiretion;
    public bool isMoving;
    /// <summary>It has arrived, and waits for the main role to step off.</summary>
    public bool isEndMove;

    /// <summary>Offsets from the platform until <see cref="PostInit"/>, world positions after it.</summary>
    [Stored] public Vector3 startPoint, endPoint;
    public Vector3 currentDesPoint, sourcePosition;

    /// <summary>The corners of the fence; x and y are map points.</summary>
    [Stored] public Vector3 blockPoint1, blockPoint2, blockPoint3, blockPoint4;
    /// <summary>The rule of the edge from each corner to the next: 0 is open at the start point, 1 at the end point.</summary>
    [Stored] public int is_open_line_1, is_open_line_2, is_open_line_3, is_open_line_4;

    /// <summary>Only stored; the client does not read it.</summary>
    [Stored] public float range;
    /// <summary>Set when the lift stops, and never cleared. The client does not read it.</summary>
    public bool isStop;
    /// <summary>When it last stopped, in seconds since start-up.</summary>
    public float lastTime;

    protected override void Init()
    {
        RegisterFloatPropFun(nameof(range), SetRange);
        RegisterIntPropFun(nameof(is_open_line_1), SetIsOpenLine1);
        RegisterIntPropFun(nameof(is_open_line_2), SetIsOpenLine2);
        RegisterIntPropFun(nameof(is_open_line_3), SetIsOpenLine3);
        RegisterIntPropFun(nameof(is_open_line_4), SetIsOpenLine4);
        RegisterVector3PropFun(nameof(startPoint), SetStartPoint);
        RegisterVector3PropFun(nameof(endPoint), SetEndPoint);
        RegisterVector3PropFun(nameof(blockPoint1), SetBlockPoint1);
        RegisterVector3PropFun(nameof(blockPoint2), SetBlockPoint2);
        RegisterVector3PropFun(nameof(blockPoint3), SetBlockPoint3);
        RegisterVector3PropFun(nameof(blockPoint4), SetBlockPoint4);
    }

    public override List<string> GetNeedSaveFloatProp() => [nameof(range)];
    public override List<string> GetNeedSaveIntProp() => [nameof(is_open_line_1), nameof(is_open_line_2), nameof(is_open_line_3), nameof(is_open_line_4)];
    public override List<string> GetNeedSaveBoolProp() => [];
    public override List<string> GetNeedSaveVector3Prop() =>
        [nameof(startPoint), nameof(endPoint), nameof(blockPoint1), nameof(blockPoint2), nameof(blockPoint3), nameof(blockPoint4)];

    public void SetRange(float value) => range = value;
    public void SetIsOpenLine1(int rule) => is_open_line_1 = rule;
    public void SetIsOpenLine2(int rule) => is_open_line_2 = rule;
    public void SetIsOpenLine3(int rule) => is_open_line_3 = rule;
    public void SetIsOpenLine4(int rule) => is_open_line_4 = rule;
    public void SetStartPoint(Vector3 point) => startPoint = point;
    public void SetEndPoint(Vector3 point) => currentDesPoint = endPoint = point;
    public void SetBlockPoint1(Vector3 point) => blockPoint1 = point;
    public void SetBlockPoint2(Vector3 point) => blockPoint2 = point;
    public void SetBlockPoint3(Vector3 point) => blockPoint3 = point;
    public void SetBlockPoint4(Vector3 point) => blockPoint4 = point;

    public virtual void OnPassengerEnter() { }
    public virtual void OnPassengerExit() { }
    public virtual void OnPassengerStay() { }
    public virtual void WaitForPassenger() { }

    protected override void OnStart() => gearType = "MobilePlatform";
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (!Application.HasQuit) Report(ID, LiftState.Destroyed);
    }

    /// <summary>Sets the lift up, at rest at its start point.</summary>
    public void PostInit()
    {
        triggleEnable = isMoving = isEndMove = false;
        pathDiretion = true;
        sourcePosition = Transform.Position;
        startPoint += sourcePosition;
        endPoint += sourcePosition;
        currentDesPoint = endPoint;
        Assemble().onMoveEnd = EndMove;
        SetBlock(isMove: false);
    }

    /// <summary>Finds the child gears and adds the motor. Passengers move in the same call as the platform, so they never lag.</summary>
    private protected WexoSimpleMotor Assemble()
    {
        doors = [.. GameObject.GetAllInChildren<MobilePlatformDoor>()];
        gear = GameObject.GetInChildren<MobilePlatformGear>();
        motor = GameObject.Add<WexoSimpleMotor>();
        motor.onStep = distance => gear.OrNull()?.OnPlatformMove(distance);
        return motor;
    }

    public void BeginMove()
    {
        if (motor == null)
        {
            JLog.LogWarning("MobilePlatform: motor is null !!");
            return;
        }
        isMoving = true;
        SetBlock(isMove: true);
        motor.SetMoveTarget(currentDesPoint);
    }

    public void EndMove()
    {
        isMoving = false;
        isEndMove = true;
        pathDiretion = !pathDiretion;
        SetBlock(isMove: false);
        Report(ID, pathDiretion ? LiftState.AtStart : LiftState.AtEnd);
        currentDesPoint = pathDiretion ? endPoint : startPoint;
        PlaceDoors();
        isStop = true;
        lastTime = Time.RealNow;
    }

    private protected void PlaceDoors()
    {
        foreach (var door in doors)
        {
            if (door == null) continue;
            if (pathDiretion) door.ChangeBeginGo();
            else door.ChangeBeginBack();
        }
    }

    /// <summary>Edges share the cells at their corners, where the later edge decides.</summary>
    public void SetBlock(bool isMove)
    {
        SetBlockLine(is_open_line_1, blockPoint1.AsVector2(), blockPoint2.AsVector2(), isMove);
        SetBlockLine(is_open_line_2, blockPoint2.AsVector2(), blockPoint3.AsVector2(), isMove);
        SetBlockLine(is_open_line_3, blockPoint3.AsVector2(), blockPoint4.AsVector2(), isMove);
        SetBlockLine(is_open_line_4, blockPoint4.AsVector2(), blockPoint1.AsVector2(), isMove);
    }

    public void SetBlockLine(int is_open_line, Vector2 start, Vector2 end, bool isMove)
    {
        bool open = !isMove && is_open_line == (pathDiretion ? OpenAtStart : OpenAtEnd);
        SetMapLine(start, end, !open);
    }

    /// <summary>At shutdown a lift may be destroyed after the scripts have gone.</summary>
    internal static void Report(int gearID, LiftState state) => LuaScriptMgr.GetInstance(0)?.CallLuaFunction("SetLiftState", gearID, (int)state);
}
