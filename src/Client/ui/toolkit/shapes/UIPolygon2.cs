using Client.Script;
using System.Numerics;
using EbonEngine;
using Scripting;

namespace Client.Toolkit;

/// <summary>An arbitrary quad, textured with an atlas sprite or filled with the widget's colour.</summary>
[Requires<MeshFilter>, Requires<MeshRenderer>]
public sealed partial class UIPolygon2 : UIWidget, IAtlasUser
{
    /// <summary>Only holds the material. It has no mesh: the panel batches the quad like any other widget's.</summary>
    MeshRenderer render => field ??= Get<MeshRenderer>()!;
    [Stored] string mAtlasName = "", spriteName = "";
    [Stored] Vector3[] vertex = [];
    Vector2[] uv = [];
    UIAtlas? atlas;
    bool mDirty;

    /// <summary>Called without arguments when the atlas has loaded.</summary>
    public LuaFunction? ResLoadCallback { get; set => LuaScriptMgr.Replace(ref field, value); }

    internal override WidgetType widgetType => WidgetType.Polygon;

    [HideFromLua]
    public override Material? material => render.SharedMaterial.OrNull();
    [HideFromLua]
    public override Texture? mainTexture => material.OwnTexture();

    /// <summary>
    /// A shape without a picture until <see cref="SetRes"/>. Null for fewer than three points. Only a shape of exactly four is drawn.
    /// </summary>
    /// <param name="name">The object's name.</param>
    /// <param name="points">
    /// Units from the object's centre, from the picture's lower left corner to the upper left, upper right and lower right.
    /// </param>
    public static UIPolygon2? Create(string name, GameObject? parent, List<Vector2> points) => Create(name, parent, points.ToArray());
    /// <inheritdoc cref="Create(string, GameObject, List{Vector2})"/>
    public static UIPolygon2? Create(string name, GameObject? parent, Vector2[] points)
    {
        if (points.Length < 3) return null;
        var child = PentoTools.AddChild(parent);
        child.Name = name;
        child.Add<MeshFilter>();
        child.Add<MeshRenderer>().SharedMaterial = new Material(ResCommon.FindShader("J/Default"));
        var polygon = child.Add<UIPolygon2>();
        polygon.vertex = Array.ConvertAll(points, static point => new Vector3(point, 0));
        polygon.uv = new Vector2[points.Length];
        (polygon.mWidth, polygon.mHeight) = UIPolygon.SizeAround(points);
        return polygon;
    }

    /// <summary>The shape is hidden until its atlas has loaded.</summary>
    /// <param name="atlasName">Its name in "gui/Atlas".</param>
    public void SetRes(string atlasName, string spriteName)
    {
        if (mAtlasName != atlasName) UISprite.ReduceAtlasCountHandler?.Invoke(this, mAtlasName);
        mAtlasName = atlasName ?? "";
        this.spriteName = spriteName ?? "";
        if (vertex.Length != 4) return;
        mDirty = true;
        render.Enabled = false;
        MarkAsChanged();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        uv = new Vector2[vertex.Length];
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (mAtlasName.Length > 0 && spriteName.Length > 0) InitAtlas();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (mDirty) InitAtlas();
    }

    void InitAtlas()
    {
        mDirty = false;
        if (mAtlasName.Length == 0) return;
        Take(Ask(() =>
        {
            if (this != null) Take(Ask(null));
        }));

        UIAtlas? Ask(voidDelegate? loaded) => ResCommon.instance.getAtlas?.Invoke(GameObject, mAtlasName, loaded, false).OrNull();
    }

    bool IAtlasUser.UsesAtlas(string name) => name == mAtlasName;
    void IAtlasUser.RequestAtlasAgain() => mDirty = true;

    void Take(UIAtlas? found)
    {
        if (found is null) return;
        atlas = found;
        ResLoadCallback?.Call();
        if (vertex.Length != 4 || atlas.texture is not { } texture || atlas.GetSprite(spriteName) is not { } sprite) return;
        var area = PentoMath.ConvertToTexCoords(new(sprite.x, sprite.y, sprite.width, sprite.height), texture.Width, texture.Height, needWepbScale: true);
        uv = [new(area.X, area.Y), new(area.X, area.Top), new(area.Right, area.Top), new(area.Right, area.Y)];
        render.SharedMaterial = atlas.spriteMaterial;
        render.Enabled = true;
        MarkAsChanged();
        RebindPanel();
    }

    internal override void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols)
    {
        if (!render.Enabled) return;
        if (atlas == null && material is { } own) own.Color = color;
        Color32 shown = color with { A = finalAlpha };
        // A shape of other than four points gets unequal counts, with which its draw call stays empty.
        for (int i = 0; i < 4; i++) cols.Add(shown);
        for (int i = 0; i < vertex.Length; i++)
        {
            verts.Add(vertex[i]);
            uvs.Add(uv[i]);
        }
    }

    protected override void OnRelease() => ResLoadCallback = null;
}
