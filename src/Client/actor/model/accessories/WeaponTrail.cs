using System.Numerics;
using Client.Instances;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// The fading ribbon behind a swung blade. The blade's two ends are sampled once per frame and joined by splines, so a swing of a few
/// frames is still an arc. The texture's u runs from the blade back in time, its v from hilt to tip.
/// </summary>
sealed partial class WeaponTrail : ScriptBehaviour
{
    /// <summary>Seconds until a sample has faded.</summary>
    const float Duration = 0.25f;
    const int MaxSamples = 32, QuadsPerSample = 4;

    readonly record struct Sample(Vector3 Start, Vector3 End, float Time);

    /// <summary>The newest first.</summary>
    readonly List<Sample> samples = new(MaxSamples);

    Transform? start, end;
    Mesh? mesh;
    /// <summary>At the world's origin, outside the model's hierarchy.</summary>
    MeshRenderer? band;

    /// <summary>The two points and the material belong to the trail from now on.</summary>
    public void Init(Transform startPoint, Transform endPoint, Material material)
    {
        start = startPoint;
        end = endPoint;
        mesh = new Mesh { Name = "WeaponTrail" };
        var go = new GameObject("WeaponTrail");
        ModelHierarchyManager.Instance.AddtoTempGameObjectRoot(go);
        go.Add<MeshFilter>().Mesh = mesh;
        band = go.Add<MeshRenderer>();
        band.SharedMaterial = material;
        band.Enabled = false;
    }

    /// <summary>False when the model has got a skeleton without a hand for the weapon.</summary>
    public bool HasBlade => start != null && end != null;

    public void Activate() => Enabled = true;
    public void Deactivate() => Enabled = false;

    protected override void OnLateUpdate()
    {
        if (band == null) return;
        if (!HasBlade)
        {
            band.Enabled = false;
            return;
        }
        float now = Time.Now;
        if (samples is [var newest, ..] && newest.Time == now) samples.RemoveAt(0);   // the game's time stands still
        // The newest of the faded samples stays: the ribbon fades out on the way to it.
        while (samples.Count == MaxSamples || samples is [.., var lastButOne, _] && now - lastButOne.Time >= Duration) samples.RemoveAt(samples.Count - 1);
        samples.Insert(0, new(start!.SeenPosition, end!.SeenPosition, now));

        band.GameObject.Layer = Transform.Parent!.GameObject.Layer;   // the parent is the model's object
        band.Enabled = samples.Count > 1;
        if (band.Enabled) Build(mesh!, now);
    }

    void Build(Mesh target, float now)
    {
        int quads = (samples.Count - 1) * QuadsPerSample;
        var positions = target.FillStream<Vector3>(VertexStream.Position, quads * 4);
        var uvs = target.FillStream<Vector2>(VertexStream.Uv0, quads * 4);
        var colors = target.FillStream<Color32>(VertexStream.Color, quads * 4);
        float span = Math.Min(now - samples[^1].Time, Duration);
        for (int vertex = 0; vertex < quads * 4; vertex++)
        {
            // A quad's corners: hilt and tip of its newer edge, then tip and hilt of its older one.
            int corner = vertex % 4;
            bool atTip = corner is 1 or 2;
            var sample = SampleAt((vertex / 4 + corner / 2) / (float)QuadsPerSample);
            float age = Math.Clamp((now - sample.Time) / span, 0, 1);
            positions[vertex] = atTip ? sample.End : sample.Start;
            uvs[vertex] = new(age, atTip ? 1 : 0);
            colors[vertex] = Color.White with { A = 1 - age };
        }
        target.SetQuads(quads);
        target.RecalculateBounds();
    }

    /// <summary>Interpolates between the samples at a fractional index.</summary>
    Sample SampleAt(float index)
    {
        int last = samples.Count - 1;
        int at = Math.Min((int)index, last - 1);
        float t = index - at;
        Sample before = samples[Math.Max(at - 1, 0)], from = samples[at], to = samples[at + 1], after = samples[Math.Min(at + 2, last)];
        return new(CatmullRom(before.Start, from.Start, to.Start, after.Start, t),
            CatmullRom(before.End, from.End, to.End, after.End, t), float.Lerp(from.Time, to.Time, t));
    }

    static Vector3 CatmullRom(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));

    protected override void OnDisabled()
    {
        samples.Clear();
        band.OrNull()?.Enabled = false;
    }

    protected override void OnDestroyed()
    {
        DestroyNow(start?.GameObject);
        DestroyNow(end?.GameObject);
        DestroyNow(band?.SharedMaterial);
        DestroyNow(band?.GameObject);
        DestroyNow(mesh);
    }
}
