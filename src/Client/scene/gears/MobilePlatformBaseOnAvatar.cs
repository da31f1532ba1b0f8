using EbonEngine;

namespace Client.World;

/// <summary>A lift that makes one trip each time the main role steps on it. A trip that has begun is completed even without a passenger.</summary>
public sealed partial class MobilePlatformBaseOnAvatar : MobilePlatform
{
    public bool enableMove;

    protected override void OnStart()
    {
        ID = 0;   // for good: scripts are told 0 for every lift of this class, whatever its layout has stored
        enableMove = false;
        gearType = "MobilePlatformBaseOnAvatar";
        PostInit();
        isStop = true;
        lastTime = Time.RealNow;
        Report(ID, LiftState.AtStart);
    }

    /// <summary>Allows or forbids the next trip. The motor completes one that has begun, whatever these flags say.</summary>
    public void SetStart(bool isStart)
    {
        enableMove = isStart;
        isMoving = isEndMove = false;
    }

    public bool CheckBeginMove() => enableMove && !isMoving && !isEndMove;

    public override void OnPassengerEnter()
    {
        SetStart(true);
        PlaceDoors();
    }

    public override void OnPassengerStay()
    {
        if (CheckBeginMove() && !SceneLoadHelper.Instance.IsSceneSwitching) BeginMove(); // a player may have logged in on it
    }

    public override void OnPassengerExit() => SetStart(false);
}
