using System.Numerics;
using Client.Core;
using Client.Instances;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>The round shadow under a model: a child of its object, taken from and returned to the instance pool.</summary>
sealed class CircleShadow(ModelData model)
{
    /// <summary>The owner id whose reference keeps the shadow's template loaded permanently.</summary>
    const int KeeperId = 1;

    GameObject? shadow;
    /// <summary>The layer that it had in the pool. An avatar moves the model's whole hierarchy to another layer.</summary>
    int ownLayer;

    static string Path => ObjectSpawn.CircleShadowResPath;

    /// <summary>False while the model has no object, not even a stand-in.</summary>
    public bool Open(bool open)
    {
        if (model.GetTransform() is not { } owner) return false;
        if (!open)
        {
            shadow.OrNull()?.Active = false;
            return true;
        }
        if (shadow == null)
        {
            shadow = Take();
            if (shadow is null) return true;
            ownLayer = shadow.Layer;
            shadow.Name = "circleShadow_" + model.GetSceneKey();
            ModelHierarchyManager.Instance.AddToInstanceRoot(shadow);
            shadow.Transform.LocalRotation = owner.Rotation;
        }
        shadow.Active = true;
        shadow.Transform.LocalScale = Vector3.One;
        shadow.Transform.SetParent(owner);
        shadow.Transform.LocalRotation = Quaternion.Identity;
        SetOffset(new(0, CommonConst.CommonCircleShadowOffsetY, 0));
        return true;
    }

    /// <summary>Has an effect only while the shadow is open.</summary>
    public void SetOffset(Vector3 offset)
    {
        if (shadow.OrNull() is { Active: true } open) open.Transform.LocalPosition = offset;
    }

    public void Release()
    {
        Hierarchy.SetLayer(shadow, ownLayer);
        if (shadow != null) TemplateFactoryManager.GetInstance().AddInstaceToPool(Path, shadow);
        shadow = null;
    }

    static GameObject? Take()
    {
        var factories = TemplateFactoryManager.GetInstance();
        if (factories.GetInstaceFromPool(Path) is { } idle) return idle;
        if (factories.GetTemplateGameObject(Path) is not null) return factories.ProduceFromFactory(Path);
        if (SyncResLoader.LoadGameObjectFromBundle(Path)?.Clone() is not { } loaded) return null;
        var factory = factories.CreateTemplateFactory(Path)!;
        // The same bundle may already be loading as a whole-object model.
        if (!factory.IsEmpty()) return loaded;
        factory.SetTemplateGameObject(loaded);
        factory.SetFactoryStatus(TemplateFactory.FactoryStatus.Created);
        factory.AddRefCount(KeeperId);
        return factory.Produce();
    }
}
