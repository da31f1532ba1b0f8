using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>Scrolls the UVs of a child texture widget, and copies the fill amount of this object's sprite to it.</summary>
public sealed partial class ScrollUVHelper : ScriptBehaviour
{
    public UITexture? uiTexture;
    public UISprite? uiSprite;
    /// <summary>UV units per second.</summary>
    [Stored] public float speedX = 0.1f, speedY = 0.1f;
    public float offset_x, offset_y, uv_w, uv_h;

    protected override void OnCreated()
    {
        uiSprite = Get<UISprite>();
        if (uiSprite == null) JLog.LogMistake("ScrollUVHelper's uiSprite Can't be null!");
        uiTexture = GameObject.GetInChildren<UITexture>();
        if (uiTexture == null)
        {
            JLog.LogMistake("ScrollUVHelper's UITexture Can't be null!");
            return;
        }
        (uv_w, uv_h) = (uiTexture.uvRect.Width, uiTexture.uvRect.Height);
    }

    protected override void OnUpdate()
    {
        if (uiTexture == null || uiSprite == null) return;
        offset_x += speedX * Time.Delta;
        offset_y += speedY * Time.Delta;
        uiTexture.fillAmount = uiSprite.fillAmount;
        uiTexture.uvRect = new(offset_x, offset_y, uv_w, uv_h);
    }
}
