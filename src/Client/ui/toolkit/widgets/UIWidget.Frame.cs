using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// What the panel asks of a widget in each frame. A widget that has not changed answers from a few flags, and one that has
/// only moved or faded keeps its quads and has their places or alphas written again.
/// </summary>
partial class UIWidget
{
    /// <summary>Only the alpha: the colours are written again, nothing is filled.</summary>
    internal bool mAlphaChanged;
    protected internal bool mMoved;
    bool mIsVisibleByPanel = true;
    /// <summary>The final alpha that the quads have, or get with their next update.</summary>
    float mLastAlpha;
    Matrix4x4 mLocalToPanel;
    int seenAlphaVersion = -1;
    /// <summary>The transform's version when the panel last looked; 0 in a new panel.</summary>
    int seenPlace;

    internal virtual bool requireUV2 => false;
    internal virtual bool requireUV3 => false;
    internal virtual bool requireNormal => false;
    /// <summary>For widgets whose vertices have alphas of their own: a change of the widget's alpha fills them anew.</summary>
    internal virtual bool hasOwnAlphas => false;

    /// <summary>Adds the widget's quads: lower left, upper left, upper right, lower right, in its own space.</summary>
    internal virtual void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols) { }
    /// <summary>For widgets that require more streams; those that they don't are null.</summary>
    internal virtual void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols,
        BetterListVector2? uv2s, BetterListVector4? uv3s, BetterListVector3? norms) { }

    internal void UpdateSelf(int frame)
    {
        if (enableFollow) UpdateFollowTarget();
        UpdateRectAnchors(frame);
        OnUpdate();
    }

    /// <summary>
    /// Whether the widget has moved in the world or changed. Its quads only need new places when it has moved within its
    /// panel: a dragged window and a scrolled list move as a whole.
    /// </summary>
    internal bool UpdateTransform()
    {
        if (!mMoved && !mChanged && panel!.widgetsAreStatic) return false;
        int place = cachedTransform.Version;
        if (place == seenPlace) return mMoved || mChanged;

        seenPlace = place;
        var localToPanel = PlaceInPanel();
        // One widget without a place would take its whole draw call out of the picture.
        if (!IsPlace(localToPanel)) localToPanel = default;
        if (localToPanel != mLocalToPanel)
        {
            mLocalToPanel = localToPanel;
            mMoved = true;
        }
        TellOfChange();
        return true;
    }

    static bool IsPlace(in Matrix4x4 m) => float.IsFinite(Vector4.Dot(m.X + m.Y + m.Z + m.W, Vector4.One));

    /// <summary>Worked out from the local places alone, so that it stays the same to the last bit when only the panel moves.</summary>
    Matrix4x4 PlaceInPanel()
    {
        var top = panel!.cachedTransform;
        var place = Matrix4x4.Identity;
        for (var at = cachedTransform; !ReferenceEquals(at, top); at = at.Parent)
        {
            // Moved away from below its panel, it keeps its place in the world until it is told of its new parent.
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

    /// <summary>Brings the quads up to date. True when the draw call has to take them again.</summary>
    internal bool UpdateGeometry(int frame)
    {
        ReChangeAlpha();
        if (!(mChanged || mMoved || mAlphaChanged)) return false;
        bool faded = mAlphaChanged;
        mAlphaChanged = false;

        bool had = geometry.hasVertices;
        if (mChanged)
        {
            mChanged = false;
            if (CanBeFilled)
            {
                if (fillGeometry) Fill();
                if (!geometry.hasVertices) return had;
                Place();
                return true;
            }
            if (had)
            {
                if (fillGeometry) geometry.Clear();
                mMoved = false;
                return true;
            }
        }

        bool written = false;
        if (faded && had)
        {
            WriteAlpha();
            written = true;
        }
        if (mMoved && had)
        {
            Place();
            written = true;
        }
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
            // Half a quad would take the whole draw call with it.
            g.Clear();
            throw;
        }
    }

    /// <summary>Puts the quads where the panel sees them.</summary>
    void Place()
    {
        geometry.ApplyTransform(mLocalToPanel, panel!.generateNormals);
        mMoved = false;
    }

    void WriteAlpha()
    {
        byte alpha = (byte)(Math.Clamp(mLastAlpha, 0, 1) * 255);
        foreach (ref var vertex in geometry.cols.Used) vertex.A = alpha;
    }

    /// <summary>Takes up a changed final alpha. Hot: while no alpha changes anywhere, this is one comparison.</summary>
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
        MarkAsChanged();
    }

    /// <summary>Has the widget filled anew.</summary>
    public virtual void MarkAsChanged()
    {
        if (!WidgetActived) return;
        mChanged = true;
        if (panel != null && fillGeometry && Running) SetDirty();
    }

    /// <summary>Has the draw call take the quads again; a drawable widget without one is given one in the panel's update.</summary>
    internal void SetDirty()
    {
        if (mDrawCall is not null) mDrawCall.isDirty = true;
        else if (isDrawable) panel.OrNull()?.RequestDrawCalls();
    }
}
