using System.Numerics;
using Client.Core;
using Client.Instances;
using EbonEngine;

namespace Client.Actor;

/// <summary>The round shadow under a model: a child of its object, taken from and returned to the instance pool.</summary>
sealed class CircleShadow(ModelData model)
{
    TemplateFactory? factory;
    GameObject? shadow;
    bool isOpen;
    /// <summary>The layer that it had in the pool.</summary>
    int ownLayer;

    static TemplateFactoryManager Factories => TemplateFactoryManager.GetInstance();

    /// <summary>False while the model has no object, not even a stand-in.</summary>
    public bool Open(bool open)
    {
        if (model.GetTransform() is null) return false;
        isOpen = open;
        if (!open)
        {
            Refresh();
            return true;
        }
        if (shadow == null)
        {
            factory = Factories.KeepLoaded(ObjectSpawn.CircleShadowResPath);
            if (factory is null) return true;
            shadow = Factories.GetInstaceFromPool(factory.GetTemplateKey()) ?? factory.Produce();
            ownLayer = shadow.Layer;
            shadow.Name = "circleShadow_" + model.GetSceneKey();
        }
        // At the root first: for a child of the model, the size set here would depend on the model's scale.
        ModelHierarchyManager.Instance.AddToInstanceRoot(shadow);
        shadow.Transform.LocalScale = Vector3.One;
        shadow.Transform.LocalPosition = new(0, CommonConst.CommonCircleShadowOffsetY, 0);
        FollowObject();
        return true;
    }

    /// <summary>Lies below the model's present object, in the size that it has.</summary>
    public void FollowObject()
    {
        if (shadow == null) return;
        var offset = shadow.Transform.LocalPosition;
        shadow.Transform.SetParent(model.GetTransform());
        shadow.Transform.LocalRotation = Quaternion.Identity;
        shadow.Transform.LocalPosition = offset;
        Refresh();
    }

    /// <summary>Has an effect only while the shadow is open.</summary>
    public void SetOffset(Vector3 offset)
    {
        if (isOpen) shadow.OrNull()?.Transform.LocalPosition = offset;
    }

    /// <summary>Shows it while it is open and the model is not hidden. In an avatar it is on the avatar's layer, like the model.</summary>
    public void Refresh()
    {
        if (shadow == null) return;
        shadow.Active = isOpen && !model.Body.IsHidden;
        Hierarchy.SetLayer(shadow, model.GetInstance().GetLayer() == CommonConst.AvatarLayer ? CommonConst.AvatarLayer : ownLayer);
    }

    public void Release()
    {
        Hierarchy.SetLayer(shadow, ownLayer);
        if (shadow != null) Factories.AddInstaceToPool(factory!, shadow);
        shadow = null;
    }
}
