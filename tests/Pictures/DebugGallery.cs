using Client.Core;
using Client.Diag;
using Client.Maps;
using Client.PathFinding;
using Client.World;
using EbonEngine;
using static Pictures.Props;

namespace Pictures;

/// <summary>One scene for each debug view.</summary>
public static class DebugGallery
{
    /// <summary>The button in the corner toggles colouring the avenue by mipmap level.</summary>
    public static void Mipmaps() => Avenue().Add<MipmapVisualization>();

    public static void Overdraw() => Avenue().Add<OverDraw>().SetEnableOverDraw(true);

    /// <summary>A road with a stripe of each zone; one cell of the road is blocked at run time.</summary>
    public static void Zones()
    {
        const int Width = 13, Height = 7;
        byte[] stripes = [SceneConfig.ZONE_TYPE_BLOCK, SceneConfig.ZONE_TYPE_SHADOW,
            SceneConfig.ZONE_TYPE_SWIM, SceneConfig.ZONE_TYPE_FLY, SceneConfig.ZONE_TYPE_SAFE];
        Prepare();
        var terrain = TerrainHelper.Instance.GetTerrainLoader();
        terrain.mask_width = Width;
        terrain.mask_height = Height;
        terrain.m_v = [.. Enumerable.Range(0, Width).Select(i =>
            Enumerable.Repeat(i is > 0 and < 12 && i % 2 == 0 ? stripes[i / 2 - 1] : default, Height).ToArray())];
        MapInstance.Instance.CreateZoneInfo(terrain.m_v, Width, Height);
        MapInstance.Instance.SetBlock(new(1, 3), true);

        var camera = AddCamera(new(6.5f, CommonConst.TerrainHeight + 50, -3.5f), new(90, 0, 0), Color.Black);
        camera.Orthographic = true;
        camera.OrthographicSize = 5;
        ShowMapInfoHelper.ShowInfo();
    }

    static GameObject Avenue()
    {
        Prepare();
        EffectGallery.AddAvenue();
        return EffectGallery.AddAvenueCamera().GameObject;
    }

    static void Prepare()
    {
        EffectGallery.Prepare();
        UseClientShaders(static name => name.StartsWith("J/Util/") || name.StartsWith("J/Character/Unlit/"));
    }
}
