using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

partial class UIRect
{
    /// <summary>What one side of a rect is held by.</summary>
    public partial class AnchorPoint
    {
        [Stored] public Transform? target;
        /// <summary>0 to 1, along the target's width or height.</summary>
        [Stored] public float relative;
        /// <summary>Pixels from there.</summary>
        [Stored] public int absolute;

        /// <summary>The target's own rect, when it has one.</summary>
        public UIRect? rect;
        /// <summary>Who shows a target without a rect.</summary>
        public Camera? targetCam;

        public AnchorPoint() { }
        public AnchorPoint(float relative) => this.relative = relative;

        /// <summary>The middles of the target's left, top, right and lower side; none for a plain object.</summary>
        public Vector3[]? GetSides(Transform? relativeTo)
        {
            if (target == null) return null;
            if (rect != null) return rect.GetSides(relativeTo);
            return target.GameObject.Get<Camera>() is { } camera ? PentoTools.GetSides(camera, relativeTo) : null;
        }
    }
}
