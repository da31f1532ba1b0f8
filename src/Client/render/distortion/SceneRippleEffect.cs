using System.Numerics;
using Client.Res;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// A ring that spreads over the texture of a scene object. While it runs, the object's shared material draws with the
/// ripple shader. Positions and distances are in texture coordinates, speeds are per frame.
/// </summary>
public sealed partial class SceneRippleEffect : ScriptBehaviour
{
    static readonly PropertyId _WaveIntensityId = "_WaveIntensity", _RingWidthId = "_RingWidth", _RadiusId = "_Radius";
    static readonly PropertyId _CenterId = "_Center", _PastDistanceId = "_PastDistance";

    [Stored] public float maxWaveSpeed, minWaveSpeed = 0.01f, dampSpeed = 0.0015f, waveIntensity, ringWidth, radius;
    /// <summary>Repeats the ripple for ever and applies the fields again in every frame.</summary>
    [Stored] public bool testMode;

    float curWaveSpeed, pastDistance, endDistance;
    Material? material;

    public void Init(float centerX, float centerY, float waveIntensity, float ringWidth, float radius, float maxWaveSpeed, float minWaveSpeed, float dampSpeed)
    {
        this.waveIntensity = waveIntensity;
        this.ringWidth = ringWidth;
        this.radius = radius;
        this.maxWaveSpeed = maxWaveSpeed;
        this.minWaveSpeed = minWaveSpeed;
        this.dampSpeed = dampSpeed;
        endDistance = radius + ringWidth;
        Rewind();

        EndRipple();
        material = Get<MeshRenderer>()?.SharedMaterial.OrNull();
        var ripple = material is null ? null : ShaderManager.Instance.FindShader("J/Scene/RippleEffect");
        if (material is null || !ripple.IsUsable())
        {
            Enabled = false;
            return;
        }
        ShaderLayers.Add(material, this, _ => ripple);
        WriteShape(material);
        material.Set(_CenterId, new Vector4(centerX, centerY, 0, 0));
        material.Set(_PastDistanceId, 0);
        Enabled = true;
    }

    protected override void OnUpdate()
    {
        if (material == null)
        {
            Enabled = false;
            return;
        }
        curWaveSpeed = Math.Max(curWaveSpeed - dampSpeed, minWaveSpeed);
        pastDistance += curWaveSpeed;
        if (pastDistance <= endDistance)
        {
            material.Set(_PastDistanceId, pastDistance);
            if (testMode) WriteShape(material);
        }
        else if (testMode) Rewind();
        else
        {
            Enabled = false;
            EndRipple();
        }
    }

    /// <summary>The material is shared and may outlive this object.</summary>
    protected override void OnDestroyed() => EndRipple();

    void Rewind()
    {
        curWaveSpeed = maxWaveSpeed;
        pastDistance = 0;
    }

    void WriteShape(Material target)
    {
        target.Set(_WaveIntensityId, waveIntensity);
        target.Set(_RingWidthId, ringWidth);
        target.Set(_RadiusId, radius);
    }

    void EndRipple()
    {
        if (material is not null) ShaderLayers.Remove(material, this);
    }
}
