using System.Numerics;
using Client.Fx;
using EbonEngine;

namespace Client.Actor;

// Forwards to ModelPlacement, ModelMounts and ModelBody.
partial class ModelData
{
    /// <summary>
    /// Puts it at x, y, -z in the world. No other function flips z. Before the first call the model is out of sight. A rider moves his
    /// mount.
    /// </summary>
    public void SetPosition(float x, float y, float z) => Placement.SetPosition(new(x, y, -z));
    /// <summary>Moves it by a vector, without flipping z.</summary>
    public void SetPositionByDistance(Vector3 distance) => Placement.SetPosition(Placement.Position + distance);
    /// <summary>Where it was put, with the world's z: <c>SetPosition(p.x, p.y, -p.z)</c> puts another model there.</summary>
    public Vector3 GetPosition() => Placement.Position;
    /// <summary>For a model on another one: its place relative to the bone.</summary>
    public void SetLocalPosition(float x, float y, float z) => Placement.SetLocalPosition(new(x, y, z));
    /// <param name="scale">A factor on the size that the object came with, above 0.</param>
    public void SetScale(float scale) => Placement.SetScale(scale);
    /// <summary>In the world: only the form with three numbers, which is for scripts, negates z.</summary>
    internal void SetPosition(Vector3 position) => Placement.SetPosition(position);
    internal void SetOriginalScale(Vector3 scale) => Placement.SetOriginalScale(scale);
    internal void RefreshFinalScale() => Placement.RefreshFinalScale();

    /// <summary>Turns it within the next frames. The vector points to its left: <c>Vector3.New(-z, 0, x)</c> makes it look along x, z.</summary>
    public void SmoothDir(Vector3 destDir) => Placement.TurnTo(destDir);
    /// <summary>Turns it within the next frames to a heading in degrees: 0 looks along +z, 90 along +x.</summary>
    public void SmoothDir(float wantOrg) => Placement.TurnTo(wantOrg);
    /// <summary>Turns it at once. The vector points to its left: <c>Vector3.New(-z, 0, x)</c> makes it look along x, z.</summary>
    public void ImmediateDir(Vector3 destDir) => Placement.TurnAtOnce(destDir);
    /// <inheritdoc cref="ModelPlacement.RefreshDir"/>
    public void RefreshDir() => Placement.RefreshDir();
    /// <param name="speed">Degrees per frame, at first 15.</param>
    public void SetSmoothRotateSpeed(float speed) => Placement.TurnSpeed = speed;
    /// <summary>Rotates it further, or the mount of a rider. <see cref="SmoothDir(float)"/> does not undo that.</summary>
    /// <param name="angle">Degrees.</param>
    public void SetRotate(Vector3 axis, float angle, Space space) => Placement.Rotate(axis, angle, space);
    /// <summary>Rotates it further about the world's vertical axis. <see cref="SmoothDir(float)"/> does not undo that.</summary>
    /// <param name="angle">Degrees.</param>
    public void SetRotateZ(float angle) => Placement.Rotate(Vector3.UnitY, angle, Space.World);
    /// <summary>
    /// Sets its angles in the world, in degrees, until it dismounts or gets another object. Does nothing before the real object has arrived.
    /// To turn it for good, call <see cref="SmoothDir(float)"/>. Before that, undo this call with <c>SetRotateByEuler(Vector3.zero)</c> and
    /// <c>RefreshDir()</c>, or the heading is wrong.
    /// </summary>
    public void SetRotateByEuler(Vector3 euler) => Placement.SetEulerAngles(euler);
    /// <summary>Sets its angles in degrees, for a model on another one relative to the bone: <c>Vector3.zero</c> lays a sword in the hand.</summary>
    public void SetLocalRotate(Vector3 euler) => Placement.SetLocalEulerAngles(euler);
    public Vector3 GetForwardDir() => Placement.Forward;
    public Vector3 GetUpDir() => Placement.Up;
    public Vector3 GetRightDir() => Placement.Right;
    /// <summary>Its world angles at the end of its present turn, in degrees.</summary>
    public Vector3 GetWantedEulerAngle() => Placement.WantedEulerAngles(lessTilt: 0);
    /// <summary>Its world angles at the end of its present turn, without the tilt of <see cref="AdjustAngleFor2D"/>.</summary>
    public Vector3 GetWantedEulerAngleWithoutAdjustAngle() => Placement.WantedEulerAngles(lessTilt: AdjustAngleFor2D);

    /// <summary>
    /// Seats the model on the mount's bone "Ride", or on the one that is named. The mount comes to the rider's place, takes his heading,
    /// and is moved and turned with him until <see cref="UnBindMount"/>. It also takes his layer and keeps it, until <see cref="SetLayer"/> gives
    /// it its own again. A second rider would bring it to his own place and heading: put him where it is first. False without that bone, or
    /// while one of the two has no real object.
    /// </summary>
    /// <param name="offset">From the bone, along its axes.</param>
    public bool BindMount(ModelData? mount, Vector3 offset) => Mounts.BindMount(mount, offset, "Ride");
    /// <inheritdoc cref="BindMount(ModelData, Vector3)"/>
    public bool BindMount(ModelData? mount, Vector3 offset, string boneName) => Mounts.BindMount(mount, offset, boneName);
    /// <summary>
    /// The rider then stands where he himself was put last: while he rides, move him and not the mount. He leans by <see cref="AdjustAngleFor2D"/>.
    /// </summary>
    public void UnBindMount() => Mounts.UnBindMount();
    /// <summary>
    /// Call it on a mount: <see cref="SmoothDir(float)"/> then turns its riders without the mount. Before you switch it off, turn them to the
    /// mount's heading, because they keep their angle to it.
    /// </summary>
    public void SetFlyMountModel(bool flyModel) => Mounts.Flies = flyModel;
    /// <summary>
    /// Hangs it on a bone of another model, as a sword in a hand. It keeps its rotation in the world: <see cref="SetLocalRotate"/> with
    /// <c>Vector3.zero</c> lays it along the bone. It takes the layer of the other model and keeps it, until
    /// <see cref="SetLayer"/> gives it its own again. It keeps its size, and then grows and shrinks with the other model. False without
    /// that bone, or while one of the two has no real object.
    /// </summary>
    /// <param name="mode">Only its bone and its offset count.</param>
    /// <param name="model">The one that carries it.</param>
    public bool BindModel(FxStickMode? mode, ModelData? model) => Mounts.BindModel(mode, model);
    /// <summary>
    /// It returns to the position that it was given itself, but leans as the bone did: <see cref="SetRotateByEuler"/> with
    /// <c>Vector3.zero</c> and then <see cref="RefreshDir"/> let it stand upright in its own heading.
    /// </summary>
    public void UnBindModel() => Mounts.UnBindModel();
    /// <summary>
    /// Hangs a scene object on one of the model's bones. It keeps its rotation in the world, and is destroyed with the model. False without
    /// the bone.
    /// </summary>
    /// <param name="mode">Only its bone and its offset count.</param>
    public bool AttachObject(FxStickMode? mode, GameObject? go) => Mounts.AttachObject(mode, go);
    /// <summary>Any transform of the real object, by its exact name. Ask again after a change of the skeleton.</summary>
    public Transform? GetBoneByName(string? boneName) => IsInstanceObjValid() ? mInstance.GetBoneByName(boneName) : null;
    internal Vector3 GetMountGameObjectPosition() => Mounts.Mount?.GetInstanceObj()?.Transform.Position ?? default;

    /// <summary>The mount's object while the model rides, else its own.</summary>
    [HideFromLua]
    public GameObject? GetRootObj() => IsInstanceObjValid() ? (Mounts.Mount ?? this).GetInstanceObj() : null;

    /// <summary>
    /// Hides it with its effects, shadow and light, but not its rider, its mount, or models and objects on its bones. Does nothing before an
    /// object has arrived, which may be the stand-in. <see cref="ModelDataManager.GetHitEntitysByScreenPos"/> leaves it out, but other rays still
    /// hit it: for them, switch <c>model:GetInstance().Boxcollider.Enabled</c> too.
    /// </summary>
    public void SetHideObject(bool hide) => Body.SetHidden(hide);
    /// <summary>Sets the layer of the root object only. At first that is the layer of its <see cref="EntityType"/>.</summary>
    public void SetLayer(int layer) => Body.SetLayer(layer);
    /// <summary>Moves the box that taps and rays hit, in the model's own space.</summary>
    public void SetBoundsCenter(Vector3 center) => Body.SetBoundsCenter(center);
    /// <summary>
    /// Sets the size of the box that taps and rays hit, in the model's own space. A new skeleton fits the box to the model again; other
    /// changes of clothes leave it as it is.
    /// </summary>
    public void SetBoundsSize(Vector3 size) => Body.SetBoundsSize(size);
    /// <summary>In units at scale 1; a quarter more than a skinned model is high. 0 before an object has arrived.</summary>
    public float GetModelHeight() => Body.Height;
    /// <summary>For a skinned model, in its own space: it is only drawn while a camera sees this box.</summary>
    public void SetSkinMeshRenderBounds(Vector3 center, Vector3 size) => Body.SetSkinBounds(center, size);
    /// <summary>Animates a skinned model also while no camera sees it.</summary>
    public void SetSkinMeshRenderAlwaysUpdate(bool flag) => Body.SetAlwaysUpdate(flag);
    /// <param name="quality">Bones per vertex: 1 or 2. With any other number, as many as the mesh has.</param>
    public void SetSkinMeshRenderQuality(int quality) => Body.SetSkinQuality(quality);
    /// <summary>
    /// Both are off when an object arrives. A rigid object with several meshes, none of them on its root, keeps its own settings, also after
    /// this call.
    /// </summary>
    /// <param name="castShadow">A <see cref="ShadowCastingMode"/>: 0 off, 1 on, 2 two-sided, 3 the shadow alone.</param>
    public void SetCastRecevieShadow(bool receiveShaodw, int castShadow) => Body.SetShadows(receiveShaodw, (ShadowCastingMode)castShadow);
    /// <summary>
    /// Null when the model has no real object yet, or when there is no such component class. A new skeleton is another object, without the
    /// component.
    /// </summary>
    /// <param name="removeOld">Replaces one that is there, instead of enabling and returning it.</param>
    public Component? AddComponent(string name, bool removeOld) => Body.AddComponent(name, removeOld);
    /// <summary>Sets the model's Rigidbody, if it has one, to use gravity and not to be kinematic. The engine simulates neither.</summary>
    public void ChangeToPhysicWorld() => Body.SetSimulated(true);
    /// <summary>Sets the model's Rigidbody, if it has one, to be kinematic and without gravity.</summary>
    public void ChangeToNormalWorld() => Body.SetSimulated(false);
    internal void AddRigidBodyComponent() => Body.AddRigidBody();
}
