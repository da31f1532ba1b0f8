using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Sorts models, effects and skeletal animations between the widgets of a panel. Its own quads are invisible: they only get it a draw call
/// at its depth, whose render queue it passes to the content's materials. A skeletal animation is also clipped by the panel.
/// </summary>
public sealed partial class UIDepthHelper : UIWidget
{
    /// <summary>Large enough that a panel never culls a skeletal animation.</summary>
    const int Everywhere = 20000;
    /// <summary>The variant of a shader that clips is called "Hidden/SHADER 1".</summary>
    const string Clipped = " 1", Hidden = "Hidden/";

    static readonly Vector3[] points =
        [Vector3.Zero, new(-Everywhere, -Everywhere, 0), new(-Everywhere, Everywhere, 0), new(Everywhere, -Everywhere, 0), new(Everywhere, Everywhere, 0)];

    readonly List<Renderer> renderList = [];
    /// <summary>The material copies made for this content, and the material that each replaces.</summary>
    [Stored] List<Material> copies = [], originals = [];

    /// <summary>What had a nearer helper until now. If it is still here in the next update, this one sorts it.</summary>
    readonly List<GameObject> released = [];

    SkeletonRenderer? puppet;
    UIDrawCall? followed;
    /// <summary>The renderers must be collected again.</summary>
    bool mBDirty = true;
    /// <summary>The content's current render queue, -1 for none.</summary>
    int renderQueue = -1;

    /// <summary>
    /// Sets the render queue on the shared materials instead of on copies, which affects their other users too. Only the first material of each
    /// renderer gets it.
    /// </summary>
    [Stored] internal bool isShareMaterial;
    /// <summary>Scripts may set it; it has no effect.</summary>
    public bool isRefreshDrawCall = true;

    internal bool isPuppet => puppet != null;
    internal override WidgetType widgetType => WidgetType.Particle;
    internal override bool needsOwnDrawCall => true;
    /// <summary>The transform's scale belongs to the model and is never converted to a size.</summary>
    private protected override bool HasSizeAsScale => false;

    public override Material? material
    {
        get
        {
            foreach (var renderer in renderList)
                if (renderer != null) return renderer.SharedMaterial.OrNull();
            return null;
        }
    }

    /// <summary>
    /// Draws the models and effects on an object below a panel between its widgets, at the depth of the result. Call it again when
    /// something has been added to the object, when a model there has changed its parts, and when a fade or other effect that it had during
    /// the call is over. The materials are replaced in the next frame: get <see cref="Renderer.Material"/> again after that. Nothing there
    /// fades with the panel: deactivate the object when its window has faded out. GPU-skinned models stay behind the widgets.
    /// A list counts it as content of 100 x 100 units: in lower rows, set its width and height to 2.
    /// </summary>
    /// <param name="isShareMaterial">
    /// Whether to sort the materials themselves, which changes their other users too, instead of copies.
    /// </param>
    public static UIDepthHelper Begin(GameObject obj, bool isShareMaterial)
    {
        var helper = obj.GetOrAdd<UIDepthHelper>();
        helper.isShareMaterial = isShareMaterial;
        helper.mBDirty = true;
        return helper;
    }

    /// <summary>
    /// As <see cref="Begin"/>, for one object that has arrived below it. The others keep the layers and materials that they have got since.
    /// </summary>
    internal void Add(GameObject arrived)
    {
        PentoTools.SetLayer(arrived, GameObject.Layer);
        CollectFrom([arrived]);
    }

    void CollectFrom(IEnumerable<GameObject> content)
    {
        // What hangs on a skeletal animation is sorted by the next helper above.
        if (isPuppet) cachedTransform.Parent?.GameObject.GetInParents<UIDepthHelper>()?.CollectFrom(content);
        if (isPuppet || mBDirty) return;   // the next update collects it with the rest
        Renderer[] renderers = [.. content.SelectMany(static part => part.GetAllInChildren<Renderer>(includeInactive: true))];
        if (!isShareMaterial) CopyMaterials(renderers);
        renderList.AddRange(renderers.Except(renderList));
        renderQueue = -1;
        mChanged = true;
        SetDirty();
    }

    /// <summary>
    /// Removes the component, and gives the content its own materials back, but leaves it on the layer "UI", which the scene's camera does not
    /// show. A model that a script has faded must return to its normal look before, because it cannot do so afterwards.
    /// </summary>
    public static void End(GameObject obj) => DestroyNow(obj.Get<UIDepthHelper>());

    /// <summary>Activates or deactivates all direct children.</summary>
    public void SetEnable(bool isEnable)
    {
        foreach (var child in cachedTransform.Children.ToArray()) child.GameObject.Active = isEnable;
    }

    /// <summary>Has no effect.</summary>
    public void SetRefreshDrawCall(bool isRefresh) => isRefreshDrawCall = isRefresh;

    protected override void OnCreated()
    {
        base.OnCreated();
        canDynamicBatch = false;
        puppet = Get<SkeletonAnimation>();
        if (isPuppet) (mWidth, mHeight) = (Everywhere, Everywhere);
        RestoreMaterials();   // a copied model has the material copies of the other one, which will destroy them
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        renderQueue = -1;
        Init();
        if (isPuppet) puppet!.PuppetShader = material?.Shader;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (isPuppet) puppet!.PuppetShader = null;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (released.Count > 0)
        {
            released.RemoveAll(part => part == null || !part.Transform.IsChildOf(cachedTransform));
            if (released.Count > 0) CollectFrom(released);
            released.Clear();
        }
        if (!mBDirty) return;
        Init();
        mBDirty = false;   // Init has set it
        if (!isShareMaterial && !isPuppet) CopyMaterials(renderList);
        renderQueue = -1;   // new renderers and copies need the queue set again
    }

    /// <summary>
    /// Collects new renderers. Their materials are copied in the next update, when <see cref="Begin"/> has set
    /// <see cref="isShareMaterial"/>.
    /// </summary>
    internal void Init()
    {
        mBDirty = true;
        CollectRenderers();
        if (Layers.Find("UI") is >= 0 and var layer) PentoTools.SetLayer(GameObject, layer);
        onDrawCallChanged = Follow;
        mChanged = true;
        SetDirty();
    }

    void CollectRenderers()
    {
        renderList.RemoveAll(static renderer => renderer == null);
        foreach (var renderer in GameObject.GetAllInChildren<Renderer>(includeInactive: true))
            if (!renderList.Contains(renderer)) renderList.Add(renderer);
    }

    /// <summary>
    /// False for a renderer that has left, or that a nearer helper sorts. That of a skeletal animation sorts nothing but the animation.
    /// </summary>
    bool Sorts(Renderer renderer)
    {
        for (var at = renderer.Transform; at != cachedTransform; at = at.Parent)
        {
            if (at is null) return false;
            if (at.GameObject.Get<UIDepthHelper>() is not { Enabled: true }) continue;
            if (at == renderer.Transform || at.GameObject.Get<SkeletonAnimation>() is null) return false;
        }
        return true;
    }

    /// <summary>Makes one copy of each material for all of these renderers that have it. A later call makes new copies.</summary>
    void CopyMaterials(IEnumerable<Renderer> renderers)
    {
        int known = copies.Count;
        ReplaceMaterials(renderers.Where(renderer => renderer != null && Sorts(renderer)), source =>
        {
            if (source == null || copies.Contains(source)) return source;
            int at = originals.IndexOf(source, known);
            if (at >= 0) return copies[at];
            originals.Add(source);
            copies.Add(new Material(source) { RenderQueue = source.Queue });
            return copies[^1];
        });
    }

    void Follow(UIDrawCall? drawCall)
    {
        StopFollowing();
        renderQueue = -1;
        if (drawCall is null) return;
        followed = drawCall;
        if (!isPuppet) drawCall.DisableMeshRenderer();   // a skeletal animation learns its clip region when the draw call renders
        drawCall.onClipChanged = ClipPuppet;
        drawCall.onRenderQueueChanged = SetContentRenderQueue;
        SetContentRenderQueue(drawCall.renderQueue);
    }

    /// <summary>Unsubscribes from the draw call, which other widgets may go on using.</summary>
    void StopFollowing()
    {
        if (followed.OrNull() is { } before)
        {
            before.onClipChanged = null;
            before.onRenderQueueChanged = null;
            if (!isPuppet) before.EnableMeshRenderer();
        }
        followed = null;
    }

    void SetContentRenderQueue(int queue)
    {
        if (queue == renderQueue) return;
        renderQueue = queue;
        if (isPuppet)
        {
            puppet!.renderQueue = queue;
            puppet.UpdateMaterialProp();
        }
        else Sort(queue);
    }

    /// <summary>Null gives the materials their shaders' queues.</summary>
    void Sort(int? queue)
    {
        int?[] earlier = [.. copies.Select(static copy => copy.RenderQueue)];
        var withNearerHelper = renderList.Where(renderer => renderer != null && renderer.Transform.IsChildOf(cachedTransform) && !Sorts(renderer));
        // Also those that nothing wears now: a faded model returns to them.
        foreach (var copy in copies.Except(withNearerHelper.SelectMany(static renderer => renderer.SharedMaterials))) Move(copy);
        foreach (var renderer in renderList)
        {
            if (renderer == null || !Sorts(renderer)) continue;
            if (isShareMaterial) Move(renderer.SharedMaterial);
            else
                foreach (var own in renderer.SharedMaterials)
                    if (own != null && earlier.Contains(own.RenderQueue)) Move(own);   // painted and faded models have copies of the copies
        }

        void Move(Material? own)
        {
            if (own != null) own.RenderQueue = queue;
        }
    }

    /// <summary>Passes the panel's clip region to the skeletal animation, in the skeleton's local space.</summary>
    void ClipPuppet()
    {
        if (!isPuppet || panel == null || followed == null) return;
        puppet!.cliped = followed.isClipped;
        if (puppet.cliped)
        {
            var region = panel.drawCallClipRange;
            var softness = panel.clipSoftness;
            var pose = CalculateLocalToPanel();
            // The shader turns first and scales then; a mirrored figure has a negative width.
            float height = new Vector2(pose.M12, pose.M22).Length();
            float sin = pose.M12 / height, cos = pose.M22 / height;
            float width = pose.M11 * cos - pose.M21 * sin;
            puppet.ClipRange0 = new(-(region.X - pose.M41) / region.Z, -(region.Y - pose.M42) / region.W, width / region.Z, height / region.W);
            puppet.ClipArgs0 = new(softness.X > 0 ? region.Z / softness.X : 1000, softness.Y > 0 ? region.W / softness.Y : 1000, sin, cos);
        }
        if (puppet.PuppetShader is { } shader && shader.Name.EndsWith(Clipped, StringComparison.Ordinal) != puppet.cliped)
            puppet.PuppetShader = FindVariant(shader, puppet.cliped) ?? shader;
        puppet.renderQueue = followed.renderQueue;
        puppet.UpdateMaterialProp();
    }

    static Shader? FindVariant(Shader shader, bool clipped) =>
        ResCommon.FindShader(clipped ? Hidden + shader.Name + Clipped : shader.Name[..^Clipped.Length].Replace(Hidden, ""));

    internal override void OnFill(BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols)
    {
        var unseen = new Color32(255, 255, 255, 0);
        if (!isPuppet)
        {
            for (int i = 1; i <= 4; i++) Add(new Vector3(i * 0.0001f), Vector2.Zero);
            return;
        }
        const float Near = 0.001f;
        foreach (var point in points)
        {
            Add(point - new Vector3(0, Near, 0), new(0, 0));
            Add(point - new Vector3(Near, 0, 0), new(0, 1));
            Add(point + new Vector3(0, Near, 0), new(1, 1));
            Add(point + new Vector3(Near, 0, 0), new(1, 1));
        }

        void Add(Vector3 place, Vector2 uv)
        {
            verts.Add(place);
            uvs.Add(uv);
            cols.Add(unseen);
        }
    }

    /// <summary>Its quads stay invisible whatever the panel's alpha.</summary>
    internal override bool hasOwnAlphas => true;

    protected override void OnRelease()
    {
        StopFollowing();
        if (!isShareMaterial) Sort(null);   // for painted models, which keep their copies
        foreach (var copy in RestoreMaterials()) DestroyNow(copy);
        cachedTransform.Parent?.GameObject.GetInParents<UIDepthHelper>()?.released.Add(GameObject);
    }

    /// <summary>
    /// Gives the renderers their original materials back. If an original is destroyed, they keep the copy. Returns the other copies.
    /// </summary>
    List<Material> RestoreMaterials()
    {
        if (copies.Count == 0) return [];
        CollectRenderers();
        var unused = copies.ToList();
        ReplaceMaterials(renderList, used =>
        {
            int at = used is null ? -1 : copies.IndexOf(used);
            if (at < 0) return used;
            if (originals[at] != null) return originals[at];
            unused.Remove(used!);
            return used;
        });
        copies.Clear();
        originals.Clear();
        return unused;
    }

    static void ReplaceMaterials(IEnumerable<Renderer> renderers, Converter<Material?, Material?> replace)
    {
        foreach (var renderer in renderers)
            if (renderer != null) renderer.SharedMaterials = Array.ConvertAll(renderer.SharedMaterials, replace);
    }
}
