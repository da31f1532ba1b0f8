using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Fog from the depth that a <see cref="DepthHelper"/> publishes: add that to the camera's object first, and then this one. Changed fields show
/// after <see cref="OnValidate"/>.
/// </summary>
public sealed partial class DepthFog : ScriptBehaviour
{
    static readonly PropertyId FogColorId = "_FogColor", StrengthId = "_Strength", FogStartId = "_FogStart", FogEndId = "_FogEnd";
    static readonly PropertyId DepthRangeId = "_DepthRange";

    [Stored] public Color color;
    /// <summary>How opaque the fog is at its end, from 0 to 1.</summary>
    [Stored] public float strength = 1;
    /// <summary>Distances from the camera as fractions of its far plane.</summary>
    [Stored] public float fogStart, fogEnd = 1;
    Material? _mat;
    bool searchedShader;

    /// <summary>Null when the shader is missing or unsupported. It is searched once, since the registry logs every miss.</summary>
    Material? material
    {
        get
        {
            // "Hiden" is the shader's name.
            if (!searchedShader) _mat = EffectShaders.NewMaterial(ResCommon.FindShader("Hiden/J/Scene/DepthFog"));
            searchedShader = true;
            return _mat;
        }
    }

    /// <summary>Called when the component is enabled. Disables the fog unless a <see cref="DepthHelper"/> has found the device capable.</summary>
    public void OnEnable()
    {
        if (DepthHelper.support) OnValidate();
        else Enabled = false;
    }

    /// <summary>Applies the fields.</summary>
    public void OnValidate()
    {
        if (material is not { } fog)
        {
            Enabled = false;
            return;
        }
        fog.Set(FogColorId, color);
        fog.Set(StrengthId, strength);
        fog.Set(FogStartId, fogStart);
        fog.Set(FogEndId, fogEnd);
    }

    protected override void OnEnabled() => OnEnable();
    protected override void OnDestroyed() => DestroyNow(_mat);

    protected override void OnImageEffect(RenderTexture source, RenderTexture? destination)
    {
        var camera = Camera.Current!;
        _mat!.Set(DepthRangeId, new Vector4(camera.Near, camera.Far, camera.Orthographic ? 1 : 0, 0));
        Drawing.Copy(source, destination, _mat);
    }
}
