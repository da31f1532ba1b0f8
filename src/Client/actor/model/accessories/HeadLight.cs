/*
 * Gives a model one light object with a material of its own, built at the first opening and kept
 * when closed, so that opening again only updates it. Open chooses glow or projector by
 * CommonConst.Use2DHeadLight, then applies settings, visibility and position. As the light does
 * not hang on the model, it moves only when Follow is given a new position, and Hide has to be
 * told when the model's visibility changes. After Destroy, the next Open builds both anew.
 */
using System.Numerics;
using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <param name="Size">This, the layers and the glow's aspect are fixed when the light is created. Opening it again does not change them.</param>
/// <param name="FarClip">This, the layers and the offset apply to the projected light only.</param>
readonly record struct HeadLightSettings(float Size, float Intensity, float FarClip, int IgnoreLayers, Color Color, float Aspect, Vector3 Offset);

/// <summary>The light that a model carries: a glow on the ground in the 2D view, a projector above it in 3D. It is no child of the model.</summary>
sealed class HeadLight
{
    const string GlowTexture = "model/auxTexture/commonTexture/Light_png.ebon3d";
    const string FalloffTexture = "model/auxTexture/commonTexture/CharacterShadowFadeout_png.ebon3d";

    GameObject? light;
    Material? material;
    Vector3 offset;
    bool isFlat;

    public bool IsOpen { get; private set; }

    public void Open(in HeadLightSettings settings, Vector3 position, bool isHidden)
    {
        // A switch of the 2D setting takes effect only here, at the next opening. Until then
        // isFlat, not the setting, decides how the light is placed.
        if (light == null || isFlat != CommonConst.Use2DHeadLight)
        {
            Destroy();
            isFlat = CommonConst.Use2DHeadLight;
            light = isFlat ? CreateGlow(settings) : CreateProjector(settings);
        }
        // Comes before Hide, which shows the light only while IsOpen is true.
        IsOpen = true;
        Hide(isHidden);
        material!.Set(ShaderManager.IntensityId, settings.Intensity);
        material.Color = settings.Color;
        if (light.Get<Projector>() is { } projector)
        {
            projector.Far = settings.FarClip;
            projector.Aspect = settings.Aspect;
            offset = settings.Offset;
        }
        Follow(position);
    }

    public void Close()
    {
        IsOpen = false;
        Hide(true);
    }

    public void Hide(bool hide) => light.OrNull()?.Active = IsOpen && !hide;

    public void Follow(Vector3 position)
    {
        if (light == null) return;
        // The glow ignores the model's height and the offset: at (3, 7, 5) it keeps 3 and 5, but
        // lies half of deltaHeight above the water.
        light.Transform.Position = isFlat ? position with { Y = CommonConst.WaterHeight + CommonConst.deltaHeight / 2 } : position + offset;
    }

    public void Destroy()
    {
        EngineObject.Destroy(light);
        // Destroying an object does not destroy a material created in code, so it goes separately.
        EngineObject.Destroy(material);
        light = null;
        material = null;
    }

    GameObject CreateGlow(in HeadLightSettings settings)
    {
        var shader = ShaderManager.Instance.FindShader("J/Scene/SpriteAdditiveOrder5");
        material = new Material(shader) { MainTexture = SyncResLoader.LoadTextureFromBundle(GlowTexture) };
        var glow = new GameObject("HeadLight2D");
        // Size 8 with aspect 2 gives the scale (2, 2, 1): a larger aspect shortens the glow along
        // Z.
        float scale = settings.Size / 4;
        glow.Transform.LocalScale = new(scale, scale, scale / settings.Aspect);
        glow.Add<MeshFilter>().Mesh = FlatQuad.HeadLight;
        glow.Add<MeshRenderer>().SharedMaterial = material;
        return glow;
    }

    GameObject CreateProjector(in HeadLightSettings settings)
    {
        material = new Material(ShaderManager.Instance.FindShader("J/ModelEffect/ProjectorLight"));
        material.Set("_FalloffTex", LoadClamped(FalloffTexture));
        material.Set("_ShadowTex", LoadClamped(GlowTexture));
        var lamp = new GameObject("HeadLight3D");
        lamp.Transform.EulerAngles = new(90, 0, 0);
        // Far and Aspect are left to Open, which sets them at each opening.
        var projector = lamp.Add<Projector>();
        projector.Orthographic = true;
        projector.Near = 0.1f;
        projector.OrthographicSize = settings.Size;
        projector.Material = material;
        projector.IgnoredLayers = settings.IgnoreLayers;
        return lamp;
    }

    static Texture? LoadClamped(string path)
    {
        var texture = SyncResLoader.LoadTextureFromBundle(path);
        // Without clamping, the projected picture would repeat beyond its edges.
        texture?.Wrap = WrapMode.Clamp;
        return texture;
    }
}
