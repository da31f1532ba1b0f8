using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Renders the off-screen content into a render texture, and maps touches on that texture back to the content.
partial class UIScrollViewSystem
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
    int scrollIndex;

    bool mBInit;
    int initFrameCount;
    float cameraOrthographicSize = 1;

    /// <summary>The viewport, which moves over the content and carries both cameras.</summary>
    Transform mClipTrans = null!;
    UIWidget mClipWidget = null!;
    /// <summary>The viewport's position at scroll offset 0.</summary>
    Vector3 mOriClipStartPos;
    Camera mCamera = null!;
    RenderTexture? mRenderTexture;
    /// <summary>Used only for raycasts. It is offset from the content as the UI camera is from the target texture.</summary>
    Camera touchRaycastCam = null!;
    UICamera uiCamera = null!;

    /// <summary>The transform version for which the cameras were last fitted.</summary>
    int seenTransformVersion;
    bool isTextureSizeCurrent;

    /// <summary>The widget that shows the render texture. Another widget of the same size may replace it.</summary>
    public UITexture? targetTexture
    {
        get;
        set
        {
            if (value == null || value == field) return;
            if (field != null && mRenderTexture is not null)
            {
                value.mainTexture = mRenderTexture;
                value.uvRect = field.uvRect;
                uiCamera.shownOn = value;
                field.mainTexture = null;
            }
            field = value;
            seenTransformVersion = 0;
        }
    }

    /// <summary>The viewport's rectangle in world space.</summary>
    public Rect ClipRange
    {
        get
        {
            if (!mBInit) return default;
            var corners = mClipWidget.worldCorners;
            return Rect.Between(corners[0].AsVector2(), corners[2].AsVector2());
        }
    }

    void TakeSlot()
    {
        if (freeIndex.Count == 0)
            for (int i = 0; i < Slots; i++) freeIndex.Add(i);
        scrollIndex = freeIndex[^1];
        freeIndex.RemoveAt(freeIndex.Count - 1);
        slotUsers[scrollIndex]++;
    }

    /// <summary>With more lists than slots, lists share one. It is free when the last of them is destroyed.</summary>
    void ReturnSlot()
    {
        if (--slotUsers[scrollIndex] == 0 && !freeIndex.Contains(scrollIndex)) freeIndex.Add(scrollIndex);
    }

    /// <summary>False while there is no UI camera yet.</summary>
    bool Initialize()
    {
        if (UICamera.mainCamera is null || UIRoot.list.Count == 0) return false;
        mBInit = true;
        int layer = Layers.Find("UI") is >= 0 and var ui ? ui : GameObject.Layer;
        GameObject.Layer = layer;
        refPanel = mPanel;
        float depth = SlotDepth * scrollIndex, aside = -OffscreenDistance * UIRoot.list[0].activeHeight;
        Transform.LocalPosition += new Vector3(0, 0, depth);
        mOriClipStartPos = IsHorizontal ? new(0, aside, 0) : new(aside, 0, 0);

        mClipWidget = AddPart<UIWidget>("clipWidget");
        (mClipWidget.width, mClipWidget.height) = ((int)viewSize.X, (int)viewSize.Y);
        mClipTrans = mClipWidget.Transform;

        // The texture widget stays at the Z of the other widgets, not in the list's slot.
        var output = targetTexture = AddPart<UITexture>("renderTexture");
        output.Transform.LocalPosition = new(0, 0, -depth);
        (output.width, output.height) = (mClipWidget.width, mClipWidget.height);
        if (mOpenBorderTransparent) ApplyBorder();
        else output.shader = ResCommon.FindShader("Unlit/CameraRender");

        AddCameras(layer);
        PositionViewport();
        if (cellDefaultSize == Vector2.Zero && templateObj?.Get<UIWidget>() is { } widget) cellDefaultSize = new(widget.width, widget.height);
        initFrameCount = Time.Frame;
        cells.InvalidateLayout();
        FitCameras();
        ResizeRenderTexture();
        return true;
    }

    T AddPart<T>(string name) where T : Component, new()
    {
        var part = PentoTools.AddChild(GameObject);
        part.Name = name;
        return part.Add<T>();
    }

    void AddCameras(int layer)
    {
        var raycastObject = PentoTools.AddChild(mClipTrans.GameObject);
        raycastObject.Name = "touchRaycastCam";
        raycastObject.Active = false;
        touchRaycastCam = raycastObject.Add<Camera>();
        touchRaycastCam.Depth = RaycastCameraDepth;
        touchRaycastCam.LayerMask = 0;
        SetUpProjection(touchRaycastCam);

        var eye = PentoTools.AddChild(mClipTrans.GameObject);
        eye.Name = "renderUICamera";
        mCamera = eye.Add<Camera>();
        mCamera.Depth = RenderCameraDepth;
        mCamera.LayerMask = 1 << layer;
        mCamera.Clear = ClearMode.Color;
        mCamera.Background = default;
        SetUpProjection(mCamera);
        uiCamera = eye.Add<UICamera>();
        uiCamera.inputCamera = touchRaycastCam;
        uiCamera.shownOn = targetTexture;
    }

    void SetUpProjection(Camera camera)
    {
        camera.Orthographic = true;
        camera.OrthographicSize = cameraOrthographicSize;
        // The slots are spaced in UI units and the clip planes in world units: with a small scale the next slot is near.
        float toNextSlot = Math.Abs(SlotDepth * Transform.LossyScale.Z);
        float reach = Math.Clamp(toNextSlot * 0.9f, MinSize, CameraReach);
        (camera.Near, camera.Far) = (-reach, reach);
    }

    /// <summary>Refits the cameras when the list has moved or been scaled, as it is while its window animates.</summary>
    void FollowOnScreen()
    {
        if (Transform.Version != seenTransformVersion)
        {
            FitCameras();
            isTextureSizeCurrent = false;
        }
        else if (!isTextureSizeCurrent) ResizeRenderTexture();
    }

    void AdaptToScreen()
    {
        seenTransformVersion = 0;
        Refresh();
    }

    void FitCameras()
    {
        if (UICamera.mainCamera is not { } screen) return;
        seenTransformVersion = Transform.Version;
        SetUpProjection(touchRaycastCam);
        SetUpProjection(mCamera);
        var (low, high) = ScreenCorners(screen);
        uiCamera.raycastRect = new(Math.Max(0, low.X), Math.Max(0, low.Y), Math.Max(0, high.X), Math.Max(0, high.Y));
        // The raycast camera is offset from the viewport as the UI camera is from the target texture.
        var eye = mClipTrans.Position + screen.Transform.Position - targetTexture!.Transform.Position;
        touchRaycastCam.Transform.Position = eye with { Z = mClipTrans.Position.Z };
        // At an odd screen size all widgets are drawn with a half-pixel offset.
        mCamera.Transform.Position = mClipTrans.Position + mPanel.drawCallOffset;
        SizeCamera();
    }

    /// <summary>Sizes the camera to the whole render texture, which may be larger than the viewport.</summary>
    void SizeCamera()
    {
        mCamera.OrthographicSize = Math.Max(MinSize, SizeInWorld.Y / 2 / targetTexture!.uvRect.Height);
        EnableCamera();
    }

    /// <summary>Computed from the scale: world corners lose precision as far from the origin as the UI root is.</summary>
    Vector2 SizeInWorld => new Vector2(mClipWidget.width, mClipWidget.height) * mClipTrans.LossyScale.AsVector2();

    /// <summary>The lower left and upper right corner of the target texture, in screen pixels.</summary>
    (Vector2 Low, Vector2 High) ScreenCorners(Camera screen)
    {
        var corners = targetTexture!.worldCorners;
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
        var (low, high) = ScreenCorners(screen);
        int lines = Math.Min(UIRoot.list[0].activeHeight * 2, Screen.Height);
        var size = SizeInWorld / 2 / cameraOrthographicSize * lines;
        var middle = (low + high) / 2 * lines / Screen.Height;
        int width = AlignedPixelSize(size.X, middle.X), height = AlignedPixelSize(size.Y, middle.Y);
        if (width < height) width = height + (height - width) % 2;

        if (mRenderTexture is not { } output || output.Width != width || output.Height != height) AcquireRenderTexture(width, height);
        mRenderTexture!.Filter = lines < Screen.Height ? FilterMode.Bilinear : FilterMode.Point;
        var shown = Vector2.Max(size, new(MinSize)) / new Vector2(width, height);
        targetTexture!.uvRect = new((1 - shown.X) / 2, (1 - shown.Y) / 2, shown.X, shown.Y);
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
        targetTexture!.mainTexture = mRenderTexture;
    }

    void ReleaseRenderTexture()
    {
        if (mRenderTexture is null) return;
        if (mCamera != null) mCamera.Target = null;
        if (targetTexture != null) targetTexture.mainTexture = null;
        mRenderTexture.Return();
        mRenderTexture = null;
    }

    bool mOpenBorderTransparent;
    float mBorderTop, mBorderDown, mBorderLeft, mBorderRigth;

    /// <summary>Fades the list out towards its edges, over these fractions of its height and width.</summary>
    public void OpenBorderTransparent(float top, float down, float left, float right)
    {
        if (targetTexture == null) return;
        mBorderTop = top;
        mBorderDown = down;
        mBorderLeft = left;
        mBorderRigth = right;
        mOpenBorderTransparent = true;
        ApplyBorder();
    }

    void ApplyBorder() => targetTexture!.InitBorderTransparent(mBorderTop, mBorderDown, mBorderLeft, mBorderRigth);
}
