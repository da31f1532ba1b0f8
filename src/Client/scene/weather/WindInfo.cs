using Scripting;

namespace Client.World;

/// <summary>The wind of a rain or a snowfall: calm, then a gust that rises in a second, holds and dies down.</summary>
/// <param name="weakenRate">The fraction of the highest speed that a dying gust loses per second.</param>
sealed class WindInfo(float weakenRate)
{
    public enum SpeedState { Calm, Add, Max, Weaken }

    bool open = true;
    float maxSpeed = 6, beginSpeed, intervalTime = 15, totalExistTime = 5;
    /// <summary>Called when a gust begins.</summary>
    public LuaFunction? playSound;

    SpeedState state;
    float passTime, curExistTime;

    public float curSpeed { get; private set; }

    /// <param name="beginSpeed">Units per second after a gust.</param>
    /// <param name="maxSpeed">Units per second at the height of a gust.</param>
    /// <param name="intervalTime">Seconds of calm.</param>
    /// <param name="totalExistTime">Seconds for which a gust holds.</param>
    public void Set(bool open, float beginSpeed, float maxSpeed, float intervalTime, float totalExistTime)
    {
        this.open = open;
        this.beginSpeed = beginSpeed;
        this.maxSpeed = maxSpeed;
        this.intervalTime = intervalTime;
        this.totalExistTime = totalExistTime;
    }

    public void Reset()
    {
        state = SpeedState.Calm;
        curSpeed = passTime = curExistTime = 0;
    }

    public void TryChangeWindSpeed(float deltaTime)
    {
        if (!open) return;
        switch (state)
        {
            case SpeedState.Calm:
                passTime += deltaTime;
                if (passTime <= intervalTime) break;
                passTime = 0;
                state = SpeedState.Add;
                playSound?.Call();
                break;
            case SpeedState.Add:
                curSpeed += maxSpeed * deltaTime;
                if (curSpeed < maxSpeed) break;
                curSpeed = maxSpeed;
                state = SpeedState.Max;
                break;
            case SpeedState.Max:
                curExistTime += deltaTime;
                if (curExistTime <= totalExistTime) break;
                curExistTime = 0;
                state = SpeedState.Weaken;
                break;
            case SpeedState.Weaken:
                curSpeed -= weakenRate * maxSpeed * deltaTime;
                if (curSpeed >= beginSpeed) break;
                curSpeed = beginSpeed;
                state = SpeedState.Calm;
                break;
        }
    }
}
