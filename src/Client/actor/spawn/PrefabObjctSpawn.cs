using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>A model that is one ready-made object. The template's name is the path of its bundle.</summary>
sealed class PrefabObjctSpawn(int id, int sceneKey, EntityType eType, bool useDummyRes, bool rapidCreate)
    : ObjectSpawn(id, sceneKey, eType, useDummyRes, rapidCreate)
{
    protected override AssetPRI Priority => AssetPRI.DownloadPRI_Common;

    protected override bool LoadLook(VisualPropertyInfo vpi)
    {
        if (!vpi.CheckIsValidPrefab())
        {
            JLog.LogWarningOrError("Create prefab object Spawn failed:invalid VisualPropertyInfo");
            return false;
        }
        var batch = CreateBatch("ItemPrefabObjectSpawn", immediate: false);
        var loader = batch.Add(Locations.Bundle(vpi.prefabName));
        Load(batch, TakeTemplate(loader), sliced: false, AllAssetsLoadComplete);
        return true;
    }

    IEnumerable<Wait?> TakeTemplate(WWWLoader loader)
    {
        if (loader.Instantiate() is { } template) SetTemplateGameObject(template);
        yield break;
    }
}
