using Client.Core;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>A model that is one ready-made object. The template's name is the path of its bundle.</summary>
sealed class PrefabObjctSpawn(int id, int sceneKey, EntityType eType, bool rapidCreate) : ObjectSpawn(id, sceneKey, eType, rapidCreate)
{
    protected override AssetPRI Priority => AssetPRI.DownloadPRI_Common;

    protected override void LoadLook(VisualPropertyInfo vpi)
    {
        var batch = CreateBatch("ItemPrefabObjectSpawn", immediate: false);
        var loader = batch.Add(Locations.Bundle(vpi.prefabName));
        Load(batch, TakeTemplate(loader), sliced: false, Assets.SetFinishedLoadAsset);
    }

    IEnumerable<Wait?> TakeTemplate(WWWLoader loader)
    {
        if (loader.Instantiate() is { } template) SetTemplateGameObject(template);
        yield break;
    }
}
