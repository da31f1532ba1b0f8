using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

partial class UIRect
{
    /// <summary>
    /// The anchor of one side of a rect. After a change, call <see cref="ResetAndUpdateAnchors"/>. For the rect to follow its targets later
    /// too, set <see cref="anchorType"/> to 2, as <see cref="SetAnchor(GameObject)"/> does.
    /// </summary>
    public partial class AnchorPoint
    {
        [Stored] public Transform? target;
        /// <summary>0 to 1, along the target's width or height.</summary>
        [Stored] public float relative;
        /// <summary>The offset from that point in units, to the right or upwards.</summary>
        [Stored] public int absolute;

        /// <summary>The target's own rect, when it has one.</summary>
        public UIRect? rect;
        /// <summary>The camera that renders a target without a rect.</summary>
        public Camera? targetCam;

        public AnchorPoint() { }
        public AnchorPoint(float relative) => this.relative = relative;

        /// <summary>
        /// The midpoints of the target's left, top, right and bottom side, in world space or in the given transform's. Null for a target that is
        /// neither a rect nor a camera.
        /// </summary>
        /// <returns>Later calls reuse the array.</returns>
        public Vector3[]? GetSides(Transform? relativeTo)
        {
            if (target == null) return null;
            if (rect != null) return rect.GetSides(relativeTo);
            return target.GameObject.Get<Camera>() is { } camera ? PentoTools.GetSides(camera, relativeTo) : null;
        }
    }
}
