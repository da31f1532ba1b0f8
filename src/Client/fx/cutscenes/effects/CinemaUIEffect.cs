using EbonEngine;

namespace Client.Cutscenes;

/// <summary>An object that stands for a named screen effect and destroys itself when the effect's time is over. It draws nothing.</summary>
sealed partial class CinemaUIEffect : ScriptBehaviour
{
    /// <summary>Seconds.</summary>
    [Stored] public float mDuration;
    [Stored] public string? effectName;

    float mPastTime;

    public static CinemaUIEffect Create() => new GameObject("CinemaUIEffect").Add<CinemaUIEffect>();

    public void Init(float duration, string? effectName)
    {
        mDuration = duration;
        this.effectName = effectName;
    }

    protected override void OnUpdate()
    {
        if (mPastTime <= mDuration) mPastTime += Time.Delta;
        else Destroy(GameObject);
    }
}
