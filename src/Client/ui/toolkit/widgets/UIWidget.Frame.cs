using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// The widget's part of the panel update. An unchanged widget costs a few flag tests; one that has only moved or faded keeps its quads and
/// rewrites their positions or alphas. Three flags say what is left to do: <see cref="UIRect.mChanged"/> fills the quads again,
/// <see cref="mMoved"/> transforms them, and <see cref="mAlphaChanged"/> writes their alphas. Any change may set them, at any time;
/// only <see cref="UpdateGeometry"/> clears them.
/// </summary>
partial class UIWidget
{
    /// <summary>Only the alpha has changed: the vertex colours are rewritten without a refill.</summary>
    internal bool mAlphaChanged;
    protected internal bool mMoved;
    bool mIsVisibleByPanel = true;
    /// <summary>The final alpha that the quads have, or get with their next update.</summary>
    float mLastAlpha;
    Matrix4x4 mLocalToPanel;
    int seenAlphaVersion = -1;
    /// <summary>The transform's version at the last panel update; 0 in a new panel.</summary>
    int seenTransformVersion;

    internal virtual bool requireUV2 => false;
    internal virtual bool requireUV3 => false;
    internal virtual bool requireNormal => false;
    /// <summary>True if the vertices have individual alphas, so that an alpha change needs a refill.</summary>
    internal virtual bool hasOwnAlphas => false;

    /// <summary>Adds the widget's quads in its local space: lower left, upper left, upper right, lower right.</summary>
    internal virtual void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols) { }
    /// <summary>For widgets that require more vertex streams; the others are null.</summary>
    internal virtual void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols,
        BetterListVector2? uv2s, BetterListVector4? uv3s, BetterListVector3? norms) { }

    internal void UpdateSelf(int frame)
    {
        if (enableFollow) UpdateFollowTarget();
        UpdateRectAnchors(frame);
        OnUpdate();
    }

    /// <summary>
    /// Whether the widget has moved in world space or changed. Its vertices are transformed again only if it has moved within its panel, so
    /// a dragged window or a scrolled list costs no vertex work.
    /// </summary>
    internal bool UpdateTransform()
    {
        if (!mMoved && !mChanged && panel!.widgetsAreStatic) return false;
        int version = cachedTransform.Version;
        if (version == seenTransformVersion) return mMoved || mChanged;

        seenTransformVersion = version;
        var localToPanel = CalculateLocalToPanel();
        // A non-finite matrix would corrupt the bounds of the whole draw call.
        if (!IsFinite(localToPanel)) localToPanel = default;
        if (localToPanel != mLocalToPanel)
        {
            mLocalToPanel = localToPanel;
            mMoved = true;
        }
        RaiseChanged();
        return true;
    }

    static bool IsFinite(in Matrix4x4 m) => float.IsFinite(Vector4.Dot(m.X + m.Y + m.Z + m.W, Vector4.One));

    /// <summary>Computed from local transforms only, so that it stays bit-identical when only the panel moves.</summary>
    private protected Matrix4x4 CalculateLocalToPanel()
    {
        var top = panel!.cachedTransform;
        var place = Matrix4x4.Identity;
        for (var at = cachedTransform; !ReferenceEquals(at, top); at = at.Parent)
        {
            // Reparented out of its panel: it keeps its world position until ParentHasChanged is called.
            if (at is null) return cachedTransform.LocalToWorld * top.WorldToLocal;
            var local = Matrix4x4.CreateScale(at.LocalScale) * Matrix4x4.CreateFromQuaternion(at.LocalRotation);
            local.Translation = at.LocalPosition;
            place *= local;
        }
        return place;
    }

    /// <summary>Only the panel's update decides this (<c>UIPanel.UpdateWidget</c>).</summary>
    internal void UpdateVisibility(bool byPanel)
    {
        if (mIsVisibleByPanel == byPanel) return;
        mIsVisibleByPanel = byPanel;
        mChanged = true;
    }

    /// <summary>Brings the quads up to date. True when the draw call must copy them again.</summary>
    internal virtual bool UpdateGeometry()
    {
        ReChangeAlpha();
        if (!(mChanged || mMoved || mAlphaChanged)) return false;
        bool faded = mAlphaChanged;
        mAlphaChanged = false;

        if (mChanged)
        {
            mChanged = false;
            // Asked of the draw call, because other code may have emptied the geometry that it shows.
            bool isDrawn = mDrawCall is not null;
            bool isFilled = CanBeFilled;
            if (fillGeometry && isFilled) Fill();
            else if (fillGeometry) geometry.Clear();
            mMoved = false;
            if (!isFilled || !geometry.hasVertices) return isDrawn;
            TransformVertices();
            return true;
        }

        bool written = geometry.hasVertices;
        if (written && faded) WriteAlpha();
        if (written && mMoved) TransformVertices();
        mMoved = false;
        return written;
    }

    /// <summary>Neither transparent nor culled at the panel's last update.</summary>
    bool IsShown => mIsVisibleByPanel && mLastAlpha > 0;

    bool CanBeFilled => IsShown && widgetType != WidgetType.Widget && shader != null;

    void Fill()
    {
        var g = geometry;
        g.Clear();
        bool uv2 = requireUV2, uv3 = requireUV3, normal = requireNormal;
        try
        {
            if (uv2 || uv3 || normal) OnFill(g.verts, g.uvs, g.cols, uv2 ? g.uv2s : null, uv3 ? g.uv3s : null, normal ? g.norms : null);
            else OnFill(g.verts, g.uvs, g.cols);
        }
        catch
        {
            // An incomplete quad would invalidate the whole draw call.
            g.Clear();
            throw;
        }
    }

    /// <summary>Transforms the vertices to panel space.</summary>
    void TransformVertices() => geometry.ApplyTransform(mLocalToPanel, panel!.generateNormals);

    void WriteAlpha()
    {
        byte alpha = (byte)(Math.Clamp(mLastAlpha, 0, 1) * 255);
        foreach (ref var vertex in geometry.cols.Used) vertex.A = alpha;
    }

    /// <summary>Picks up a changed final alpha. Hot: while no alpha changes anywhere, this is one comparison.</summary>
    internal void ReChangeAlpha()
    {
        if (seenAlphaVersion == AlphaVersion) return;
        seenAlphaVersion = AlphaVersion;
        float now = CalculateFinalAlpha();
        if (now == mLastAlpha) return;
        bool appearsOrVanishes = now == 0 || mLastAlpha == 0;
        mLastAlpha = now;
        if (appearsOrVanishes || hasOwnAlphas) mChanged = true;
        else mAlphaChanged = true;
    }

    public override void FieldsChanged()
    {
        base.FieldsChanged();
        waitsForOthers = false;   // writing the colour shows a label that still waits, and it may be among the fields
        MarkAsChanged();
    }

    /// <summary>Schedules a rebuild of the geometry.</summary>
    public virtual void MarkAsChanged()
    {
        if (!WidgetActived) return;
        mChanged = true;
        if (panel != null && fillGeometry && Running) SetDirty();
    }

    /// <summary>Marks the draw call dirty; a drawable widget without one gets one in the panel's update.</summary>
    internal void SetDirty()
    {
        if (mDrawCall is not null) mDrawCall.isDirty = true;
        else if (isDrawable) panel.OrNull()?.RequestDrawCalls();
    }
}
