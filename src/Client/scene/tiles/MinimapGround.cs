using Client.Core;
using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.World;

/// <summary>A quad with the whole map's image in low resolution, which stands in for tiles that are not there yet.</summary>
static class MinimapGround
{
    /// <param name="completeCallback">Called when the bundle has loaded, before its image shows; released uncalled if the bundle fails.</param>
    public static GameObject Create(float width, float height, string? assetsPath, string? mapName, LuaFunction? completeCallback)
    {
        var ground = new GameObject("minimapground") { KeptAcrossScenes = true };
        Request(completeCallback);
        return ground;

        void Request(LuaFunction? callback)
        {
            string? path = assetsPath is null ? null : Locations.WithoutSlash(assetsPath);
            SceneBundles.Request("MinimapGroundLoad", path, AssetPRI.DownloadPRI_Common, loader =>
            {
                using var complete = callback;
                if (loader is null)
                {
                    if (path is not null) SceneBundles.TryRequestLater(ground, path, () => Request(null));
                    return;
                }
                if (ground != null && !string.IsNullOrEmpty(mapName) && SceneImage.From(loader, mapName) is { } image)
                    Fill(ground, width, height, mapName, image);
                complete?.Call();
            });
        }
    }

    static void Fill(GameObject ground, float width, float height, string mapName, SceneImage image)
    {
        var mesh = Scene2DLoadManager.CreateMesh("minimap_mesh", width, height);
        var material = ground.Get<MeshRenderer>()?.SharedMaterial.OrNull()
            ?? new Material(ShaderManager.Instance.SceneSpriteAlphaShaderOrder6) { Name = mapName };
        var quad = MapQuad.AddTo(ground, mesh, material);
        quad.OwnMesh = mesh;
        quad.Ended = static ended => EngineObject.DestroyNow(ended.Image);
        image.Decode(mapName, mapName, material, image.HasAlpha, null);
    }
}
