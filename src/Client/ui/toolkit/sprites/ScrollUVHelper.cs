using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Moves the picture of a texture widget within its rectangle, for an animated filling. Add it to the object of a sprite when the texture
/// widget is below that: it gets the sprite's <see cref="UIBasicSprite.fillAmount"/> too, which shows if the texture's type is Filled.
/// Without a sprite the picture stands still.
/// </summary>
public sealed partial class ScrollUVHelper : ScriptBehaviour
{
    public UITexture? uiTexture;
    public UISprite? uiSprite;
    /// <summary>Picture widths or heights per second; above 0 the picture moves to the left or down. At first both are 0.1.</summary>
    [Stored] public float speedX = 0.1f, speedY = 0.1f;
    public float offset_x, offset_y, uv_w, uv_h;

    protected override void OnCreated()
    {
        uiSprite = Get<UISprite>();
        if (uiSprite == null) JLog.LogMistake("ScrollUVHelper's uiSprite Can't be null!");
        uiTexture = PentoTools.FindShown<UITexture>(GameObject);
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
