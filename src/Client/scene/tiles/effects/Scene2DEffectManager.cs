using System.Numerics;
using Client.Core;
using Client.Render;
using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>
/// Changes the look of the current 2D map for scripts. Most calls are for a battle map, which is one image: its source says "battle", and
/// <see cref="TerrainHelper.SetISplitImage"/> with false comes before its tile 0, 0. Without a tile they do nothing, and their callbacks are
/// not called.
/// </summary>
public sealed class Scene2DEffectManager : Singleton<Scene2DEffectManager>
{
    const string WaterNormalBundle = "model/auxTexture/commonTexture/commonWater_normal_png.ebon3d";

    /// <summary>Null until a change or <see cref="GetbattleShader"/> has needed it.</summary>
    public static Shader? battleShader;

    static MapRoot? Map => Scene2DLoadManager.Instance.Map;

    /// <summary>The shader for changes of a battle map. The first call finds it.</summary>
    public static Shader? GetbattleShader() =>
        battleShader.OrNull() ?? (battleShader = ShaderManager.Instance.FindShader("J/Scene/SceneSpriteOrder5ForBattle"));

    /// <summary>The object with the image of a battle map.</summary>
    public GameObject? GetBattleSceneTileObject() => FirstChildOf(Map?.Tiles);
    public Material? GetBattleSceneTileObjectMaterial() => MaterialOf(GetBattleSceneTileObject());
    /// <summary>The parent of the map's live objects.</summary>
    public GameObject? GetSceneComponentGameObject() => Map?.Components?.GameObject;
    /// <summary>That of the first of the map's live objects.</summary>
    public Material? GetSceneComponentMaterial() => MaterialOf(FirstChildOf(Map?.Components));

    /// <summary>A ring that runs once over the image of a battle map. Its lengths are in image widths.</summary>
    /// <param name="centerX">From 0 at the left of the image to 1.</param>
    /// <param name="centerY">From 0 at its bottom to 1.</param>
    /// <param name="waveIntensity">By how much it shifts the image, such as 0.02.</param>
    /// <param name="ringWidth">Such as 0.2.</param>
    /// <param name="radius">Where it ends, such as 0.6.</param>
    /// <param name="maxWaveSpeed">How far it runs in the first frame, such as 0.03.</param>
    /// <param name="minWaveSpeed">Such as 0.01.</param>
    /// <param name="dampSpeed">How much slower it becomes in each frame, such as 0.0015.</param>
    public void OpenScene2DRippleEffect(float centerX, float centerY, float waveIntensity, float ringWidth, float radius,
        float maxWaveSpeed, float minWaveSpeed, float dampSpeed) =>
        GetBattleSceneTileObject()?.GetOrAdd<SceneRippleEffect>().Init(centerX, centerY, waveIntensity, ringWidth, radius,
            maxWaveSpeed, minWaveSpeed, dampSpeed);

    /// <summary>Fades the image of a battle map, and its water if that is the first of the map's live objects.</summary>
    /// <param name="dstAlpha">From 0, which is invisible, to 1.</param>
    /// <param name="duration">Seconds.</param>
    /// <param name="callBack">Called when it is over, and not if another change of the same kind begins before.</param>
    public void BeginScene2DChangeAlpha(float dstAlpha, float duration, LuaFunction? callBack) =>
        ChangeOf<SceneChangeAlpha>(callBack)?.Init(dstAlpha, duration, callBack);

    /// <summary>Brightens or darkens the image of a battle map.</summary>
    /// <param name="dstIntensity">1 is normal.</param>
    /// <param name="duration">Seconds.</param>
    /// <param name="callBack">Called when it is over, and not if another change of the same kind begins before.</param>
    public void BeginScene2DChangeIntensity(float dstIntensity, float duration, LuaFunction? callBack) =>
        ChangeOf<SceneChangeIntensity>(callBack)?.Init(dstIntensity, duration, callBack);

    /// <summary>
    /// Tints the image of a battle map. 1, 1, 1, 1 is normal. While it runs together with <see cref="BeginScene2DChangeAlpha"/>, each undoes
    /// what the other does: wait for the end of the first.
    /// </summary>
    /// <param name="duration">Seconds.</param>
    /// <param name="callBack">Called when it is over, and not if another change of the same kind begins before.</param>
    public void BeginScene2DChangeColor(float dstColor_r, float dstColor_g, float dstColor_b, float dstColor_a, float duration, LuaFunction? callBack) =>
        ChangeOf<SceneChangeColor>(callBack)?.Init(dstColor_r, dstColor_g, dstColor_b, dstColor_a, duration, callBack);

    /// <summary>
    /// Turns a background into flowing water, with the texture in "bundles/model/auxTexture/commonTexture/commonWater_normal_png.bundle".
    /// </summary>
    /// <param name="name">From <see cref="TerrainHelper.CreateBackgroundObj"/>.</param>
    /// <param name="tilingX">How often the waves repeat across the image, such as 2.</param>
    /// <param name="a">How far the water displaces the image, such as 0.1.</param>
    /// <param name="b">The brightness; 1 is normal.</param>
    public void OpenScene2DWaveEffect(string? name, float tilingX, float tilingY, float a, float b)
    {
        if (Scene2DLoadManager.Instance.Backgrounds.GetBackgroundMaterialByName(name) is not { } material)
        {
            JLog.LogWarningOrError("OpenScene2DWaveEffect failed, not found background image by name, name = {0}", name);
            return;
        }
        material.Shader = ShaderManager.Instance.FindShader("J/Scene/ScenefloorWaterFlow")!;
        material.Set(ShaderManager.NormalMapId, SyncResLoader.LoadTextureFromBundle(WaterNormalBundle));
        material.Set(ShaderManager.TexAtlasTilingId, new Vector4(tilingX, tilingY, 1, 1));
        material.Set(ShaderManager.UVStrengthId, a);
        material.Set(ShaderManager.ColorIntensityId, b);
    }

    /// <summary>Undoes <see cref="OpenScene2DWaveEffect"/>. A background that scrolled before now stands still.</summary>
    public void ResetSceneBackGroundNormalEffect(string? name)
    {
        if (Scene2DLoadManager.Instance.Backgrounds.GetBackgroundMaterialByName(name) is { } material)
            material.Shader = ShaderManager.Instance.FindShader(MapBackgrounds.StillShader)!;
    }

    public void SetBattleSceneScale(float x, float y, float z) => GetBattleSceneTileObject()?.Transform.LocalScale = new(x, y, z);
    /// <summary>Undoes the changes of alpha, intensity and colour that have ended. One that is running goes on.</summary>
    public void ResetBattleSceneNormalEffect() => ResetBattleSceneTileMaterial(GetBattleSceneTileObjectMaterial());
    public void SetSceneComponentVisible(bool flag) => GetSceneComponentGameObject()?.Active = flag;

    internal void ResetBattleSceneTileMaterial(Material? mat)
    {
        if (mat == null || battleShader == null || ShaderLayers.OwnShaderOf(mat) != battleShader) return;
        mat.Color = Color.White;
        mat.Set(ShaderManager.IntensityId, 1f);
    }

    /// <summary>Null without a battle tile; the callback is then released.</summary>
    T? ChangeOf<T>(LuaFunction? callBack) where T : SceneMaterialChange, new()
    {
        if (GetBattleSceneTileObject() is { } tile) return tile.GetOrAdd<T>();
        callBack?.Dispose();
        return null;
    }

    static GameObject? FirstChildOf(Transform? parent) => parent?.Children.Count > 0 ? parent.Children[0].GameObject : null;
    static Material? MaterialOf(GameObject? target) => target?.Get<Renderer>()?.SharedMaterial.OrNull();
}
