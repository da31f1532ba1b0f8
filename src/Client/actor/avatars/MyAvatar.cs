using System.Numerics;
using Client.Core;
using Client.Render;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// Shows a model inside the UI. <see cref="AvatarManager.CreateAvatar"/> makes one: the model stands in a slot of the manager on the layer
/// "Avatar", cameras render it into a texture, and a sprite shows that texture. This class binds the model and forwards the rest to its parts.
/// The model stays with its owner, who may destroy it at any time.
/// </summary>
public sealed class MyAvatar
{
    /// <summary>
    /// Pressing and releasing the sprite both call the scripts' "OverallOnClickCall". Set it to false in a game without that function.
    /// </summary>
    public bool isReaponseClose = true;
    internal int positionIndex;

    readonly bool mUseHDR;
    /// <summary>Carries the atlas, and is the parent of all cameras.</summary>
    readonly GameObject mAtlasGameObject = new("AvatarObject") { KeptAcrossScenes = true };
    readonly AvatarDisplay display;
    readonly AvatarView view;

    ModelData? mEntity;
    int mEntityId;
    GameObject? mGameObj;
    /// <summary>The world angles of what the avatar shows, for the model's next object.</summary>
    Vector3 mCurRotate;
    bool mCanRotate;
    string mCurPlayAnimName = "";
    /// <summary>The cameras had nothing in view in the last frame, so the texture is blank.</summary>
    bool wasEmpty;

    internal MyAvatar(ModelData entity, Vector3 pos, int width, int height, float orsize, bool use3DCamera, bool useHDR, float scale)
    {
        mEntityId = entity.GetId();
        mObjPos = pos;
        mUseHDR = useHDR;
        view = new(mAtlasGameObject.Transform, new(width, height, scale), orsize * 3, use3DCamera);
        display = new(mAtlasGameObject.Add<UIAtlas>(), view);
        Effects = new(this, view);
        InitAvatar(entity);
    }

    internal AvatarEffects Effects { get; }
    /// <summary>The slot's world position.</summary>
    internal Vector3 mObjPos { get; }
    /// <summary>Null once the model has been destroyed, even if the pool has given the same object to another entity.</summary>
    internal ModelData? Model => mEntity?.GetId() == mEntityId ? mEntity : null;
    /// <summary>Null from when the model loses the bound object until <see cref="RefreshAvatar"/>.</summary>
    internal GameObject? Shown => Model?.GetInstance().InstanceObject is { } go && go == mGameObj ? go : null;

    bool IsDestroyed => mAtlasGameObject == null;

    // The model

    /// <summary>Shows the model's present object; call it after a change of clothes or of the mount. False when the model is gone.</summary>
    public bool RefreshAvatar()
    {
        if (IsDestroyed || ModelDataManager.Instance.GetModelData(mEntityId) is not { } entity) return false;
        bool hasNewObject = Shown is null;
        entity.Placement.TurnTarget.StandUpright();
        InitAvatar(entity);
        if (hasNewObject) entity.SetRotateByEuler(mCurRotate);
        SetAvatarAnimation(mCurPlayAnimName, PlayMode.Loop);
        return true;
    }

    /// <summary>
    /// Shows another model, whose real object must have arrived. The previous one stays in the slot until its owner moves, hides or
    /// destroys it.
    /// </summary>
    public void ChangeModel(ModelData? newEntity)
    {
        if (IsDestroyed) return;
        if (newEntity?.GetInstanceObj() is null)
        {
            JLog.LogWarningOrError("Change avatar model failed, new modeldata have not ready!");
            return;
        }
        Effects.ReleaseModel();
        mEntityId = newEntity.GetId();
        mCurPlayAnimName = "";
        mCurRotate = Vector3.Zero;
        InitAvatar(newEntity);
    }

    /// <summary>
    /// Only for a model whose object has an <see cref="Animation"/> component besides its animator: plays a clip, and again after
    /// <see cref="RefreshAvatar"/>. For all others it does nothing and gives false: call <see cref="ModelData.SetAnimation"/>.
    /// </summary>
    public bool SetAvatarAnimation(string aniName, PlayMode mode)
    {
        if (Shown?.Get<Animation>() is null) return false;
        Model!.SetAnimation(aniName, mode, EAnimCrossFadeType.Default, 0);
        mCurPlayAnimName = aniName;
        return true;
    }

    void InitAvatar(ModelData entity)
    {
        if (entity.GetInstance().InstanceObject is not { } go) return;
        mEntity = entity;
        mGameObj = go;
        Hierarchy.SetLayer(entity.GetRootObj() ?? go, CommonConst.AvatarLayer);
        entity.SetPosition(mObjPos);
        foreach (var skin in go.GetAllInChildren<SkinnedMeshRenderer>())
            if (skin.Quality == 1) skin.Quality = 2;   // bones per vertex: the model is seen close up

        var mountPosition = entity.GetMountGameObjectPosition();
        if (display.TryCreateMaterial()) view.InitCamera(mountPosition != Vector3.Zero ? mountPosition : go.Transform.Position);
        Effects.BindModel();
    }

    // The sprite

    /// <summary>Sizes the sprite and makes it touchable. It shows the avatar after <see cref="CreateAvatarPreview"/>.</summary>
    /// <param name="isDrag">
    /// Dragging turns the model. This replaces the listener's native press and drag handlers. The model's <c>SetRotateByEuler(Vector3.zero)</c>
    /// and then <c>RefreshDir()</c> undo the player's turns: call them before <see cref="ModelData.SmoothDir(float)"/>, or the heading is wrong.
    /// </param>
    public UIAtlas? SetUiSprite(UISprite? uiSprite, bool isDrag)
    {
        if (uiSprite == null)
        {
            JLog.LogWarningOrError("Create avatar failed, uiSprite is null");
            return null;
        }
        if (IsDestroyed) return null;
        var atlas = display.Bind(uiSprite);
        if (isDrag) display.Listen(OnPress, OnDrag);
        return atlas;
    }

    /// <summary>Shows the avatar on the sprite, after <see cref="SetUiSprite"/>. Other sprites may show it too, and keep their size.</summary>
    public void CreateAvatarPreview(UISprite? uiSprite) => display.Show(uiSprite);
    /// <summary>Sets the touchable area of the sprite, in UI units from its centre.</summary>
    public void SetBoxColliderInfo(Vector3 center, Vector3 size) => display.SetColliderBox(center, size);
    /// <summary>The sprite's, after <see cref="SetUiSprite"/>.</summary>
    public UIEventListener? GetEventListener() => display.Listener;

    /// <summary>The sprite calls it if dragging turns the model. <see cref="OnDrag"/> works between a press and a release.</summary>
    public void OnPress(GameObject? go, bool pressed)
    {
        if (isReaponseClose) LuaScriptMgr.Instance.CallLuaFunction("OverallOnClickCall", Shown);
        mCanRotate = pressed;
    }

    /// <summary>One degree for each screen pixel dragged sideways.</summary>
    public void OnDrag(GameObject? go, Vector2 delta)
    {
        if (mCanRotate && Shown is not null) Model!.SetRotateZ(-delta.X);
    }

    // Display modes. They share one material, so each replaces the others.

    /// <summary>A silhouette in the sprite's colour.</summary>
    public bool ShowSingleColor { set => display.SetSingleColor(value); }

    /// <summary>A hard line around the model.</summary>
    /// <param name="outLineScale">The outline's width and height in pixels of the render texture.</param>
    /// <param name="outlineThreshold">The alpha above which a pixel belongs to the outlined shape, such as 0.5.</param>
    public void OpenModelOutLine(bool open, Color outLineColor, Vector2 outLineScale, float outlineThreshold) =>
        display.SetOutline(open, outLineColor, outLineScale, outlineThreshold);

    /// <summary>Fades the image out towards its edges, each over a fraction of its size from 0 to 1.</summary>
    public void OpenBorderTransparent(bool open, float top, float down, float left, float right) => display.SetBorder(open, new(left, right, down, top));

    // The camera

    public Camera? GetAvatarCamera() => view.Camera;
    /// <summary>
    /// Adds anti-aliasing, bloom and colour grading to the avatar's camera, unless they are there. Only the grading is off at first.
    /// </summary>
    public LutMapping? GetImageEffect() => view.Camera?.GameObject.GetOrAdd<LutMapping>();
    public bool IsUseHDR() => mUseHDR;

    /// <param name="offset">
    /// From the camera's first position, 1 above the model's feet and 10 in front of it. There the feet are in the middle of the picture.
    /// </param>
    public void SetCameraPosition(Vector3 offset)
    {
        view.MoveCamera(offset);
        Effects.FollowMainCamera();
    }

    /// <inheritdoc cref="SetCameraPosition"/>
    /// <param name="eulerAngle">Degrees, at first 5, 180, 0.</param>
    /// <param name="farclip">Units, at first 200.</param>
    public void SetCameraArg(Vector3 offset, Vector3 eulerAngle, float farclip)
    {
        view.Camera?.Transform.LocalEulerAngles = eulerAngle;
        view.Camera?.Far = farclip;
        SetCameraPosition(offset);
    }

    /// <summary>While it is inactive no camera renders, and the sprite keeps the last image.</summary>
    public void SetActive(bool flag)
    {
        // Cameras of equal depth render in the order in which they were enabled, and the bloom mask must precede the main camera.
        Effects.SetActive(flag);
        view.Camera?.Enabled = flag;
    }

    /// <summary>Once per frame. The first frame with nothing in view clears the texture; later ones render nothing.</summary>
    internal void OnLateUpdate()
    {
        if (Shown is not null) mCurRotate = Model!.Placement.TurnTarget.UprightRotation.ToEuler();
        if (view.Camera is not { Enabled: true } main) return;
        bool empty = !main.SeesAnyRenderer() && !Effects.MirrorSeesAnyRenderer();
        bool skip = empty && wasEmpty;
        wasEmpty = empty;
        if (skip == main.Skipped) return;
        main.Skipped = skip;
        Effects.SetSkipped(skip);
    }

    /// <summary>Switches to a half-float render texture, if the device has them.</summary>
    public void ReCreateHDRFullTexture()
    {
        if (HardWareQuality.supportRenderTextureARGBHalf) view.UseHalfFloats();
    }

    // Effects. Opening one that is open changes nothing: close it first to change its values.

    /// <summary>Shows the model's reflection in a floor. While it is open, another call changes nothing.</summary>
    /// <param name="mirrorPlaneOffset">The floor's height above the model's feet.</param>
    /// <param name="openClip">Leaves out what lies below the mirror.</param>
    /// <param name="fadeout">Fades the reflection. Without it, the last two numbers have no effect.</param>
    /// <param name="useWorldPosForFade">Has no effect.</param>
    /// <param name="fadeLength">Units above the model's feet at which the reflection has faded out; above 0.</param>
    /// <param name="mirrorAlpha">The reflection's strength at the feet, from 0 to 1.</param>
    /// <param name="alwaysUpdate">Rebuilds an open mirror with these values.</param>
    public void SetOpenMirror(bool open, float mirrorPlaneOffset, bool openClip, bool fadeout, bool useWorldPosForFade,
        float fadeLength, float mirrorAlpha, bool alwaysUpdate = false) =>
        Effects.SetOpenMirror(open, new(mirrorPlaneOffset, openClip, fadeout, fadeLength, mirrorAlpha), alwaysUpdate);

    /// <summary>Shows the model's shadow on the floor. While it is open, another call changes nothing.</summary>
    /// <param name="shadowColor">Its alpha is the shadow's strength.</param>
    /// <param name="lightDir">x, y, z point to the light; the fourth number has no effect.</param>
    /// <param name="shadowFallOff">The fraction of its opacity that the shadow loses per world unit.</param>
    /// <param name="useWorldPosForFallOff">Measures that distance from the slot, instead of along the shadow.</param>
    public void SetOpenShadow(bool open, Color shadowColor, Vector4 lightDir, float shadowFallOff, bool useWorldPosForFallOff = false) =>
        Effects.SetOpenShadow(open, shadowColor, lightDir, shadowFallOff, useWorldPosForFallOff);

    /// <summary>Lets the model throw shadows on itself, unless it is GPU-skinned. While it is open, another call changes nothing.</summary>
    /// <param name="textureSize">Has no effect.</param>
    /// <param name="cameraRotate">The light's angles in degrees.</param>
    /// <param name="cameraPos">The light's world position. It has the projection of the main camera.</param>
    public void SetOpenSelfShadow(bool open, float textureSize, Vector3 cameraRotate, Vector3 cameraPos) =>
        Effects.SetOpenSelfShadow(open, cameraRotate, cameraPos);

    /// <summary>Lets a blurred rim glow around the model. While it is open, another call changes nothing.</summary>
    /// <param name="blurIter">How often it is blurred, such as 2.</param>
    /// <param name="blurMinSpread">How far the first blur reaches, in pixels of an image a quarter as wide, such as 0.65.</param>
    /// <param name="blurSpread">How much further each next one reaches, such as 0.25.</param>
    /// <param name="intensity">0.25 keeps the rim's strength, more increases it with each blur.</param>
    public void SetOpenSoftOutline(bool open, Color color, int blurIter, float blurMinSpread, float blurSpread, float intensity) =>
        Effects.SetOpenSoftOutline(open, color, blurIter, blurMinSpread, blurSpread, intensity);

    /// <summary>A bloom on the model's bright parts. It stays until the avatar is destroyed.</summary>
    /// <param name="resolution">0 blurs at a quarter of the image's size, 1 at half.</param>
    /// <param name="blurType">0 is the standard blur, 1 a cheaper one.</param>
    /// <param name="threshold">The brightness above which a colour glows, such as 0.25.</param>
    /// <param name="intensity">Such as 2.</param>
    /// <param name="blurSize">Such as 2.</param>
    /// <param name="iterations">How often it is blurred, such as 2.</param>
    public void OpenBloomEffect(int resolution, int blurType, float threshold, float intensity, float blurSize, int iterations) =>
        Effects.OpenBloom(resolution, blurType, threshold, intensity, blurSize, iterations);

    // Destruction

    /// <summary>
    /// The model stays with the script, in the slot and on the layer "Avatar": give it, its weapon and its wings their own again with
    /// <see cref="ModelData.SetLayer"/>.
    /// </summary>
    /// <param name="needRemoveFromList">Also frees the slot, as by default.</param>
    public void Destroy(bool needRemoveFromList = true)
    {
        Effects.Clear();
        mEntity = null;
        mGameObj = null;
        display.Clear();
        view.Clear();
        EngineObject.DestroyNow(mAtlasGameObject);
        if (needRemoveFromList) AvatarManager.Instance.RemoveFromList(this);
    }
}
