using System.ComponentModel;
using System.Numerics;

namespace EbonEngine;

/// <summary>
/// An object can be lent another one's place in the world. It is then read as if it were there, and its children come along. Its own
/// place can be set meanwhile, and counts again afterwards. <see cref="CameraList.ShowShots"/> thus puts a camera in the place of its
/// <see cref="Camera.Shot"/>.
/// </summary>
partial class Transform
{
    Transform? lender, borrower;

    /// <summary>Must be reset before that transform is destroyed.</summary>
    internal Transform? Lender
    {
        set
        {
            lender?.borrower = null;
            lender = value;
            value?.borrower = this;
            MarkStale();
        }
    }

    /// <summary>Null also for a lender that hangs below this object, and so has its own place from here.</summary>
    Transform? Place => lender is not null && !lender.IsChildOf(this) ? lender : null;

    /// <summary>Where the object is in the pictures: during a shot, what hangs on the player's camera is there.</summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public Vector3 SeenPosition
    {
        get
        {
            using var shots = Engine.Current.Cameras.ShowShots();
            return Position;
        }
    }

    Matrix4x4 OwnWorld => Parent is null ? Matrix(localPosition, localRotation) : Matrix(localPosition, localRotation) * Parent.World;
    Vector3 OwnPosition => Parent is null ? localPosition : Parent.ToWorldPoint(localPosition);
    Quaternion OwnRotation => Parent is null ? localRotation : Parent.Rotation * localRotation;
}
