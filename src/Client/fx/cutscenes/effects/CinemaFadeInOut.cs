using Client.Toolkit;
using EbonEngine;

namespace Client.Cutscenes;

/// <summary>
/// Fades a full-screen colour in, out or both, blocks touches meanwhile, and then destroys itself. Nothing in the client creates it: the fade
/// events of a story use <see cref="GameUI.UIFadeInOutPanel"/>.
/// </summary>
sealed partial class CinemaFadeInOut : ScriptBehaviour
{
    public enum FADEMODE { FADE_IN, FADE_OUT, FADEINOUT }

    const int CameraDepth = 99;

    UIPanel? mPanelRoot;
    UITexture? mTexture;
    Texture? pixel;
    /// <summary>Seconds at full colour, in every mode, and seconds of the fade that follows.</summary>
    float mDelayTime, mDuration;
    float mPastTime;
    FADEMODE fadeMode;

    /// <summary>The caller must call <see cref="Init"/> in the same frame.</summary>
    public static CinemaFadeInOut BeginFade() => new GameObject("UIFadeInOutPanel").Add<CinemaFadeInOut>();

    public void Init(float delayTime, float duration, Color color, FADEMODE fadeMode)
    {
        mDelayTime = delayTime;
        mDuration = duration;
        mPastTime = 0;
        this.fadeMode = fadeMode;
        RemovePanel();
        BuildPanel(color);
    }

    void BuildPanel(Color32 color)
    {
        var root = PentoTools.CreateUI(advanced3D: false);
        if (root.Transform.Find("Camera")?.Get<Camera>() is { } camera)
        {
            camera.Clear = ClearMode.Depth;
            camera.Depth = CameraDepth;
        }
        mPanelRoot = UIPanel.Create(root.GameObject);
        mPanelRoot.Name = "FadeInOutPanel";
        mPanelRoot.depth = UIPanel.CoverDepth;

        pixel = new Texture(1, 1) { Name = "fade" };
        pixel.SetPixels([color.R, color.G, color.B, color.A]);
        pixel.Apply();
        mTexture = UITexture.Create(mPanelRoot.GameObject);
        PentoTools.AddWidgetCollider(mTexture.GameObject);
        mTexture.mainTexture = pixel;
        mTexture.type = UIBasicSprite.Type.Sliced;
        ShowOpacity();
        mTexture.SetAnchor(mPanelRoot.Transform);
        mTexture.updateAnchors = UIRect.AnchorUpdate.OnUpdate;
    }

    protected override void OnUpdate()
    {
        bool goesOn = mPastTime <= mDuration + mDelayTime;
        if (mTexture == null || !goesOn)
        {
            Destroy(GameObject);
            return;
        }
        mPastTime += Time.Delta;
        ShowOpacity();
    }

    void ShowOpacity()
    {
        float passed = mPastTime - mDelayTime;
        mTexture!.alpha = passed < 0 ? 1 : Math.Clamp(Opacity(mDuration > 0 ? passed / mDuration : 1), 0, 1);
    }

    float Opacity(float progress) => fadeMode switch
    {
        FADEMODE.FADE_IN => progress,
        FADEMODE.FADE_OUT => 1 - progress,
        _ => MathF.Sin(progress * MathF.PI),
    };

    protected override void OnDestroyed() => RemovePanel();

    void RemovePanel()
    {
        DestroyNow(mPanelRoot.OrNull()?.GameObject);
        DestroyNow(pixel);
    }
}
