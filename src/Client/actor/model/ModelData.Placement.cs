using System.Numerics;
using Client.Fx;
using EbonEngine;

namespace Client.Actor;

// Forwards to ModelPlacement, ModelMounts and ModelBody.
partial class ModelData
{
    /// <summary>The scripts' z axis points the other way. Only this operation flips it.</summary>
    public void SetPosition(float x, float y, float z) => Placement.SetPosition(new(x, y, -z));
    public void SetPositionByDistance(Vector3 distance) => Placement.SetPosition(Placement.Position + distance);
    public Vector3 GetPosition() => Placement.Position;
    public void SetLocalPosition(float x, float y, float z) => Placement.SetLocalPosition(new(x, y, z));
    public void SetScale(float scale) => Placement.SetScale(scale);
    internal void SetPosition(Vector3 position) => Placement.SetPosition(position);
    internal void SetOriginalScale(Vector3 scale) => Placement.SetOriginalScale(scale);
    internal void RefreshFinalScale() => Placement.RefreshFinalScale();

    public void SmoothDir(Vector3 destDir) => Placement.TurnTo(destDir);
    public void SmoothDir(float wantOrg) => Placement.TurnTo(wantOrg);
    public void ImmediateDir(Vector3 destDir) => Placement.TurnAtOnce(destDir);
    public void RefreshDir() => Placement.RefreshDir();
    /// <param name="speed">Degrees per frame.</param>
    public void SetSmoothRotateSpeed(float speed) => Placement.TurnSpeed = speed;
    public void SetRotate(Vector3 axis, float angle, Space space) => Placement.Rotate(axis, angle, space);
    /// <summary>Rotates about the world's vertical axis.</summary>
    public void SetRotateZ(float angle) => Placement.Rotate(Vector3.UnitY, angle, Space.World);
    public void SetRotateByEuler(Vector3 euler) => Placement.SetEulerAngles(euler);
    public void SetLocalRotate(Vector3 euler) => Placement.SetLocalEulerAngles(euler);
    public Vector3 GetForwardDir() => Placement.Forward;
    public Vector3 GetUpDir() => Placement.Up;
    public Vector3 GetRightDir() => Placement.Right;
    public Vector3 GetWantedEulerAngle() => Placement.WantedEulerAngles(lessTilt: 0);
    public Vector3 GetWantedEulerAngleWithoutAdjustAngle() => Placement.WantedEulerAngles(lessTilt: AdjustAngleFor2D);

    public bool BindMount(ModelData? mount, Vector3 offset) => Mounts.BindMount(mount, offset, "Ride");
    public bool BindMount(ModelData? mount, Vector3 offset, string boneName) => Mounts.BindMount(mount, offset, boneName);
    public void UnBindMount() => Mounts.UnBindMount();
    public void SetFlyMountModel(bool flyModel) => Mounts.Flies = flyModel;
    public bool BindModel(FxStickMode? mode, ModelData? model) => Mounts.BindModel(mode, model);
    public void UnBindModel() => Mounts.UnBindModel();
    public bool AttachObject(FxStickMode? mode, GameObject? go) => Mounts.AttachObject(mode, go);
    public Transform? GetBoneByName(string? boneName) => IsInstanceObjValid() ? mInstance.GetBoneByName(boneName) : null;
    internal Vector3 GetMountGameObjectPosition() => Mounts.Mount?.GetInstanceObj()?.Transform.Position ?? default;

    /// <summary>These act on the mount's object while the model rides, else on its own.</summary>
    [HideFromLua]
    public GameObject? GetRootObj() => IsInstanceObjValid() ? (Mounts.Mount ?? this).GetInstanceObj() : null;

    public void SetHideObject(bool hide) => Body.SetHidden(hide);
    /// <summary>Sets the layer of the root object only.</summary>
    public void SetLayer(int layer) => Body.SetLayer(layer);
    public void SetBoundsCenter(Vector3 center) => Body.SetBoundsCenter(center);
    public void SetBoundsSize(Vector3 size) => Body.SetBoundsSize(size);
    public float GetModelHeight() => Body.Height;
    public void SetSkinMeshRenderBounds(Vector3 center, Vector3 size) => Body.SetSkinBounds(center, size);
    public void SetSkinMeshRenderAlwaysUpdate(bool flag) => Body.SetAlwaysUpdate(flag);
    public void SetSkinMeshRenderQuality(int quality) => Body.SetSkinQuality(quality);
    public void SetCastRecevieShadow(bool receiveShaodw, int castShadow) => Body.SetShadows(receiveShaodw, (ShadowCastingMode)castShadow);
    /// <summary>Null when the model has no scene object yet, or when there is no such component class.</summary>
    public Component? AddComponent(string name, bool removeOld) => Body.AddComponent(name, removeOld);
    public void ChangeToPhysicWorld() => Body.SetSimulated(true);
    public void ChangeToNormalWorld() => Body.SetSimulated(false);
    internal void AddRigidBodyComponent() => Body.AddRigidBody();
}
