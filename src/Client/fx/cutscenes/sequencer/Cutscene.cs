using EbonEngine;

namespace Client.Cutscenes;

/// <summary>
/// One timeline. It triggers the items below its object once each, in time order, and in hierarchy order at equal times. An item may
/// call a script, and the script may pause, resume or stop the cutscene from there.
/// </summary>
sealed partial class Cutscene : ScriptBehaviour
{
    enum State { Idle, Playing, Paused }

    static readonly List<Cutscene> enabled = [];

    /// <summary>Seconds of game time.</summary>
    [Stored] public float duration;

    readonly List<TimelineAction> runningActions = [];
    TimelineItem[]? items;
    StoryStage? stage;
    State state;
    int nextItem, startFrame;
    float time;

    /// <summary>Raised once for each run: at its end, inside <see cref="Stop"/>, or when the cutscene is destroyed.</summary>
    public event Action<Cutscene>? Finished;

    /// <summary>Whether the last run came to its end by itself.</summary>
    public bool ReachedEnd { get; private set; }
    /// <summary>An item is being triggered, which may call a script.</summary>
    public bool IsFiring { get; private set; }

    /// <summary>Collects and sorts the items ahead of playing.</summary>
    public void Optimize() => items = [.. GameObject.GetAllInChildren<TimelineItem>(includeInactive: true).OrderBy(static item => item.fireTime)];

    /// <summary>Resumes after a pause. Otherwise it begins, and the items at time 0 are triggered inside this call.</summary>
    /// <param name="onStage">Records what the items change. The caller restores it.</param>
    public void Play(StoryStage onStage)
    {
        if (state == State.Playing) return;
        bool resumes = state == State.Paused;
        state = State.Playing;
        if (resumes)
        {
            stage!.Resume();
            return;
        }
        if (items is null) Optimize();
        stage = onStage;
        nextItem = 0;
        time = 0;
        startFrame = Time.Frame;
        AdvanceTo(0);
    }

    public void Pause()
    {
        if (state != State.Playing) return;
        state = State.Paused;
        stage!.Pause();
    }

    public void Stop()
    {
        if (state != State.Idle) Finish(reachedEnd: false);
    }

    /// <summary>Whether an object is below the root of a story that has begun. The root has the story's cutscenes as children.</summary>
    /// <param name="onlyPlaying">A story that has paused does not count.</param>
    public static bool IsInStory(Transform? actor, bool onlyPlaying) => enabled.Exists(cutscene =>
        (onlyPlaying ? cutscene.state == State.Playing : cutscene.state != State.Idle)
        && cutscene.Transform.Parent is { } root && actor?.IsChildOf(root) == true);

    /// <summary>The main component calls this ahead of whatever follows the actors or the camera, such as names.</summary>
    public static void OnUpdateAll()
    {
        if (enabled.Count == 0) return;
        foreach (var cutscene in enabled.ToArray())
            if (cutscene.state == State.Playing && Time.Frame != cutscene.startFrame)
                cutscene.AdvanceTo(MathF.Min(cutscene.time + Time.Delta, cutscene.duration));
    }

    protected override void OnEnabled() => enabled.Add(this);
    protected override void OnDisabled() => enabled.Remove(this);
    protected override void OnDestroyed()
    {
        if (!Application.HasQuit) Stop(); // the scripts, which would hear of it, have stopped before
    }

    /// <summary>Stops at each item's time on the way, so that a long frame gives the same result as many short ones.</summary>
    void AdvanceTo(float target)
    {
        while (nextItem < items!.Length && items[nextItem].fireTime <= target)
        {
            var item = items[nextItem++];
            if (item == null) continue;
            SetTime(item.fireTime);
            IsFiring = true;
            item.Fire(stage!);
            IsFiring = false;
            if (state == State.Idle) return;
            if (item is TimelineAction action) runningActions.Add(action);
            if (state == State.Paused) return;
        }
        SetTime(target);
        if (!(time < duration)) Finish(reachedEnd: true); // negated so that a NaN duration ends it too
    }

    void SetTime(float now)
    {
        stage!.Elapsed += now - time;
        time = now;
        for (int i = 0; i < runningActions.Count; i++)
            if (!runningActions[i].Step(now)) runningActions.RemoveAt(i--);
    }

    void Finish(bool reachedEnd)
    {
        state = State.Idle;
        ReachedEnd = reachedEnd;
        runningActions.Clear();
        Finished?.Invoke(this);
    }
}
