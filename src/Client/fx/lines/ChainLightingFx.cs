using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Fx;

/// <summary>Draws a jagged bolt from its object to a point or another object, regenerated every frame, with each line renderer below it.</summary>
public sealed partial class ChainLightingFx : ScriptBehaviour
{
    /// <summary>The maximum number of vertices in a line.</summary>
    const int maxLength = 15;

    [Stored] public Vector3 targetPos, offsetPos;
    /// <summary>While it exists, the target point is its position plus the offset.</summary>
    [Stored] public Transform? targetTrans;
    [Stored] public float startBoltWidth = 0.15f, endBoltWidth = 0.15f;
    /// <summary>How far an inner vertex may stray along each axis, in world units.</summary>
    [Stored] public float noise = 0.1f;
    /// <summary>Vertices per world unit.</summary>
    [Stored] public float segmentFactor = 5;
    [Stored] public Color color = new(0, 0, 1, 1);

    /// <summary>Follows <see cref="targetTrans"/>.</summary>
    FollowedTransform? followed;
    LineRenderer[] lineRenderer = [];
    int length;
    float sectionLen;

    public void SetChainTarget(Vector3 targetP, Transform? targetTra, Vector3 offset)
    {
        targetPos = targetP;
        targetTrans = targetTra;
        followed = FollowedTransform.Of(targetTra);
        offsetPos = offset;
    }

    public void SetChainArg(Color clr, float startWidth, float endWidth, float segmentFac, float noiseFac)
    {
        color = clr;
        startBoltWidth = startWidth;
        endBoltWidth = endWidth;
        segmentFactor = segmentFac;
        noise = noiseFac;
        SetUpLines();
    }

    protected override void OnStart() => FindLines();

    /// <summary>Call it again after a line has been added.</summary>
    internal void FindLines()
    {
        lineRenderer = [.. GameObject.GetAllInChildren<LineRenderer>(includeInactive: true)];
        if (lineRenderer.Length == 0) JLog.LogWarning("ChainLightingFx need a lineRender on gameObject, no lineRender found!!");
        SetUpLines();
    }

    /// <summary>The lines and the target of a pooled object have been reset to their stored values.</summary>
    protected override void OnEnabled()
    {
        length = 0;
        followed = null;
        SetUpLines();
    }

    void SetUpLines()
    {
        foreach (var line in lineRenderer)
        {
            line.StartWidth = startBoltWidth;
            line.EndWidth = endBoltWidth;
            line.StartColor = line.EndColor = color;
            line.PointCount = length;
            line.InWorld = true;
            line.ShadowCasting = ShadowCastingMode.Off;
            line.ReceiveShadows = false;
        }
    }

    protected override void OnUpdate()
    {
        if (lineRenderer.Length > 0) RenderLightning();
    }

    void RenderLightning()
    {
        followed ??= FollowedTransform.Of(targetTrans);
        if (followed?.Current.OrNull() is { } target) targetPos = target.SeenPosition + offsetPos;
        var start = Transform.SeenPosition;
        float distance = Vector3.Distance(start, targetPos);
        UpdateLength(distance);
        Transform.LookAt(targetPos);
        if (length == 0) return;

        var section = distance > 0 ? (targetPos - start) / distance * sectionLen : Vector3.Zero;
        foreach (var line in lineRenderer)
        {
            line.PointCount = length;
            line.SetPoint(0, start);
            for (int i = 1; i < length - 1; i++) line.SetPoint(i, start + section * i + new Vector3(Jitter(), Jitter(), Jitter()));
            line.SetPoint(length - 1, targetPos);
        }
    }

    void UpdateLength(float distance)
    {
        int wanted = (int)MathF.Round(distance * segmentFactor);
        if (wanted == length) return;   // the last section makes up for the change
        length = Math.Clamp(wanted, 2, maxLength);
        sectionLen = distance / (length - 1);
    }

    float Jitter() => GameRandom.Between(-noise, noise);
}
