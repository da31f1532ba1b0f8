using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Fx;

/// <summary>
/// Lights a chain of a model's bones one level at a time. Each bone carries a point effect that shows its state, and line effects join the lit
/// bones and the next one, as soon as all lines have loaded. The effects belong to the model, which may remove them at any time.
/// </summary>
sealed partial class GenGuLightFx : ScriptBehaviour
{
    /// <summary>Seconds between the starts of neighbouring point effects.</summary>
    const float Stagger = 0.1f;

    enum GenguPointState { unactive, prepare, active }

    /// <summary>An attached effect. It is valid until the model removes it; its handle is then reused.</summary>
    readonly struct Attached(AttachedFX? fx)
    {
        readonly InstanceLease lease = fx?.FX is { } instance ? new(instance) : default;
        public AttachedFX? Fx => lease.Instance is null ? null : fx;
    }

    sealed class GenguPoint(string bone)
    {
        public string BoneName => bone;
        public GenguPointState State;
        public Attached Fx, Line;
        /// <summary>Joins this bone to the one before; null until the line effect has its object.</summary>
        public LineRenderer? LineRender;
        public bool AwaitsLine;
    }

    /// <summary>By position in the bone list; null for a bone that the model lacks.</summary>
    GenguPoint?[] points = [];
    IFxModel? modelData;
    string m_unactiveFxName = "", m_activeFxName = "", m_prepareFxname = "", m_lightFxname = "", m_lineFx = "";
    float m_lineWidth = 0.5f;
    int m_maxLevel, m_currentLevel;

    /// <summary>Replaces the chain of an earlier call.</summary>
    /// <param name="BoneNameListStr">Bone names joined by "#".</param>
    public void SetArg(IFxModel? model, string? BoneNameListStr, string? unactiveFx, string? activeFx, string? prepareFx, string? lightFx,
        string? lineFx, float lineWidth, int level, int maxLevel)
    {
        if (model is null)
        {
            JLog.LogWarning("InitGenGuSystem : The modelData should not be null");
            return;
        }
        if (unactiveFx is null || activeFx is null || prepareFx is null || lightFx is null || lineFx is null || level == -1 || maxLevel == 0)
        {
            JLog.LogWarning("InitGenGuSystem : some param is null or invalid， please check it");
            return;
        }
        string[] names = [unactiveFx, activeFx, prepareFx, lightFx, lineFx];
        if (names.Contains("")) JLog.LogWarning("InitGenGuSystem : an effect name is empty. The names are: {0}", string.Join(", ", names));
        RemoveChain();
        modelData = model;
        m_unactiveFxName = unactiveFx;
        m_activeFxName = activeFx;
        m_prepareFxname = prepareFx;
        m_lightFxname = lightFx;
        m_lineFx = lineFx;
        m_lineWidth = lineWidth;
        m_currentLevel = level;
        m_maxLevel = maxLevel;
        if (!InitGenGuSystem(BoneNameListStr)) JLog.LogWarning("InitGenGuSystem : The BoneNameList is empty, Init error");
    }

    bool InitGenGuSystem(string? list)
    {
        if (string.IsNullOrEmpty(list))
        {
            JLog.LogWarning("The BoneNameList string should not be null or empty");
            return false;
        }
        string[] names = list.Split('#');
        points = new GenguPoint?[names.Length];
        for (int i = 0; i < names.Length; i++)
        {
            if (BoneOf(names[i]) is null) continue;
            var point = points[i] = new GenguPoint(names[i]);
            ChangeFx(point, i < m_currentLevel ? GenguPointState.active : i == m_currentLevel
                ? GenguPointState.prepare : GenguPointState.unactive, i * Stagger);
            if (i == 0 || Attach(m_lineFx, point, AttachedFX.TAttachedFxType.StaticFx) is not { } line) continue;
            point.Line = new(line);
            point.AwaitsLine = true;
            line.mSuccCallBack = ready => InitLineFx(point, ready);
        }
        return Array.Exists(points, static point => point is not null);
    }

    void InitLineFx(GenguPoint point, AttachedFX ready)
    {
        if (ready.GetGameobject()?.Get<LineRenderer>() is not { } line)
        {
            JLog.LogWarning("InitLineFx ：Can't find LineRender");
            return;   // it stays awaited, so the chain shows no lines at all
        }
        line.InWorld = true;
        line.PointCount = 2;
        line.StartWidth = line.EndWidth = m_lineWidth;
        // Zero length, so that nothing shows until its bone is lit.
        line.SetPoint(0, Vector3.Zero);
        line.SetPoint(1, Vector3.Zero);
        point.LineRender = line;
        point.AwaitsLine = false;
    }

    public void LightenByLevel(int level)
    {
        if (level < m_currentLevel) JLog.LogWarning("[KeyPath] GenguLightFx the Lighten level can't less than current level");
        if (level <= m_currentLevel) return;
        for (int k = 0; k < Math.Min(level, points.Length); k++)
        {
            if (points[k] is not { State: not GenguPointState.active } point) continue;
            Attach(m_lightFxname, point, AttachedFX.TAttachedFxType.PlayOnceFx);
            ChangeFx(point, GenguPointState.active);
        }
        if (level < m_maxLevel && points.ElementAtOrDefault(level) is { } next) ChangeFx(next, GenguPointState.prepare);
        m_currentLevel = level;
    }

    void ChangeFx(GenguPoint point, GenguPointState state, float delay = 0)
    {
        modelData!.RemoveStaticFx(point.Fx.Fx);
        point.State = state;
        point.Fx = new(Attach(getFxNameByState(state), point, AttachedFX.TAttachedFxType.StaticFx, delay));
    }

    string getFxNameByState(GenguPointState state) => state switch
    {
        GenguPointState.unactive => m_unactiveFxName,
        GenguPointState.prepare => m_prepareFxname,
        _ => m_activeFxName,
    };

    AttachedFX? Attach(string effect, GenguPoint point, AttachedFX.TAttachedFxType type, float delay = 0)
    {
        var info = new AttachFxBuildInfo { PSName = effect, FxType = type, PlayDelay = delay, ForceCreate = true };
        info.StickMode.Set(FxStickMode.TStickMode.UserBone, point.BoneName, Vector3.Zero);
        return modelData!.AttachFx(info);
    }

    protected override void OnLateUpdate()
    {
        foreach (var point in points)
            if (point is { AwaitsLine: true }) return;
        for (int k = 1; k < points.Length && k <= m_currentLevel; k++)
        {
            if (points[k] is not { LineRender: { } line, Line.Fx: not null } point || points[k - 1] is not { } previous) continue;
            if (BoneOf(point.BoneName) is not { } bone || BoneOf(previous.BoneName) is not { } previousBone) continue;
            line.SetPoint(0, bone.SeenPosition);
            line.SetPoint(1, previousBone.SeenPosition);
        }
    }

    /// <summary>The model may get another skeleton at any time.</summary>
    Transform? BoneOf(string name) => modelData!.ModelInstance?.GetBoneByName(name);

    void RemoveChain()
    {
        foreach (var point in points.OfType<GenguPoint>())
        {
            modelData!.RemoveStaticFx(point.Fx.Fx);
            modelData.RemoveStaticFx(point.Line.Fx);
        }
        points = [];
    }

    protected override void OnDestroyed() => RemoveChain();

    /// <summary>Removes all of the model's attached effects, not only the chain's.</summary>
    public void Destroy()
    {
        modelData?.RemoveAllAttachedFX();
        modelData = null;
        points = [];
        m_currentLevel = m_maxLevel = 0;
    }
}
