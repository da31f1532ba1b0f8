using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

partial class UICamera
{
    /// <summary>The state of one pointer: a finger, a mouse button or the controller.</summary>
    public class MouseOrTouch
    {
        public KeyCode key;
        /// <summary>In screen pixels from the lower left corner.</summary>
        public Vector2 pos;
        /// <summary>The position in the frame before.</summary>
        public Vector2 lastPos;
        /// <summary>The movement in this frame, in screen pixels.</summary>
        public Vector2 delta;
        /// <summary>The movement since the press, in screen pixels.</summary>
        public Vector2 totalDelta;
        /// <summary>The camera whose ray hit the pressed object.</summary>
        public Camera? pressedCam;
        /// <summary>The object that was under the pointer in the previous frame.</summary>
        public GameObject? last;
        /// <summary>The object under the pointer.</summary>
        public GameObject? current;
        public GameObject? pressed, dragged;
        /// <summary>In seconds of real time.</summary>
        public float pressTime, clickTime = float.NegativeInfinity;
        public ClickNotification clickNotification = ClickNotification.Always;
        /// <summary>The touch is new and has not been processed yet.</summary>
        public bool touchBegan = true;
        public bool pressStarted, dragStarted;
        /// <summary>The number of frames for which movement is ignored.</summary>
        public int ignoreDelta;
        /// <summary>The engine's number of the finger or button.</summary>
        internal int number;
        /// <summary>The last frame in which the pointer was processed.</summary>
        internal int frame;
        /// <summary>This press can no longer become a click. A long press only clears <see cref="clickNotification"/>.</summary>
        internal bool isClickCancelled;

        /// <summary>False after the release, and when the pressed object is hidden or destroyed.</summary>
        internal bool HoldsObject => PentoTools.GetActive(pressed);
        internal bool HasLostObject => pressed is not null && !HoldsObject;
        /// <summary>The pointer is no longer on what it has pressed. Without a collider that cannot be known, so it counts as being there.</summary>
        internal bool HasLeftObject => current != pressed && HasCollider(pressed);

        /// <summary>Where the pointer is on an object's plane, in the object's local space. The pointer may be outside the object.</summary>
        internal Vector2? PlaceOn(Transform plane) => pressedCam == null ? null : PentoTools.PlaceOn(plane, pressedCam, pos);

        internal void CancelClick()
        {
            isClickCancelled = true;
            clickNotification = ClickNotification.None;
        }
    }

    /// <summary>A touch from a custom input source.</summary>
    public class Touch
    {
        public int fingerId;
        public TouchPhase phase;
        public Vector2 position;
        public int tapCount;
    }
}
