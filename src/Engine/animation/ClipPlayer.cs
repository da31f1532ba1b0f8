namespace EbonEngine;

/// <summary>When objects are moved by their clips: always, or only while one of the renderers below them is seen.</summary>
public enum AnimationCulling { Always, CullTransforms }

/// <summary>
/// What moves the objects below it by clips. Time passes for it in every frame, between the updates and the late updates.
/// Poses cost more: a figure that nobody sees takes its pose when a camera comes upon it.
/// </summary>
public abstract partial class ClipPlayer : Behaviour
{
    [Stored] AnimationCulling cullingMode;

    readonly List<Renderer> renderers = [];
    Rig? rig;
    bool knowsRenderers, waits, posed;
    internal int ListIndex;

    /// <summary>Goes on at its own speed when the game's time is slowed down or stands still.</summary>
    public bool IgnoresTimeScale { get; set; }

    public AnimationCulling CullingMode { get => cullingMode; set => cullingMode = value; }

    private protected Rig Rig => rig ??= new(Transform);

    /// <summary>Looks for the objects again, after parts of the hierarchy have come or gone. The pose is back before the frame is drawn.</summary>
    public void Rebind()
    {
        // What the clips have moved stands as before, since the next pose begins from there.
        Rig.Begin();
        Rig.Write();
        rig = null;
        knowsRenderers = false;
        posed = false;
    }

    /// <summary>Lets time pass. False when nothing plays.</summary>
    private protected abstract bool Advance(float seconds);
    private protected abstract void Pose();

    internal void Step() => Step(IgnoresTimeScale ? Time.UnscaledDelta : Time.Delta);

    /// <summary>For a player that was started or rebound after this frame's step: nothing is drawn in its rest pose.</summary>
    internal void TakeFirstPose()
    {
        if (!posed) Step(0);
    }

    void Step(float seconds)
    {
        if (!Advance(seconds)) return;
        waits = true;
        if (cullingMode == AnimationCulling.Always || !posed || IsSeen()) CatchUp();
    }

    /// <summary>Poses every player above an object, however recently it was moved there: a rider's own, and his mount's.</summary>
    internal static void CatchUpAbove(Transform lowest)
    {
        for (var at = lowest; at is not null; at = at.Parent)
            foreach (var component in at.GameObject.Components)
                (component as ClipPlayer)?.CatchUp();
    }

    /// <summary>Takes the pose of this moment, unless it has it.</summary>
    private protected void CatchUp()
    {
        if (!waits) return;
        waits = false;
        posed = true;
        // A camera may have asked, and it has others to draw.
        try { Pose(); }
        catch (Exception e) { Log.Exception(e, this); }
    }

    /// <summary>Time passes and the pose follows, at once.</summary>
    public void Evaluate(float seconds)
    {
        Advance(seconds);
        waits = true;
        CatchUp();
    }

    bool IsSeen()
    {
        if (!knowsRenderers) FindRenderers();
        foreach (var renderer in renderers)
        {
            if (renderer == null) knowsRenderers = false;
            else if (renderer.Visible)
            {
                // One that has left the hierarchy, as a rider who dismounts, keeps nobody moving.
                if (!renderer.Transform.IsChildOf(Transform)) knowsRenderers = false;
                return true;
            }
        }
        return renderers.Count == 0;
    }

    void FindRenderers()
    {
        knowsRenderers = true;
        renderers.Clear();
        GameObject.GetAllInChildren(renderers, includeInactive: true);
    }

    /// <summary>A renderer has joined the hierarchy.</summary>
    internal void ForgetRenderers() => knowsRenderers = false;

    internal override void Join()
    {
        posed = false;
        Engine.Current.ClipPlayers.Add(this);
    }

    internal override void Leave() => Engine.Current.ClipPlayers.Remove(this);
}
