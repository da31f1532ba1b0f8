using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A polyline whose segments are each textured with the same atlas sprite. It begins with two points: call <see cref="ClearPos"/> before
/// adding others. Give it a picture with AtlasName and then spriteName. In a panel that clips, its width and height must cover its points, or
/// it may vanish.
/// </summary>
public sealed partial class UILine : UISprite
{
    /// <summary>In the widget's local space. After a change call <see cref="UIWidget.MarkAsChanged"/>.</summary>
    [Stored] public List<Vector3> posList = [Vector3.Zero, Vector3.One];
    [Stored] int mLineWidth = 1;

    /// <summary>In units.</summary>
    public int lineWidth
    {
        get => mLineWidth;
        set
        {
            if (mLineWidth == value) return;
            mLineWidth = value;
            dirty = true;
            MarkAsChanged();
        }
    }

    /// <param name="pos">In the widget's local space.</param>
    public void Add(Vector3 pos)
    {
        posList.Add(pos);
        MarkAsChanged();
    }

    /// <summary>Call <see cref="UIWidget.MarkAsChanged"/> afterwards, which draws the line again.</summary>
    /// <param name="index">0 is the first point.</param>
    public void Remove(int index)
    {
        if (index >= 0 && index < posList.Count) posList.RemoveAt(index);
    }

    public void ClearPos()
    {
        posList.Clear();
        MarkAsChanged();
    }

    internal override void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols)
    {
        if (posList.Count < 2 || mainTexture is not { } texture || GetAtlasSprite() is not { } sprite) return;
        (mOuterUV, mInnerUV) = AreasIn(texture, sprite);
        var quads = new QuadWriter(verts, uvs, cols, drawingColor);
        int start = verts.size;
        for (int i = 1; i < posList.Count; i++)
        {
            Vector3 from = posList[i - 1], to = posList[i];
            var across = Vector3.Cross(Vector3.UnitZ, Vector3.Normalize(to - from)) * mLineWidth * 0.5f;
            if (from != to) quads.Add([from + across, from - across, to - across, to + across], drawingUVs);
        }
        onPostFill?.Invoke(this, start, verts, uvs, cols);
    }

    /// <summary>A line without a picture, at depth 0.</summary>
    public static new UILine Create(GameObject? parent)
    {
        var line = PentoTools.AddChild(parent).Add<UILine>();
        line.Name = "Line";
        return line;
    }
}
