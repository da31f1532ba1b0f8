using System.Numerics;
using Client.Toolkit;
using EbonEngine;
using static EbonEngine.EngineObject;

namespace Client.GameUI;

/// <summary>
/// The part of a list's off-screen content that a player sees: a viewport moves over the content, its camera renders into a texture, and a
/// widget shows that. Touches on the widget are mapped back to the content.
/// </summary>
sealed class ListPicture
{
    /// <summary>Each list has its own Z slot, so that its camera sees no other list.</summary>
    const int Slots = 30;
    const float SlotDepth = -100, CameraReach = 0.1f;
    /// <summary>Lower limit for sizes: a window's opening animation starts at scale 0.</summary>
    const float MinSize = 0.0001f;
    /// <summary>The content's distance from the screen, in screen heights.</summary>
    const int OffscreenDistance = 5;
    /// <summary>The list's camera renders before the UI camera.</summary>
    const float RenderCameraDepth = -10, RaycastCameraDepth = -20;

    static readonly List<int> freeIndex = [];
    /// <summary>The number of lists in each slot.</summary>
    static readonly int[] slotUsers = new int[Slots];
    readonly int scrollIndex = TakeSlot();

    readonly UIPanel mPanel;
    readonly bool isHorizontal;
    readonly float cameraOrthographicSize;

    /// <summary>The viewport, which moves over the content and carries both cameras.</summary>
    readonly Transform mClipTrans;
    readonly UIWidget mClipWidget;
    readonly Camera mCamera;
    RenderTexture? mRenderTexture;
    /// <summary>Used only for raycasts. It is offset from the content as the UI camera is from the target texture.</summary>
    readonly Camera touchRaycastCam;
    readonly UICamera uiCamera;

    /// <summary>The transform version for which the cameras were last fitted.</summary>
    int seenTransformVersion;
    bool isTextureSizeCurrent;
    /// <summary>The scale of the UI root when the render texture was sized: a new root is scaled only at its start.</summary>
    float sizedForScale;

    /// <summary>Call it when there is a UI camera. Moves the list into its slot.</summary>
    /// <param name="cameraSize">The orthographic size of the UI camera.</param>
    public ListPicture(UIPanel panel, Vector2 size, bool isHorizontal, float cameraSize)
    {
        mPanel = panel;
        this.isHorizontal = isHorizontal;
        cameraOrthographicSize = cameraSize;
        float depth = SlotDepth * scrollIndex, aside = -OffscreenDistance * UIRoot.list[0].activeHeight;
        panel.Transform.LocalPosition += new Vector3(0, 0, depth);
        Start = isHorizontal ? new(0, aside, 0) : new(aside, 0, 0);

        mClipWidget = AddPart<UIWidget>(panel.GameObject, "clipWidget");
        (mClipWidget.width, mClipWidget.height) = ((int)size.X, (int)size.Y);
        mClipTrans = mClipWidget.Transform;

        // The texture widget stays at the Z of the other widgets, not in the list's slot.
        targetTexture = AddPart<UITexture>(panel.GameObject, "renderTexture");
        targetTexture.Transform.LocalPosition = new(0, 0, -depth);
        (targetTexture.width, targetTexture.height) = (mClipWidget.width, mClipWidget.height);
        targetTexture.shader = ResCommon.FindShader("Unlit/CameraRender");

        touchRaycastCam = AddCamera("touchRaycastCam", RaycastCameraDepth, layers: 0);
        touchRaycastCam.GameObject.Active = false;
        mCamera = AddCamera("renderUICamera", RenderCameraDepth, layers: 1 << panel.GameObject.Layer);
        mCamera.Clear = ClearMode.Color;
        mCamera.Background = default;
        uiCamera = mCamera.GameObject.Add<UICamera>();
        uiCamera.inputCamera = touchRaycastCam;
        uiCamera.shownOn = targetTexture;
        ScrollTo(0);
        FitCameras();
        ResizeRenderTexture();
    }

    static T AddPart<T>(GameObject parent, string name) where T : Component, new()
    {
        var part = PentoTools.AddChild(parent);
        part.Name = name;
        return part.Add<T>();
    }

    Camera AddCamera(string name, float depth, int layers)
    {
        var camera = AddPart<Camera>(mClipTrans.GameObject, name);
        camera.Depth = depth;
        camera.LayerMask = layers;
        SetUpProjection(camera);
        return camera;
    }

    /// <summary>The widget that shows the render texture. Another widget of the same size may replace it.</summary>
    public UITexture targetTexture
    {
        get;
        set
        {
            if (value == field) return;
            if (field != null && mRenderTexture is not null)
            {
                value.mainTexture = mRenderTexture;
                value.uvRect = field.uvRect;
                uiCamera.shownOn = value;
                field.StopShowing(mRenderTexture);
            }
            field = value;
            Refit();
        }
    }

    /// <summary>The viewport's position at scroll offset 0.</summary>
    public Vector3 Start { get; }

    /// <summary>The viewport's rectangle in world space.</summary>
    public Rect ClipRange
    {
        get
        {
            var corners = mClipWidget.worldCorners;
            return Rect.Between(corners[0].AsVector2(), corners[2].AsVector2());
        }
    }

    public bool IsRendering { get => mCamera.Enabled; set => mCamera.Enabled = value; }

    static int TakeSlot()
    {
        if (freeIndex.Count == 0)
            for (int i = 0; i < Slots; i++) freeIndex.Add(i);
        int slot = freeIndex[^1];
        freeIndex.RemoveAt(freeIndex.Count - 1);
        slotUsers[slot]++;
        return slot;
    }

    /// <summary>With more lists than slots, lists share one. It is free when the last of them is destroyed.</summary>
    static void ReturnSlot(int slot)
    {
        if (--slotUsers[slot] == 0 && !freeIndex.Contains(slot)) freeIndex.Add(slot);
    }

    public void Release()
    {
        ReturnSlot(scrollIndex);
        ReleaseRenderTexture();
    }

    public void ScrollTo(float offset) => mClipTrans.LocalPosition = Start + (isHorizontal ? new Vector3(offset, 0, 0) : new(0, -offset, 0));

    /// <summary>A screen position along the scroll axis, in viewport space.</summary>
    public float PlaceOf(Vector2 finger)
    {
        var point = mClipTrans.ToLocalPoint(touchRaycastCam.ScreenToWorld(new(finger, 0)));
        return isHorizontal ? point.X : -point.Y;
    }

    void SetUpProjection(Camera camera)
    {
        camera.Orthographic = true;
        camera.OrthographicSize = cameraOrthographicSize;
        // The slots are spaced in UI units and the clip planes in world units: with a small scale the next slot is near.
        float toNextSlot = Math.Abs(SlotDepth * mPanel.Transform.LossyScale.Z);
        float reach = Math.Clamp(toNextSlot * 0.9f, MinSize, CameraReach);
        (camera.Near, camera.Far) = (-reach, reach);
    }

    /// <summary>Makes the next <see cref="Follow"/> fit the cameras again.</summary>
    public void Refit() => seenTransformVersion = 0;

    /// <summary>
    /// Refits the cameras when the list has moved or been scaled, as it is while its window animates. True when it must then be rendered.
    /// </summary>
    public bool Follow()
    {
        bool hasMoved = mPanel.Transform.Version != seenTransformVersion;
        if (!hasMoved && isTextureSizeCurrent) return false;
        if (hasMoved) FitCameras();
        // An animation of the window scales the picture, and only its end resizes the texture.
        if (!hasMoved || RootScale != sizedForScale) ResizeRenderTexture();
        return true;
    }

    /// <summary>1 while the list is not under a root.</summary>
    float RootScale => mPanel.GameObject.GetInParents<UIRoot>()?.Transform.LocalScale.Y ?? 1;

    void FitCameras()
    {
        if (UICamera.mainCamera is not { } screen) return;
        seenTransformVersion = mPanel.Transform.Version;
        isTextureSizeCurrent = false;
        SetUpProjection(touchRaycastCam);
        SetUpProjection(mCamera);
        var (low, high) = ScreenCorners(screen);
        uiCamera.raycastRect = new(Math.Max(0, low.X), Math.Max(0, low.Y), Math.Max(0, high.X), Math.Max(0, high.Y));
        // The raycast camera is offset from the viewport as the UI camera is from the target texture.
        var eye = mClipTrans.Position + screen.Transform.Position - targetTexture.Transform.Position;
        touchRaycastCam.Transform.Position = eye with { Z = mClipTrans.Position.Z };
        // At an odd screen size all widgets are drawn with a half-pixel offset.
        mCamera.Transform.Position = mClipTrans.Position + mPanel.drawCallOffset;
        SizeCamera();
    }

    /// <summary>Sizes the camera to the whole render texture, which may be larger than the viewport.</summary>
    void SizeCamera() => mCamera.OrthographicSize = Math.Max(MinSize, SizeInWorld.Y / 2 / targetTexture.uvRect.Height);

    /// <summary>Computed from the scale: world corners lose precision as far from the origin as the UI root is.</summary>
    Vector2 SizeInWorld => new Vector2(mClipWidget.width, mClipWidget.height) * mClipTrans.LossyScale.AsVector2();

    /// <summary>The lower left and upper right corner of the target texture, in screen pixels.</summary>
    (Vector2 Low, Vector2 High) ScreenCorners(Camera screen)
    {
        var corners = targetTexture.worldCorners;
        var shift = mPanel.drawCallOffset;
        return (screen.WorldToScreen(corners[0] + shift).AsVector2(), screen.WorldToScreen(corners[2] + shift).AsVector2());
    }

    /// <summary>
    /// Sizes the render texture to the viewport's screen pixels, at most two per UI unit. A viewport that is higher than wide gets a square
    /// texture, of which the middle is shown.
    /// </summary>
    void ResizeRenderTexture()
    {
        if (UICamera.mainCamera is not { } screen) return;
        isTextureSizeCurrent = true;
        sizedForScale = RootScale;
        var (low, high) = ScreenCorners(screen);
        int lines = Math.Min(UIRoot.list[0].activeHeight * 2, Screen.Height);
        var size = SizeInWorld / 2 / cameraOrthographicSize * lines;
        var middle = (low + high) / 2 * lines / Screen.Height;
        int width = AlignedPixelSize(size.X, middle.X), height = AlignedPixelSize(size.Y, middle.Y);
        if (width < height) width = height + (height - width) % 2;

        if (mRenderTexture is not { } output || output.Width != width || output.Height != height) AcquireRenderTexture(width, height);
        mRenderTexture!.Filter = lines < Screen.Height ? FilterMode.Bilinear : FilterMode.Point;
        var shown = Vector2.Max(size, new(MinSize)) / new Vector2(width, height);
        targetTexture.uvRect = new((1 - shown.X) / 2, (1 - shown.Y) / 2, shown.X, shown.Y);
        SizeCamera();
    }

    /// <summary>
    /// Rounds up to an even size if the centre lies between two pixels and to an odd one otherwise, so that texels align with pixels.
    /// </summary>
    static int AlignedPixelSize(float size, float middle)
    {
        int pixels = Math.Max(1, (int)MathF.Ceiling(size - 0.01f));
        bool isOdd = ((int)MathF.Round(middle * 2) & 1) != 0;
        return pixels % 2 != 0 == isOdd ? pixels : pixels + 1;
    }

    void AcquireRenderTexture(int width, int height)
    {
        ReleaseRenderTexture();
        int samples = ResCommon.instance.OpenScrollViewTextureAntiAliasing ? 2 : 1;
        mRenderTexture = RenderTexture.Borrow(width, height, TextureFormat.Rgba32, depthBits: 16, samples);
        mCamera.Target = mRenderTexture;
        targetTexture.mainTexture = mRenderTexture;
    }

    void ReleaseRenderTexture()
    {
        if (mRenderTexture is null) return;
        if (mCamera != null) mCamera.Target = null;
        if (targetTexture != null) targetTexture.StopShowing(mRenderTexture);
        mRenderTexture.Return();
        mRenderTexture = null;
    }
}
