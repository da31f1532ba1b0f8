/*
 * Selects how a look is built from its description and bundles what that way needs. For picks one
 * of four shared static strategies, whose delegates then check the description, give its template
 * key and create a new spawn on each call. For does not run Accepts, so the strategy it returns
 * may still refuse the description.
 */
namespace Client.Actor;

/// <summary>One of the four ways to build a look: the descriptions it accepts, the key of their template, and its spawn.</summary>
/// <param name="ObjectName">What log lines call its objects.</param>
sealed record BuildStrategy(string ObjectName, Func<VisualPropertyInfo, bool> Accepts, Func<VisualPropertyInfo, string> TemplateKey,
    BuildStrategy.SpawnMaker CreateSpawn)
{
    public delegate ObjectSpawn SpawnMaker(int id, int sceneKey, EntityType type, bool rapidCreate);

    static readonly BuildStrategy WholeObject = new("prefabObject", vpi => vpi.CheckIsValidPrefab(), vpi => vpi.GetPrefabTemplateKey(),
        (id, sceneKey, type, rapid) => new PrefabObjctSpawn(id, sceneKey, type, rapid));

    static readonly BuildStrategy MultiSkin = new("MultiSkinObject", vpi => vpi.CheckIsValidMultiSkin(), vpi => vpi.GetMultiSkinTemplateKey(),
        (id, sceneKey, type, rapid) => new MultiSkinObjectSpawn(id, sceneKey, type, rapid));

    static readonly BuildStrategy NoSkin = new("NoSkinObject", vpi => vpi.CheckIsValidNoSkin(), vpi => vpi.GetNoSkinTemplateKey(),
        (id, sceneKey, type, rapid) => new NoSkinObjectSpawn(id, sceneKey, type, rapid));

    static readonly BuildStrategy SingleSkin = new("SingleSkinObject", vpi => vpi.CheckIsValidSingleSkin(), vpi => vpi.GetSingleSkinTemplateKey(),
        (id, sceneKey, type, rapid) => new SingleSkinObjectSpawn(id, sceneKey, type, rapid));

    public static BuildStrategy For(VisualPropertyInfo vpi, bool isPlayer)
    {
        // Tested first, so a prefab name wins even for a player or a look of several parts.
        if (!string.IsNullOrEmpty(vpi.prefabName)) return WholeObject;
        if (vpi.partCount > 1 || isPlayer) return MultiSkin;
        // Reached only by non-players with at most one part: without an animation name they get
        // NoSkin, with one SingleSkin. A player with one part has already left as MultiSkin.
        return string.IsNullOrEmpty(vpi.animName) ? NoSkin : SingleSkin;
    }
}
