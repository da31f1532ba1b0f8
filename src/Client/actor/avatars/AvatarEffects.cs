/*
 * Opens, updates and closes the extra render passes around one avatar's main camera. Each camera
 * starts as a copy of the main one from AvatarView, so without a main camera nothing is created.
 * Opening or closing a pass that shares the avatar's texture ends in ReSetCameraClearFlag, which
 * settles anew who clears it. After the main camera moves, FollowMainCamera carries its placement
 * over. BindModel applies the passes to a newly bound object, and ReleaseModel takes the self
 * shadow off the model. When the view replaces its texture, an event retargets the cameras that
 * draw into it.
 */
using System.Numerics;
using Client.Core;
using Client.Render;
using Client.Res;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// An avatar's effect cameras. Soft outline, planar shadow and mirror draw into the avatar's texture in that order, before
/// the main camera, and only the first of them clears it. The self shadow and the bloom mask have textures of their own.
/// The shader globals are shared by all avatars: the last effect opened decides.
/// </summary>
sealed class AvatarEffects
{
    /// <summary>
    /// FadeOut chooses between two ways of drawing, see CreateMirrorCamera. PlaneOffset and Clip
    /// are read again whenever the mirror camera is aimed, but FadeLength and Alpha reach the
    /// shaders only when SetOpenMirror opens the mirror.
    /// </summary>
    public readonly record struct MirrorSettings(float PlaneOffset, bool Clip, bool FadeOut, float FadeLength, float Alpha);

    /// <summary>How far below the main camera's depth each camera renders.</summary>
    const int SelfShadowLead = 4, OutlineLead = 3, ShadowLead = 2, MirrorLead = 1;
    const int DepthMapSize = 512, BloomMaskDivider = 4;
    /// <summary>
    /// Used for the mask pass only. The threshold that OpenBloom receives goes to the bloom
    /// component instead.
    /// </summary>
    const float BloomMaskThreshold = 0.6f;

    readonly MyAvatar avatar;
    readonly AvatarView view;
    Camera? mMirrorAvatarCam, mShadowAvatarCam, mDepthAvatarCam, mSoftOutlineCam, mBloomMaskCam;
    /// <summary>
    /// Borrowed from the temporary pool. They go back through AvatarView.Return, after the camera
    /// that draws into them has been destroyed.
    /// </summary>
    RenderTexture? mDepthRenderTexture, mBloomMaskTexture;
    /// <summary>
    /// These hold the last request, not the existence of a camera: a flag can be true while its
    /// camera is null, if the view had no main camera at that time.
    /// </summary>
    bool mOpenMirror, mOpenShadow, mOpenSoftOutline, mOpenSelfShadow;
    MirrorSettings mirror;
    /// <summary>
    /// Kept because the materials must be given the same instance to end it.
    /// </summary>
    SelfShadow? selfShadow;

    public AvatarEffects(MyAvatar avatar, AvatarView view)
    {
        this.avatar = avatar;
        this.view = view;
        view.TextureChanged += OnTextureChanged;
    }

    public bool GetOpenMirror() => mOpenMirror;
    public bool GetOpenShadow() => mOpenShadow;
    public bool GetOpenSoftOutline() => mOpenSoftOutline;

    /// <summary>
    /// The main camera also sees the layer for attached effects. Whatever ResetEffectLayer moves
    /// there disappears from cameras with this mask but stays in the main image.
    /// </summary>
    static int AvatarOnly => 1 << CommonConst.AvatarLayer;
    /// <summary>The existing cameras that add to the avatar's texture, in the order of rendering.</summary>
    IEnumerable<Camera> LayerCameras => Existing(mSoftOutlineCam, mShadowAvatarCam, mMirrorAvatarCam);
    IEnumerable<Camera> AllCameras => LayerCameras.Concat(Existing(mDepthAvatarCam, mBloomMaskCam));

    static IEnumerable<Camera> Existing(params Camera?[] cameras) => cameras.Where(static camera => camera != null)!;

    // All effects

    /// <summary>Applies the open effects to the object that the avatar has just bound.</summary>
    public void BindModel()
    {
        // The layers were changed on the object bound before, so a new one needs the same
        // treatment. A mirror without fading keeps the main camera's layers and needs none.
        if (mOpenSoftOutline || mOpenMirror && mirror.FadeOut) ResetEffectLayer();
        UpdateSelfShadowMatrix();
    }

    /// <summary>Takes the self shadow off the model, whose materials would go on reading this avatar's depth map.</summary>
    public void ReleaseModel()
    {
        if (selfShadow is not null) avatar.Model?.Materials.End(selfShadow);
    }

    public void FollowMainCamera()
    {
        if (view.Camera is not { } main) return;
        UpdateMirrorCamera();
        // The depth camera is left out because it keeps the pose given to SetOpenSelfShadow. The
        // mirror camera is aimed by reflection instead of being copied.
        foreach (var camera in Existing(mShadowAvatarCam, mSoftOutlineCam, mBloomMaskCam))
        {
            camera.Transform.Position = main.Transform.Position;
            camera.Transform.LocalEulerAngles = main.Transform.LocalEulerAngles;
            camera.Far = main.Far;
        }
    }

    public void SetActive(bool active)
    {
        // Cameras created later need no call of their own, since CopyCamera takes over the main
        // camera's state.
        foreach (var camera in AllCameras) camera.Enabled = active;
    }

    public void SetSkipped(bool skipped)
    {
        foreach (var camera in AllCameras) camera.Skipped = skipped;
    }

    /// <summary>Only the mirror can add to the image what the main camera does not see.</summary>
    public bool MirrorSeesAnyRenderer() => mMirrorAvatarCam != null && mMirrorAvatarCam.SeesAnyRenderer();

    public void Clear()
    {
        CloseSelfShadow();
        AvatarView.DestroyCamera(ref mMirrorAvatarCam);
        AvatarView.DestroyCamera(ref mShadowAvatarCam);
        AvatarView.DestroyCamera(ref mSoftOutlineCam);
        // Bloom has no closing method here: its mask camera and texture live from the first
        // OpenBloom until this point.
        AvatarView.DestroyCamera(ref mBloomMaskCam);
        AvatarView.Return(ref mBloomMaskTexture);
    }

    // Mirror

    public void SetOpenMirror(bool open, MirrorSettings settings, bool alwaysUpdate)
    {
        // With alwaysUpdate, a mirror that is already open is destroyed and built again, which is
        // how new settings get in.
        if (open == mOpenMirror && !alwaysUpdate) return;
        mOpenMirror = open;
        AvatarView.DestroyCamera(ref mMirrorAvatarCam);
        if (open)
        {
            // Must be stored first, because the three calls below read it.
            mirror = settings;
            SetMirrorGlobals();
            CreateMirrorCamera();
            UpdateMirrorCamera();
        }
        ReSetCameraClearFlag();
    }

    void SetMirrorGlobals()
    {
        float fadeLength = mirror.FadeLength;
        // With the avatar at Y 100, a length of 2 publishes a fade height of 102 and a length of
        // 2. A length of 0 is taken as 1, giving 101 and 1; the stored setting stays 0.
        if (fadeLength <= 0)
        {
            JLog.LogWarning("fadeHeight can't be small or equal zero, it recommend set the value equals the model height !");
            fadeLength = 1;
        }
        Shader.Globals.Set("_WorldPosMirrorFadeHeight", fadeLength + avatar.mObjPos.Y);
        Shader.Globals.Set("_WorldPosMirrorFadeLength", fadeLength);
        Shader.Globals.Set("_MirrorAlpha", mirror.Alpha);
    }

    void CreateMirrorCamera()
    {
        mMirrorAvatarCam = CreateCamera("mirrorAvatarCamera", MirrorLead);
        if (mMirrorAvatarCam is not { } camera) return;
        // Without fading, the helper component does the work, and the camera keeps its copied
        // layer mask and the model's own shaders.
        if (!mirror.FadeOut)
        {
            camera.GameObject.Add<AvatarReflectionCamHelper>();
            return;
        }
        ResetEffectLayer();
        camera.LayerMask = AvatarOnly;
        camera.GameObject.Add<PremultipliedMirror>();
        Replace(camera, "J/ModelEffect/ReflectionModelWorldPos", "CreateMirrorCamera ReflectionModel shader is null!");
    }

    void UpdateMirrorCamera()
    {
        if (mMirrorAvatarCam == null || view.Camera is not { } main) return;
        // The reflection depends on where the main camera stands, so this runs again from
        // FollowMainCamera and not only on opening.
        new PlanarMirror(avatar.mObjPos, Vector3.UnitY, mirror.PlaneOffset).Aim(mMirrorAvatarCam, main, mirror.Clip);
        mMirrorAvatarCam.Transform.EulerAngles = main.Transform.EulerAngles with { X = 0 };   // not seen in the image: Aim has set the view
    }

    // Planar shadow

    public void SetOpenShadow(bool open, Color color, Vector4 lightDir, float fallOff, bool useWorldPosForFallOff)
    {
        // While the shadow is open, another call changes nothing. New colour, direction or
        // fall-off can go through SetShadowGlobals; otherwise close it and open it again.
        if (open == mOpenShadow) return;
        mOpenShadow = open;
        AvatarView.DestroyCamera(ref mShadowAvatarCam);
        if (open) CreateShadowCamera(color, lightDir, fallOff, useWorldPosForFallOff);
        ReSetCameraClearFlag();
    }

    public static void SetShadowGlobals(Color color, Vector4 direction, float fallOff)
    {
        Shader.Globals.Set("_UIShadowColor", color);
        Shader.Globals.Set("_UIShadowLightDirection", direction);
        Shader.Globals.Set("_UIShadowFallOff", fallOff);
    }

    /// <summary>Zero stays zero.</summary>
    public static Vector4 Normalized(Vector4 vector) => vector.Length() > 1e-5f ? Vector4.Normalize(vector) : Vector4.Zero;

    void CreateShadowCamera(Color color, Vector4 lightDir, float fallOff, bool useWorldPosForFallOff)
    {
        mShadowAvatarCam = CreateCamera("shadowAvatarCamera", ShadowLead);
        if (mShadowAvatarCam is not { } camera) return;
        camera.LayerMask = AvatarOnly;
        // The shadow's height comes from the model's root object, or from the avatar's own
        // position while there is no such object.
        Shader.Globals.Set("_AvatarShadowOffsetY", (avatar.Model?.GetRootObj()?.Transform.Position ?? avatar.mObjPos).Y);
        // Normalized divides by the length of all four components, W included: (0, 3, 0, 4) has
        // length 5 and becomes (0, 0.6, 0, 0.8). SetShadowGlobals itself writes the direction
        // unchanged.
        SetShadowGlobals(color, Normalized(lightDir), fallOff);
        if (useWorldPosForFallOff) Shader.Globals.Set("_AvtarZeroPosInWorldSpace", new Vector4(avatar.mObjPos, 0));
        string shader = useWorldPosForFallOff ? "J/ModelEffect/PlaneShadowUseFixWorldPos" : "J/ModelEffect/planarShadow";
        Replace(camera, shader, "CreateShadowCamera: avatar shadow shader is null !");
    }

    // Self shadow

    public void SetOpenSelfShadow(bool open, Vector3 cameraRotate, Vector3 cameraPos)
    {
        // A new pose for an open self shadow needs a close first.
        if (open == mOpenSelfShadow) return;
        mOpenSelfShadow = open;
        if (open) CreateDepthCamera(cameraRotate, cameraPos);
        else CloseSelfShadow();
    }

    /// <summary>Puts the depth map and the depth camera's present matrix onto the model.</summary>
    public void UpdateSelfShadowMatrix()
    {
        if (mDepthAvatarCam == null) return;
        // Vectors are rows here, so the product goes from world to view to clip space. It is a
        // snapshot: if the depth camera is ever moved, this method must run again.
        selfShadow = new(mDepthRenderTexture, mDepthAvatarCam.View * mDepthAvatarCam.Projection);
        avatar.Model?.Materials.Add(selfShadow);   // replaces the one before
    }

    void CreateDepthCamera(Vector3 cameraRotate, Vector3 cameraPos)
    {
        mDepthAvatarCam = CreateCamera("AvatarDepthCamera", SelfShadowLead);
        if (mDepthAvatarCam is not { } camera) return;
        // The copied camera still points at the avatar's texture until this line gives it its own.
        camera.Target = mDepthRenderTexture = RenderTexture.Borrow(DepthMapSize, DepthMapSize, depthBits: 16);
        camera.Clear = ClearMode.Color;
        camera.Background = Color.White;
        camera.Transform.Position = cameraPos;
        camera.Transform.LocalEulerAngles = cameraRotate;
        Replace(camera, "J/ModelEffect/DepthTexture", "CreateDepthCamera: depth shadow shader is null !");
        // Comes last because the matrix is read from the pose set above.
        UpdateSelfShadowMatrix();
    }

    void CloseSelfShadow()
    {
        // The order matters: the model stops reading the depth map, then the camera stops drawing
        // into it, and only then may the pool lend it to another user.
        ReleaseModel();
        selfShadow = null;
        AvatarView.DestroyCamera(ref mDepthAvatarCam);
        AvatarView.Return(ref mDepthRenderTexture);
    }

    // Soft outline

    public void SetOpenSoftOutline(bool open, Color color, int blurIter, float blurMinSpread, float blurSpread, float intensity)
    {
        if (open == mOpenSoftOutline) return;
        mOpenSoftOutline = open;
        AvatarView.DestroyCamera(ref mSoftOutlineCam);
        if (open) CreateSoftOutlineCamera(color, blurIter, blurMinSpread, blurSpread, intensity);
        ReSetCameraClearFlag();
    }

    void CreateSoftOutlineCamera(Color color, int blurIter, float blurMinSpread, float blurSpread, float intensity)
    {
        // Comes before the copy, so that the new camera and the helper start with the final
        // texture. If the texture is replaced, open shadow and mirror cameras are retargeted
        // through OnTextureChanged.
        view.RequireStencil();
        mSoftOutlineCam = CreateCamera("softOutlineAvatarCamera", OutlineLead);
        if (mSoftOutlineCam is not { } camera) return;
        ResetEffectLayer();
        camera.LayerMask = AvatarOnly;
        camera.GameObject.Add<AvatarHighlighterHelper>().Init(view.Texture, color, blurIter, blurMinSpread, blurSpread, intensity);
        Replace(camera, "Hidden/Highlighted/Opaque", "CreateSoftOutlineCamera: Hidden/Highlighted/Opaque shader is null !");
    }

    // Bloom

    public void OpenBloom(int resolution, int blurType, float threshold, float intensity, float blurSize, int iterations)
    {
        if (view.Camera is not { } main) return;
        // The mask camera is made once, while the bloom arguments below are applied on each call.
        if (mBloomMaskCam == null) CreateBloomMaskCamera(main);
        var bloom = main.GameObject.GetOrAdd<BloomOptimized>();
        bloom.Enabled = true;
        bloom.SetArg(resolution, blurType, threshold, intensity, blurSize, iterations, mBloomMaskTexture);
    }

    void CreateBloomMaskCamera(Camera main)
    {
        // Whole-number division: a texture of 1000 by 3 pixels gives 250 by 0, and the lower limit
        // makes that 250 by 1.
        int width = Math.Max(view.Size.rtWidth / BloomMaskDivider, 1), height = Math.Max(view.Size.rtHeight / BloomMaskDivider, 1);
        mBloomMaskTexture ??= RenderTexture.Borrow(width, height, depthBits: 16);
        mBloomMaskTexture.Filter = FilterMode.Point;

        // A lead of 0 leaves the depth equal to the main camera's. The result is not null because
        // the caller has found a main camera.
        var camera = mBloomMaskCam = CreateCamera("BloomMaskCamera", lead: 0)!;
        camera.Target = mBloomMaskTexture;
        camera.Clear = ClearMode.Color;
        camera.Background = Color.Black;
        camera.LayerMask = AvatarOnly;
        camera.Replacement = ShaderManager.Instance.FindShader("J/ScreenEffect/FastBloomMaskHelper");
        Shader.Globals.Set("_GlobalBloomThresold", BloomMaskThreshold);
        // Fills the mask at once, so the global threshold has to be set before.
        camera.Render();

        // Cameras of equal depth render in the order in which they were enabled. This puts the main camera after its mask.
        main.Enabled = false;
        // The mask camera copied the main camera's state before it was switched off, so an
        // inactive avatar stays inactive.
        main.Enabled = camera.Enabled;
    }

    // Shared steps

    Camera? CreateCamera(string name, int lead)
    {
        var camera = view.CopyCamera(name);
        // Lower depths render first: with the main camera at 0, self shadow gets -4, outline -3,
        // shadow -2 and mirror -1.
        camera?.Depth -= lead;
        return camera;
    }

    /// <summary>Without the shader, the camera draws the model with its own.</summary>
    static void Replace(Camera camera, string shaderName, string failure)
    {
        camera.Replacement = ShaderManager.Instance.FindShader(shaderName);
        if (camera.Replacement == null) JLog.LogWarningOrError(failure);
    }

    /// <summary>
    /// With shadow and mirror open, the shadow camera clears the colour, the mirror clears nothing
    /// and the main camera clears only depth, which keeps their pixels as its background. With none
    /// open, the main camera clears the colour itself.
    /// </summary>
    void ReSetCameraClearFlag()
    {
        bool cleared = false;
        foreach (var camera in LayerCameras)
        {
            camera.Clear = cleared ? ClearMode.Nothing : ClearMode.Color;
            cleared = true;
        }
        view.Camera?.Clear = cleared ? ClearMode.Depth : ClearMode.Color;
    }

    void OnTextureChanged()
    {
        // The old texture is already back in the pool when this runs. The depth and bloom mask
        // cameras have their own targets and are not touched.
        foreach (var camera in LayerCameras) camera.Target = view.Texture;
        mSoftOutlineCam.OrNull()?.GameObject.Get<AvatarHighlighterHelper>()?.SetTarget(view.Texture);
    }

    /// <summary>Hides the model's attached effects from the cameras that only see the layer "Avatar".</summary>
    void ResetEffectLayer()
    {
        if (avatar.Shown is not { } go) return;
        ResetEffectLayer(go.Transform);
        // An effect is named like its bundle, which may lie in any folder.
        var attached = avatar.Model!.AttachedFx;
        // Effects that are not below the shown object in the hierarchy keep their layer.
        foreach (var fx in attached.Static.Concat(attached.PlayOnce).Concat(attached.CurrentAnim))
            if (fx.GetGameobject() is { } effect && effect.Transform.IsChildOf(go.Transform)) Hierarchy.SetLayer(effect, CommonConst.AttachEffectLayer);
    }

    /// <summary>Finds effects by a folder name such as "BuffEffect/".</summary>
    static void ResetEffectLayer(Transform parent)
    {
        foreach (var child in parent.Children)
        {
            // The slash is required and case is ignored: "BuffEffect/fire" matches, "Effect_01"
            // does not. The search goes deeper only below children that do not match.
            if (child.Name.Contains("effect/", StringComparison.OrdinalIgnoreCase)) Hierarchy.SetLayer(child.GameObject, CommonConst.AttachEffectLayer);
            else ResetEffectLayer(child);
        }
    }
}
