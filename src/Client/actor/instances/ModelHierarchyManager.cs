/*
 * Creates five scene roots when the manager is constructed and sorts model objects beneath them by
 * use. Moving an object to the live or temporary root changes only its parent, while the pool and
 * template roots take objects through Park, which also deactivates and moves them. Two dump
 * methods read the direct children of a root and log one row for each.
 */
using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Instances;

/// <summary>The five scene roots under which live, pooled and template objects of models stand. They survive scene loads.</summary>
public sealed class ModelHierarchyManager : Singleton<ModelHierarchyManager>
{
    const string Rule = "------------------------------------------------------";

    /// <summary>Where inactive objects wait, out of every camera's view.</summary>
    public static readonly Vector3 ParkingPlace = new(-10000);

    readonly Transform mInstanceRootTransform = CreateRoot("ModelInstanceRoot");
    readonly Transform mInstancePoolTransform = CreateRoot("ModelInstancePool");
    readonly Transform mBoneTemplatePoolTransform = CreateRoot("BoneTemplatePool");
    readonly Transform mObjectTemplatePoolTransform = CreateRoot("ModelTemplatePool");
    readonly Transform mTempGameObjectRootTransform = CreateRoot("TempGameObjectRoot");

    public Transform GetModelInstanceRoot() => mInstanceRootTransform;

    /// <summary>
    /// True only for the instance pool: templates are parked the same way but stand under other
    /// roots, so they give false.
    /// </summary>
    public bool IsPooled(Transform transform) => transform.IsChildOf(mInstancePoolTransform);

    /// <summary>
    /// Neither activates nor repositions the object, so one that was parked stays inactive and far
    /// away until the caller changes that. Null or destroyed objects are skipped.
    /// </summary>
    public void AddToInstanceRoot(GameObject? go) => go.OrNull()?.Transform.SetParent(mInstanceRootTransform);
    public void AddtoTempGameObjectRoot(GameObject? go) => go.OrNull()?.Transform.SetParent(mTempGameObjectRootTransform);

    public void AddToInstancePoolRoot(GameObject? go) => Park(go, mInstancePoolTransform);
    public void AddToObjectTemplateRoot(GameObject? go) => Park(go, mObjectTemplatePoolTransform);
    public void AddToBoneTemplateRoot(GameObject? go) => Park(go, mBoneTemplatePoolTransform);

    /// <summary>Logs a table of the live model objects.</summary>
    public void GetModelRootNodeAllInfo() => Dump(mInstanceRootTransform, "---------------ModelRootNode All Info ----------------");

    /// <summary>Logs a table of the model templates.</summary>
    public void GetModelTemplatePoolNodeAllInfo() => Dump(mObjectTemplatePoolTransform, "-----------ModelTemplatePoolNode All Info ------------");

    /// <summary>
    /// The root fields are filled once and readonly, so a root that went with its scene could not
    /// be replaced.
    /// </summary>
    static Transform CreateRoot(string name) => new GameObject(name) { KeptAcrossScenes = true }.Transform;

    static void Park(GameObject? go, Transform root)
    {
        if (go == null) return;
        go.Active = false;
        go.Transform.SetParent(root);
        // Set after SetParent because it is relative to the new root; reparenting keeps the world
        // place and would recompute an earlier local position.
        go.Transform.LocalPosition = ParkingPlace;
    }

    static void Dump(Transform root, string title)
    {
        Write(Rule);
        Write(title);
        Write(Rule);
        Write("modelName    meshRenderExist    skinnedMeshRenderExist    matExist    animationExits");
        foreach (var child in root.Children)
        {
            // Get looks at the child itself, so a model whose renderer sits on a descendant shows
            // False here.
            var plain = child.Get<MeshRenderer>();
            var skinned = child.Get<SkinnedMeshRenderer>();
            bool hasMaterial = plain?.SharedMaterial != null || skinned?.SharedMaterial != null;
            Write("{0, 20}  {1,8}    {2,8}  {3,8}   {4,8}", child.Name, plain != null, skinned != null, hasMaterial, child.Get<Animation>() != null);
        }

        static void Write(string line, params object?[] args) => JLog.LogDebug(line, args);
    }
}
