using System.Text;
using Client.Core;

namespace Client.Actor;

/// <summary>
/// A script's description of one look: parts on a skeleton with an animation bundle, or one whole-object template. Players need at least
/// two parts, a skeleton and animations. It loads nothing. Descriptions with equal template keys share one template.
/// </summary>
public sealed class VisualPropertyInfo
{
    static readonly List<string> MustPreLoadAnims4AllAnim = ["stat"];
    static readonly Dictionary<string, string[]> MustPreLoadAnims4SpecificAnim = [];

    // Index i of each list describes part i.
    readonly List<string> mPartNameList = [], mMeshList = [], mMaterialList = [];
    bool mUseAbsolutePath, mRapidCreate;
    List<string>? mPreLoadAnims, mPreLoadAnimsResult;

    internal int partCount => mPartNameList.Count;
    internal IReadOnlyList<string> partName => mPartNameList;
    internal IReadOnlyList<string> meshName => mMeshList;
    internal IReadOnlyList<string> materialName => mMaterialList;
    internal string boneName { get; private set; } = "";
    internal string animName { get; private set; } = "";
    internal string prefabName { get; private set; } = "";

    /// <summary>
    /// In a part change an empty name keeps the part's asset, and two empty names take the part off. At least one part must have a name.
    /// </summary>
    /// <param name="partName">The game's own word for the place, such as "hat", by which a later change finds the part.</param>
    /// <param name="meshName">A mesh bundle in the folder of the entity type, such as "hero_body".</param>
    /// <param name="materialName">A material bundle there, such as "hero_cloth".</param>
    public void addPartElement(string partName, string? meshName, string? materialName)
    {
        mPartNameList.Add(partName.ToLowerInvariant());
        mMeshList.Add(meshName ?? "");
        mMaterialList.Add(materialName ?? "");
    }

    /// <summary>
    /// Another skeleton for a change of parts, which keeps the animations. At least one part must be named too. The model then leans by
    /// <see cref="ModelData.AdjustAngleFor2D"/>.
    /// </summary>
    public void setBoneName(string? boneName) => this.boneName = boneName ?? "";

    /// <param name="boneName">A skeleton bundle in the folder of the entity type, such as "hero_bone".</param>
    /// <param name="animName">An animation bundle there, such as "hero_anim". Without one, a single part does not move.</param>
    public void setBoneAndAnim(string? boneName, string? animName)
    {
        this.boneName = boneName ?? "";
        this.animName = animName ?? "";
    }

    /// <summary>
    /// Describes a whole object. Parts are then ignored. For a baked one, set <c>CommonConst.OpenAnimationInstance = true</c> before the
    /// first such model.
    /// </summary>
    /// <param name="prefabName">The path of its bundle, such as "model/npc/chick.ebon3d".</param>
    public void setPrefabName(string? prefabName) => this.prefabName = prefabName ?? "";

    /// <summary>Asset names are paths below the bundle folder, such as "model/npc/hat.ebon3d", not names in the folder of the entity type.</summary>
    public void setUseAbsolutePath(bool flag) => mUseAbsolutePath = flag;
    public bool getUseAbsolutePath() => mUseAbsolutePath;

    /// <summary>The model loads at a higher priority and is assembled in one frame.</summary>
    public void setRapidCreate(bool flag) => mRapidCreate = flag;
    public bool getRapidCreate() => mRapidCreate;

    /// <summary>
    /// Clips of split animations that must be loaded before the model is shown, besides "stat". The others load when they are first played.
    /// </summary>
    public void setPreLoadAnims(string[]? anims)
    {
        if (anims is not null) mPreLoadAnims = [.. anims];
    }

    /// <summary>
    /// The union of the description's own preloads, its animation bundle's and the global ones, such as "stat". The first call caches the
    /// result.
    /// </summary>
    public List<string> getPreloadAnims() => mPreLoadAnimsResult ??=
    [
        .. (mPreLoadAnims ?? []).Concat(MustPreLoadAnims4SpecificAnim.GetValueOrDefault(animName) ?? []).Concat(MustPreLoadAnims4AllAnim).Distinct(),
    ];

    public void PrintPartInfo()
    {
        for (int i = 0; i < partCount; i++) JLog.Log("partName: {0}, meshRes: {1}, materialRes: {2}", partName[i], meshName[i], materialName[i]);
        JLog.Log("BondRes: {0}, AnimName: {1}, prefabName : {2}", boneName, animName, prefabName);
        JLog.Log("rapidCreate: {0}, useAbsoultePath: {1}, preLoadAllAnim: {2}", mRapidCreate, mUseAbsolutePath, string.Join(",", mPreLoadAnims ?? []));
    }

    /// <summary>Gives <paramref name="newInfo"/> the skeleton and the parts of <paramref name="oldInfo"/> that it does not name itself.</summary>
    public static void MergeVisualInfo(VisualPropertyInfo? newInfo, VisualPropertyInfo? oldInfo)
    {
        if (newInfo is null || oldInfo is null) return;
        if (newInfo.boneName.Length == 0 && oldInfo.boneName.Length > 0) newInfo.setBoneAndAnim(oldInfo.boneName, oldInfo.animName);
        var named = newInfo.mPartNameList.ToHashSet();
        for (int i = 0; i < oldInfo.partCount; i++)
            if (!named.Contains(oldInfo.partName[i]) && oldInfo.IsLastOfItsName(i))
                newInfo.addPartElement(oldInfo.partName[i], oldInfo.meshName[i], oldInfo.materialName[i]);
    }

    /// <summary>As <see cref="setPreLoadAnims"/>, for every look from now on.</summary>
    public static void AddMustPreLoadAnims(string[]? anims)
    {
        foreach (string anim in anims ?? [])
            if (!MustPreLoadAnims4AllAnim.Contains(anim)) MustPreLoadAnims4AllAnim.Add(anim);
    }

    /// <summary>As <see cref="setPreLoadAnims"/>, for every look with this animation bundle. Only the first list given for it is kept.</summary>
    public static void AddMustPreLoadAnims4SpecificAnim(string animName, string[]? anims)
    {
        if (anims is not null) MustPreLoadAnims4SpecificAnim.TryAdd(animName, [.. anims]);
    }

    /// <summary>What the description says now, with the bundle path of each asset. The script's later changes do not reach it.</summary>
    internal VisualPropertyInfo CopyFor(EntityType type)
    {
        var copy = new VisualPropertyInfo
        {
            boneName = PathOf(boneName), animName = PathOf(animName), prefabName = prefabName,
            mUseAbsolutePath = mUseAbsolutePath, mRapidCreate = mRapidCreate, mPreLoadAnimsResult = [.. getPreloadAnims()],
        };
        for (int i = 0; i < partCount; i++)
            if (IsLastOfItsName(i)) copy.addPartElement(partName[i], PathOf(meshName[i]), PathOf(materialName[i]));
        return copy;

        string PathOf(string name) => name.Length == 0 ? "" : ObjectSpawn.PathOf(type, name, mUseAbsolutePath);
    }

    /// <summary>
    /// The look after a part change, which keeps each asset that it does not name and takes off a part without any. Both are copies for a
    /// type.
    /// </summary>
    internal VisualPropertyInfo ChangedBy(VisualPropertyInfo change)
    {
        bool newSkeleton = change.boneName.Length > 0;
        var changed = new VisualPropertyInfo
        {
            boneName = newSkeleton ? change.boneName : boneName,
            animName = newSkeleton && change.animName.Length > 0 ? change.animName : animName,
            mUseAbsolutePath = change.mUseAbsolutePath,
            mPreLoadAnimsResult = change.mPreLoadAnimsResult,
        };
        foreach (string part in mPartNameList.Union(change.mPartNameList))
        {
            string mesh = change.MeshOf(part), material = change.MaterialOf(part);
            bool isTakenOff = change.mPartNameList.Contains(part) && mesh.Length == 0 && material.Length == 0;
            if (isTakenOff) continue;
            changed.addPartElement(part, mesh.Length > 0 ? mesh : MeshOf(part), material.Length > 0 ? material : MaterialOf(part));
        }
        return changed;
    }

    /// <summary>What is left of a change when another one has come after it. Null when nothing is.</summary>
    internal VisualPropertyInfo? Without(VisualPropertyInfo later)
    {
        var left = new VisualPropertyInfo { mUseAbsolutePath = mUseAbsolutePath, mPreLoadAnimsResult = mPreLoadAnimsResult };
        if (later.boneName.Length == 0) left.setBoneAndAnim(boneName, animName);
        for (int i = 0; i < partCount; i++)
        {
            string part = partName[i];
            bool isNamed = later.mPartNameList.Contains(part), keepsMesh = later.MeshOf(part).Length == 0, keepsMaterial = later.MaterialOf(part).Length == 0;
            bool isExchangedOrTakenOff = isNamed && keepsMesh == keepsMaterial;
            if (isExchangedOrTakenOff) continue;
            string mesh = keepsMesh ? meshName[i] : "", material = keepsMaterial ? materialName[i] : "";
            bool isAnythingLeft = !isNamed || mesh.Length + material.Length > 0;
            if (isAnythingLeft) left.addPartElement(part, mesh, material);
        }
        return left.partCount > 0 || left.boneName.Length > 0 ? left : null;
    }

    /// <summary>Adds what is left of an earlier change.</summary>
    internal void Include(VisualPropertyInfo? earlier)
    {
        if (earlier is not null) CompleteParts(earlier);
        MergeVisualInfo(this, earlier);
    }

    /// <summary>A part of which this change names one asset gets the other one from an earlier change.</summary>
    /// <param name="worn">The parts of this look stay as they are.</param>
    internal void CompleteParts(VisualPropertyInfo earlier, VisualPropertyInfo? worn = null)
    {
        for (int i = 0; i < partCount; i++)
        {
            bool isTakenOff = meshName[i].Length + materialName[i].Length == 0;
            if (isTakenOff || worn?.mPartNameList.Contains(partName[i]) == true) continue;
            if (meshName[i].Length == 0) mMeshList[i] = earlier.MeshOf(partName[i]);
            if (materialName[i].Length == 0) mMaterialList[i] = earlier.MaterialOf(partName[i]);
        }
    }

    // Empty for a part that the description does not name. Only for copies, in which each name occurs once.
    string MeshOf(string part) => mPartNameList.IndexOf(part) is >= 0 and int i ? mMeshList[i] : "";
    string MaterialOf(string part) => mPartNameList.IndexOf(part) is >= 0 and int i ? mMaterialList[i] : "";

    /// <summary>Of two parts with one name the last one counts.</summary>
    bool IsLastOfItsName(int part) => mPartNameList.LastIndexOf(partName[part]) == part;

    // The template keys. Their digest covers the kind of build and the paths of all assets, so two looks never share a key.

    internal string GetSingleSkinTemplateKey() => KeyOf("single skin", $"{NameOf(meshName[0])}_{NameOf(materialName[0])}");
    internal string GetNoSkinTemplateKey() => KeyOf("no skin", $"{NameOf(meshName[0])}_{NameOf(materialName[0])}");
    internal string GetPrefabTemplateKey() => prefabName;
    internal string GetMultiSkinTemplateKey() => KeyOf("multi skin", NameOf(boneName));

    static string NameOf(string path) => Path.GetFileNameWithoutExtension(path);

    string KeyOf(string build, string name)
    {
        string look = string.Join('\n', [build, boneName, animName, .. mMeshList, .. mMaterialList]);
        return $"{name}_{Digests.MD5Buffer(Encoding.UTF8.GetBytes(look))}";
    }

    bool IsAnimated => boneName.Length > 0 && animName.Length > 0;

    internal bool CheckIsValidMultiSkin() => partCount >= 2 && IsAnimated;
    internal bool CheckIsValidSingleSkin() => partCount == 1 && IsAnimated;
    internal bool CheckIsValidNoSkin() => partCount == 1;
    internal bool CheckIsValidPrefab() => prefabName.Length > 0;
    internal bool CheckIsValidChangeElementVPI() => mMeshList.Concat(mMaterialList).Any(static name => name.Length > 0);

    /// <summary>Names the description in the log.</summary>
    internal string GetInfo() =>
        boneName.Length > 0 ? "BoneName = " + boneName
        : partCount > 0 ? "MeshName = " + meshName[0]
        : prefabName.Length > 0 ? "PrefabName = " + prefabName
        : "NullVisualInfo";
}
