/*
 * Lets the look of a live avatar be tuned through stored fields, which OnUpdate hands to the
 * avatar's own setters. Init has to come first, because without an avatar and its camera no frame
 * does anything. The argument setters only fill fields, so their values reach the avatar in the
 * next update with enableDebug set. The first such update reads the camera into the fields, and
 * from then on the fields are the source.
 */
using System.Numerics;
using Client.Render;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// A developer's tool: while <see cref="enableDebug"/> is set, it pushes its fields to an avatar in every frame. An open bloom or self shadow
/// keeps the values with which it was opened, and an open planar shadow its <see cref="useWorldPosForFallOff"/>.
/// </summary>
public sealed partial class AvatarDebugHelper : ScriptBehaviour
{
    static readonly Color SoftOutlineColor = new(0.2f, 0.15f, 0.53f, 0.5f);

    [Stored] public bool enableDebug;

    [Stored] public bool openDebugCamera;
    [Stored] public Vector3 offset, eulerAngle;
    [Stored] public float farclip;

    [Stored] public bool openShadow, useWorldPosForFallOff;
    [Stored] public Color shadowColor = new(0, 0, 0, 0.25f);
    [Stored] public Vector4 lightDir = new(-1.63f, 6.04f, 5.16f, 0);
    [Stored] public float shadowFallOff = 0.1f;

    [Stored] public bool openMirror, openClip, fadeOut;
    [Stored] public float mirrorPlaneOffset, fadeLength, mirrorAlpha;

    [Stored] public bool openBloom;
    [Stored] public int resolution, blurType, iterations = 1;
    [Stored] public float threshold = 0.25f, intensity = 0.75f, blurSize = 1;

    [Stored] public bool openSoftOutline;

    [Stored] public bool openSelfShadow;
    [Stored] public Vector3 selfShadowCameraPos, selfShadowCameraRotate;

    [Stored] public bool openBoderTransparent;
    [Stored] public float bodertop = 0.1f, boderdown = 0.1f, boderleft = 0.1f, boderright = 0.1f;

    MyAvatar? avatar;
    Camera? avatarCam;
    Vector3 initCamerePos;
    /// <summary>
    /// Init does not reset it, so the camera is read once per component.
    /// </summary>
    bool initedCamArg;

    /// <summary>
    /// Call it before the camera is moved: offset is measured from the position taken here, while
    /// SetCameraArg counts from the camera's first position.
    /// </summary>
    public void Init(MyAvatar _avatar)
    {
        avatar = _avatar;
        avatarCam = _avatar.GetAvatarCamera();
        initCamerePos = avatarCam?.Transform.Position ?? default;
    }

    public void SetShadowArg(Color _shadowColor, Vector4 _lightDir, float _shadowFallOff)
    {
        shadowColor = _shadowColor;
        lightDir = _lightDir;
        shadowFallOff = _shadowFallOff;
        openShadow = true;
    }

    public void SetMirrorArg(float _mirrorPlaneOffset, bool _openClip, bool _fadeOut, float _fadeLength, float _mirrorAlpha)
    {
        mirrorPlaneOffset = _mirrorPlaneOffset;
        openClip = _openClip;
        fadeOut = _fadeOut;
        fadeLength = _fadeLength;
        mirrorAlpha = _mirrorAlpha;
        openMirror = true;
    }

    /// <summary>
    /// Only switches the rim on; its colour and blur values are fixed in OnUpdate.
    /// </summary>
    public void SetSoftOutlineArg() => openSoftOutline = true;
    public void SetBloomArg() => openBloom = true;
    public void SetSelfShadowArg(bool open) => openSelfShadow = open;

    protected override void OnUpdate()
    {
        if (!enableDebug || avatar is null || avatarCam == null) return;
        // Must precede SetCameraArg, which would otherwise push unread fields, such as a far clip
        // of 0.
        if (!initedCamArg) ReadCamera(avatarCam);
        if (openDebugCamera) avatar.SetCameraArg(offset, eulerAngle, farclip);
        PushShadow(avatar);
        // The second condition lets the call that closes the mirror through after openMirror is
        // cleared. An open mirror is rebuilt in each frame, so edited values show at once.
        if (openMirror || avatar.Effects.GetOpenMirror())
            avatar.SetOpenMirror(openMirror, mirrorPlaneOffset, openClip, fadeOut, useWorldPosForFade: true, fadeLength, mirrorAlpha,
                alwaysUpdate: true);
        avatar.SetOpenSelfShadow(openSelfShadow, 512, selfShadowCameraRotate, selfShadowCameraPos);
        avatar.Effects.UpdateSelfShadowMatrix();
        PushBloom(avatar, avatarCam.GameObject.Get<BloomOptimized>());
        if (openSoftOutline != avatar.Effects.GetOpenSoftOutline()) avatar.SetOpenSoftOutline(openSoftOutline, SoftOutlineColor, 2, 0.4f, 0.15f, 0.3f);
        avatar.OpenBorderTransparent(openBoderTransparent, bodertop, boderdown, boderleft, boderright);
    }

    void ReadCamera(Camera camera)
    {
        initedCamArg = true;
        // A camera that was at (0, 1, 10) in Init and is now at (0, 1.5, 8) gives (0, 0.5, -2).
        offset = camera.Transform.Position - initCamerePos;
        eulerAngle = camera.Transform.EulerAngles;
        farclip = camera.Far;
        // Zero counts as unset: the light then starts at the camera, while other stored values are
        // kept.
        if (selfShadowCameraPos == Vector3.Zero) selfShadowCameraPos = camera.Transform.Position;
        if (selfShadowCameraRotate == Vector3.Zero) selfShadowCameraRotate = eulerAngle;
    }

    void PushShadow(MyAvatar target)
    {
        var direction = AvatarEffects.Normalized(lightDir) with { W = 0 };
        // SetOpenShadow ignores new values while the shadow is open, so edits have to go through
        // the globals.
        if (target.Effects.GetOpenShadow()) AvatarEffects.SetShadowGlobals(shadowColor, direction, shadowFallOff);
        target.SetOpenShadow(openShadow, shadowColor, direction, shadowFallOff, useWorldPosForFallOff);
    }

    void PushBloom(MyAvatar target, BloomOptimized? bloom)
    {
        // Closing only disables the component. A disabled one counts as closed below, so switching
        // openBloom off and on again passes the current fields.
        if (!openBloom) bloom?.Enabled = false;
        else if (bloom is not { Enabled: true }) target.OpenBloomEffect(resolution, blurType, threshold, intensity, blurSize, iterations);
    }
}
