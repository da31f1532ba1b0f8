using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

partial class UICamera
{
    /// <summary>A finger, a button of the mouse, or the controller, and what it is doing.</summary>
    public class MouseOrTouch
    {
        public KeyCode key;
        public Vector2 pos, lastPos;
        /// <summary>The way of this frame, and that since the press.</summary>
        public Vector2 delta, totalDelta;
        /// <summary>The camera that saw what was pressed.</summary>
        public Camera? pressedCam;
        /// <summary>The object under the pointer in the frame before, and now.</summary>
        public GameObject? last, current;
        public GameObject? pressed, dragged;
        public float pressTime, clickTime = float.NegativeInfinity;
        public ClickNotification clickNotification = ClickNotification.Always;
        /// <summary>Not handled yet.</summary>
        public bool touchBegan = true;
        public bool pressStarted, dragStarted;
        /// <summary>For so many frames the pointer's way does not count.</summary>
        public int ignoreDelta;
        /// <summary>The frame in which the finger was last there.</summary>
        internal int frame;
        /// <summary>This press is no click, whatever follows. A long press only clears <see cref="clickNotification"/>.</summary>
        internal bool isClickCancelled;

        /// <summary>False after the release, and when the pressed object is hidden or destroyed and so will not hear of it.</summary>
        internal bool HoldsObject => PentoTools.GetActive(pressed);

        internal void CancelClick()
        {
            isClickCancelled = true;
            clickNotification = ClickNotification.None;
        }
    }

    /// <summary>A finger as a replacement of the touch screen tells it.</summary>
    public class Touch
    {
        public int fingerId;
        public TouchPhase phase;
        public Vector2 position;
        public int tapCount;
    }
}
