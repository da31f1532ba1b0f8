using System.Numerics;
using Client.Core;
using Client.Fx;
using Client.Instances;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// Attaches a model to a bone of a host model, as a rider or an accessory such as wings, and tracks the models attached to its own
/// bones (its guests). Guests are always detached before the host's object is released. A model keeps its seat when it or its host gets
/// another object, and while a story has taken it away: it is then put back. Only a host's new object without that bone ends it.
/// </summary>
sealed class ModelMounts(ModelData model)
{
    sealed record Seat(ModelData Host, Transform Bone, Vector3 Offset, bool Rides, Transform? OldParent)
    {
        /// <summary>Makes up for the size that the host had when the seat was taken. As the host grows later, the model grows with it.</summary>
        public Vector3 Scale { get; } = Bone.LossyScale is { X: not 0, Y: not 0, Z: not 0 } size ? Vector3.One / size : Vector3.One;
    }

    static readonly Vector3 RiderAngles = new(90, 0, 0);

    readonly List<ModelData> guests = [];
    Seat? seat;

    /// <summary>The model that this one rides.</summary>
    public ModelData? Mount => seat is { Rides: true } ? seat.Host : null;
    /// <summary>The same, but null while this model's object is elsewhere, as in a story.</summary>
    public ModelData? MountBelow => IsSeated ? Mount : null;
    /// <summary>The part of the object's scale that is not the model's own.</summary>
    public Vector3 SeatScale => IsSeated ? seat!.Scale : Vector3.One;
    public bool HasHost => seat is not null;
    /// <summary>False while a story has taken the model from its host.</summary>
    public bool IsSeated => seat is not null && seat.Bone == model.GetTransform()?.Parent;
    /// <summary>Set on a mount: its riders turn by themselves.</summary>
    public bool Flies { get; set; }

    public bool BindMount(ModelData? mount, Vector3 offset, string boneName)
    {
        if (model.GetInstanceObj() is not { } go) return false;
        if (mount is null)
        {
            JLog.LogWarning("BindMount failed: mount is null");
            return false;
        }
        if (WouldFormCycle(mount, "BindMount")) return false;
        UnBindMount();   // also when the new mount turns out to lack the bone
        if (mount.GetBoneByName(boneName) is not { } bone)
        {
            JLog.LogWarning("BindMount : Can't Find bone socket, boneName = {0}, model = {1}, mount = {2}", boneName,
                model.GetVisualInfo(), mount.GetVisualInfo());
            return false;
        }
        UnBindModel();
        bool mountCanMove = !mount.Placement.IsLentToStory && !mount.Mounts.HasHost;
        if (mountCanMove) mount.GetInstance().Pos = model.Placement.ShownPosition;   // where he is seen, even if a story has put him there
        mount.Placement.LookLike(model.Placement);
        AttachToHost(new(mount, bone, offset, Rides: true, go.Transform.Parent));
        model.Placement.ReturnToPosition();
        mount.SetLayer(go.Layer);
        return true;
    }

    public bool BindModel(FxStickMode? mode, ModelData? host)
    {
        if (mode is null || host is null || model.GetInstanceObj() is not { } go || WouldFormCycle(host, "BindModel")) return false;
        if (host.GetBoneByName(mode.BoneName) is not { } bone)
        {
            JLog.LogWarning("BindModel : Can't Find bone socket, boneName = {0}, {1}", mode.BoneName, model.GetVisualInfo());
            return false;
        }
        DetachFromHost();
        AttachToHost(new(host, bone, mode.Offset, Rides: false, go.Transform.Parent));
        go.Layer = host.GetInstance().GetLayer();
        return true;
    }

    public void UnBindMount()
    {
        if (seat is { Rides: true }) DetachFromHost();
    }

    public void UnBindModel()
    {
        if (seat is { Rides: false }) DetachFromHost();
    }

    public bool AttachObject(FxStickMode? mode, GameObject? go)
    {
        if (mode is null || go == null) return false;
        if (model.GetBoneByName(mode.BoneName) is not { } bone)
        {
            JLog.LogWarning("AttachObject : Can't Find bone socket, boneName = {0}, {1}", mode.BoneName, model.GetVisualInfo());
            return false;
        }
        go.Transform.SetParent(bone);
        go.Transform.LocalPosition = mode.Offset;
        return true;
    }

    /// <summary>Attaches a new object to the bone that the old one was attached to.</summary>
    public void ReattachToHost()
    {
        if (seat is not null) PlaceOn(seat);
    }

    /// <summary>Detaches every other model in the object's hierarchy, including one that a script has parented there itself.</summary>
    public void RemoveBindModel()
    {
        while (guests.Count > 0) guests[^1].Mounts.DetachFromHost();
        if (model.GetTransform() is { } root) ReleaseModelsBelow(root);
    }

    /// <summary>After <see cref="ObjectSnapshot.HandOver"/>, which moves the guests to the new bones. One whose bone is gone is detached.</summary>
    public void FollowBones()
    {
        foreach (var guest in guests.ToArray())
        {
            var taken = guest.Mounts.seat!;
            bool hangsHere = guest.GetTransform()?.IsChildOf(model.GetTransform()!) == true;   // false if a story took it away or its bone is gone
            var bone = hangsHere ? guest.GetTransform()!.Parent : model.GetBoneByName(taken.Bone.Name);
            if (bone is not null) guest.Mounts.seat = taken with { Bone = bone };
            else guest.Mounts.DetachFromHost();
        }
    }

    /// <summary>Detaches the models that a script has parented below an object itself.</summary>
    public static void ReleaseModelsBelow(Transform parent)
    {
        for (int i = parent.Children.Count - 1; i >= 0; i--)
        {
            var child = parent.Children[i].GameObject;
            if (ModelInstance.IsModelObject(child)) ModelHierarchyManager.Instance.AddToInstanceRoot(child);
            else ReleaseModelsBelow(child.Transform);
        }
    }

    bool WouldFormCycle(ModelData host, string operation)
    {
        bool loops = host.GetTransform()?.IsChildOf(model.GetTransform()!) == true;
        for (var carrier = host; carrier is not null; carrier = carrier.Mounts.seat?.Host) loops |= carrier == model;
        if (loops) JLog.LogWarning("{0} failed: the model would carry itself, sceneKey = {1}, host = {2}", operation, model.GetSceneKey(), host.GetSceneKey());
        return loops;
    }

    void AttachToHost(Seat taken)
    {
        seat = taken;
        taken.Host.Mounts.guests.Add(model);
        PlaceOn(taken);
    }

    void PlaceOn(Seat place)
    {
        bool wouldLeaveStory = model.Placement.IsLentToStory && !place.Host.Placement.IsInStory;
        if (wouldLeaveStory) return;   // he sits down when it ends
        model.Placement.SetParent(place.Bone);
        model.GetInstance().LocalPos = place.Offset;
        if (place.Rides) model.Placement.SitDown(RiderAngles);
        model.Placement.RefreshFinalScale();
    }

    void DetachFromHost()
    {
        if (seat is not { } left) return;
        bool isElsewhereInStory = model.Placement.IsLentToStory && !IsSeated;
        ForgetSeat();
        if (model.GetTransform() is not { } own) return;
        var shown = own.Rotation;
        if (!isElsewhereInStory)
        {
            model.Placement.SetParent(ParentAfter(left, own));
            model.Placement.RefreshFinalScale();
            own.Position = left.Host.Placement.ShownPosition;   // an actor stays there, and not at the height of the saddle
        }
        if (left.Rides) model.Placement.StandUp(left.Host.Placement);
        if (isElsewhereInStory) own.Rotation = shown;
        model.Placement.ReturnToPosition();
    }

    /// <summary>The old parent may have been destroyed, parked, or put below the model meanwhile.</summary>
    static Transform ParentAfter(Seat left, Transform own) =>
        left.OldParent.OrNull() is { } old && !old.IsChildOf(own) && !ModelHierarchyManager.Instance.IsPooled(old)
            ? old : ModelHierarchyManager.Instance.GetModelInstanceRoot();

    public void ForgetSeat()
    {
        seat?.Host.Mounts.guests.Remove(model);
        seat = null;
    }
}
