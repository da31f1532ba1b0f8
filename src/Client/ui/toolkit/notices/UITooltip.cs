using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// The tooltip next to the pointer, controlled through the static <see cref="Show"/> and <see cref="Hide"/>. To be seen in front of the
/// windows, it needs a panel of a higher depth.
/// </summary>
public sealed partial class UITooltip : ScriptBehaviour
{
    /// <summary>In the order in which they were last enabled or disabled.</summary>
    static readonly List<UITooltip> list = [];

    [Stored] public Camera? uiCamera;
    /// <summary>
    /// The label that shows the text. Without one nothing appears. It needs the pivot TopLeft, and its offset is the margin on all sides.
    /// </summary>
    [Stored] public UILabel? text;
    /// <summary>Made as large as the text and its margins. It needs the pivot TopLeft, and then the position 0, 0.</summary>
    [Stored] public UISprite? background;
    [Stored] public float appearSpeed = 10;
    /// <summary>Scales down to its size while it fades in.</summary>
    [Stored] public bool scalingTransitions = true;

    float mTarget, mCurrent;
    Vector3 mPos;
    Vector2 mSize;
    /// <summary>The object whose tooltip event the text answers. Once it is destroyed, no event hides the text any more.</summary>
    GameObject? explained;

    public static bool isVisible => list.Exists(static tooltip => tooltip.mTarget == 1 && tooltip.Running);

    /// <summary>
    /// Shows a text next to the pointer. The UI needs an object with this component, of which the last one enabled shows it. While none is,
    /// the last one disabled shows the text when it is enabled again.
    /// </summary>
    /// <param name="text">An empty text hides it.</param>
    public static void Show(string? text)
    {
        Hide();
        (list.FindLast(static tooltip => tooltip.Running) ?? list.LastOrDefault())?.SetText(text);
    }
    /// <inheritdoc cref="Show"/>
    public static void ShowText(string? text) => Show(text);
    public static void Hide() => list.ForEach(static tooltip => tooltip.mTarget = 0);

    protected override void OnEnabled() => MoveToEnd();

    protected override void OnDisabled()
    {
        MoveToEnd();
        mTarget = mCurrent = 0;
        SetAlpha(0);
    }

    protected override void OnDestroyed() => list.Remove(this);

    void MoveToEnd()
    {
        list.Remove(this);
        list.Add(this);
    }

    protected override void OnStart()
    {
        mPos = Transform.LocalPosition;
        if (uiCamera == null) uiCamera = PentoTools.FindCameraForLayer(GameObject.Layer);
        SetAlpha(mCurrent);
    }

    protected override void OnUpdate()
    {
        if (explained is not null && explained == null) mTarget = 0;   // it has been destroyed
        if (mCurrent == mTarget) return;
        mCurrent = float.Lerp(mCurrent, mTarget, Math.Min(1, RealTime.deltaTime * appearSpeed));
        if (MathF.Abs(mCurrent - mTarget) < 0.001f) mCurrent = mTarget;
        SetAlpha(mCurrent * mCurrent);
        if (!scalingTransitions) return;
        var corner = new Vector3(mSize.X, -mSize.Y, 0) * 0.25f;
        Transform.LocalPosition = Vector3.Lerp(mPos - corner, mPos, mCurrent);
        Transform.LocalScale = new(1.5f - mCurrent * 0.5f);
    }

    public void SetAlpha(float alpha)
    {
        foreach (var widget in GameObject.GetAllInChildren<UIWidget>(includeInactive: true)) widget.alpha = alpha;
    }

    /// <summary>Shows a text in this tooltip. An empty one hides it.</summary>
    public void SetText(string? words)
    {
        if (text == null || string.IsNullOrEmpty(words))
        {
            mTarget = 0;
            return;
        }
        mTarget = 1;
        explained = UICamera.explained;
        text.text = words;
        text.ProcessText();
        mSize = text.localSize;
        if (background != null)
        {
            // The label's offset from the upper left corner is the margin on all sides.
            var margin = text.Transform.LocalPosition;
            mSize += new Vector2(MathF.Abs(margin.X), MathF.Abs(margin.Y)) * 2;
            background.SetDimensions((int)MathF.Round(mSize.X), (int)MathF.Round(mSize.Y));
        }
        if (uiCamera != null) PlaceBesidePointer(uiCamera);
        Transform.LocalPosition = mPos;
    }

    /// <summary>Puts the upper left corner at the pointer, clamped so that the tooltip stays on the screen.</summary>
    void PlaceBesidePointer(Camera camera)
    {
        var parent = Transform.Parent;
        float depth = camera.WorldToViewport(Transform.Position).Z;
        Vector3 low = ToLocal(camera.ViewportToWorld(new(0, 0, depth))), high = ToLocal(camera.ViewportToWorld(new(1, 1, depth)));
        var place = ToLocal(camera.ScreenToWorld(new(UICamera.lastEventPosition, depth)));
        mPos = new(MathF.Round(MathF.Max(low.X, MathF.Min(place.X, high.X - mSize.X))),
            MathF.Round(MathF.Min(high.Y, MathF.Max(place.Y, low.Y + mSize.Y))), Transform.LocalPosition.Z);

        Vector3 ToLocal(Vector3 world) => parent?.ToLocalPoint(world) ?? world;
    }
}
