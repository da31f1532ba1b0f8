using System.Numerics;
using Client.Core;
using Client.Render;
using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>
/// Changes the look of the current 2D map for scripts. The battle tile is the single image of a map that is not cut into tiles;
/// without one the battle calls do nothing, and their callbacks are not called.
/// </summary>
public sealed class Scene2DEffectManager : Singleton<Scene2DEffectManager>
{
    const string WaterNormalBundle = "model/auxTexture/commonTexture/commonWater_normal_png.ebon3d";

    /// <summary>Null until a change has needed it.</summary>
    public static Shader? battleShader;

    static MapRoot? Map => Scene2DLoadManager.Instance.Map;

    public static Shader? GetbattleShader() =>
        battleShader.OrNull() ?? (battleShader = ShaderManager.Instance.FindShader("J/Scene/SceneSpriteOrder5ForBattle"));

    public GameObject? GetBattleSceneTileObject() => FirstChildOf(Map?.Tiles);
    public Material? GetBattleSceneTileObjectMaterial() => MaterialOf(GetBattleSceneTileObject());
    public GameObject? GetSceneComponentGameObject() => Map?.Components?.GameObject;
    public Material? GetSceneComponentMaterial() => MaterialOf(FirstChildOf(Map?.Components));

    public void OpenScene2DRippleEffect(float centerX, float centerY, float waveIntensity, float ringWidth, float radius,
        float maxWaveSpeed, float minWaveSpeed, float dampSpeed) =>
        GetBattleSceneTileObject()?.GetOrAdd<SceneRippleEffect>().Init(centerX, centerY, waveIntensity, ringWidth, radius,
            maxWaveSpeed, minWaveSpeed, dampSpeed);

    public void BeginScene2DChangeAlpha(float dstAlpha, float duration, LuaFunction? callBack) =>
        ChangeOf<SceneChangeAlpha>(callBack)?.Init(dstAlpha, duration, callBack);

    public void BeginScene2DChangeIntensity(float dstIntensity, float duration, LuaFunction? callBack) =>
        ChangeOf<SceneChangeIntensity>(callBack)?.Init(dstIntensity, duration, callBack);

    public void BeginScene2DChangeColor(float dstColor_r, float dstColor_g, float dstColor_b, float dstColor_a, float duration, LuaFunction? callBack) =>
        ChangeOf<SceneChangeColor>(callBack)?.Init(dstColor_r, dstColor_g, dstColor_b, dstColor_a, duration, callBack);

    /// <summary>Turns a background into flowing water.</summary>
    /// <param name="a">How far the water displaces the image.</param>
    /// <param name="b">The brightness.</param>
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

    public void ResetSceneBackGroundNormalEffect(string? name)
    {
        if (Scene2DLoadManager.Instance.Backgrounds.GetBackgroundMaterialByName(name) is { } material)
            material.Shader = ShaderManager.Instance.FindShader(MapBackgrounds.StillShader)!;
    }

    public void SetBattleSceneScale(float x, float y, float z) => GetBattleSceneTileObject()?.Transform.LocalScale = new(x, y, z);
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
