using Client.Render;
using Client.Res;
using EbonEngine;

namespace Client.World;

/// <summary>The wet floor: while it rains, the materials of the visible map tiles get shaders with flowing water.</summary>
sealed class TileMapInfo
{
    /// <summary>Fractions of the full strength per frame: the floor is wet after 500 frames, and dry again after 5.</summary>
    const float WettingRate = 0.002f, DryingRate = 0.2f;

    readonly Dictionary<string, Material> matDic = [];
    /// <summary>Some material may still have its dry shader.</summary>
    bool mapChange;
    float curWaterStrength;
    Texture? normal;

    public bool open = true;
    public float maxWaterStrength = 0.15f, colorIntensity = 0.9f;

    /// <summary>A rain begins on a dry floor.</summary>
    public void Begin(Texture? waterNormal)
    {
        normal = waterNormal;
        curWaterStrength = 0;
    }

    public void End()
    {
        RecoverShader();
        normal = null;
    }

    /// <summary>Replaces the tile of that name that an earlier map has left, if the scene change did not clear the rain.</summary>
    public void Add(string texName, Material material)
    {
        if (ReferenceEquals(matDic.GetValueOrDefault(texName), material)) return;
        Remove(texName);
        matDic.Add(texName, material);
        mapChange = true;
    }

    public void Remove(string texName)
    {
        if (matDic.Remove(texName, out var material)) ShaderLayers.Remove(material, this);
    }

    public void Clear()
    {
        RecoverShader();
        matDic.Clear();
    }

    public void RecoverShader()
    {
        foreach (var material in matDic.Values) ShaderLayers.Remove(material, this);
        mapChange = true;
    }

    public void TryChangeTileMap()
    {
        if (!open) return;
        if (mapChange)
            foreach (var material in matDic.Values) MakeWet(material);
        mapChange = false;
        if (curWaterStrength < maxWaterStrength) SetStrength(curWaterStrength + WettingRate * maxWaterStrength);
    }

    public void Dry()
    {
        if (open) SetStrength(Math.Max(0, curWaterStrength - DryingRate * maxWaterStrength));
    }

    void MakeWet(Material material)
    {
        ShaderLayers.Add(material, this, WetVersionOf, belowOthers: true);
        if (WetVersionOf(ShaderLayers.OwnShaderOf(material)) is null) return;
        material.Set(ShaderManager.NormalMapId, normal);
        material.Set(ShaderManager.UVStrengthId, curWaterStrength);
        material.Set(ShaderManager.ColorIntensityId, colorIntensity);
    }

    /// <summary>Null for other shaders, and in a game without the wet ones: the floor then stays dry.</summary>
    static Shader? WetVersionOf(Shader dry) => dry.Name switch
    {
        "J/Scene/SpriteOrder2" => ShaderManager.Instance.FindShader("J/Scene/ScenefloorWaterFlow"),
        "J/Scene/SpriteAlphaOrder5" => ShaderManager.Instance.FindShader("J/Scene/ScenefloorWaterFlowAlpha"),
        _ => null,
    };

    void SetStrength(float strength)
    {
        curWaterStrength = strength;
        foreach (var material in matDic.Values) material.Set(ShaderManager.UVStrengthId, strength);
    }
}
