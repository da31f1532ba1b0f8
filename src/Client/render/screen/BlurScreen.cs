using Client.GameUI;
using Client.Toolkit;
using EbonEngine;

namespace Client.Render;

/// <summary>
/// Captures the scene into a texture widget named "Screen" below the UI root. The script sets its width, height and depth, and in the end
/// destroys its GameObject, which frees the capture.
/// </summary>
public class BlurScreen
{
    /// <summary>Captures and blurs the scene without the UI and falling rain or snow. Null without a main camera.</summary>
    /// <param name="power">The blur is computed at a half of the size for 1, a quarter for 2 and so on.</param>
    /// <param name="radius">Such as 5.</param>
    /// <param name="iterations">Each blurs further, such as 2.</param>
    public static UITexture? GrepScene(int power, float radius, int iterations) => GrepScene(power, radius, iterations, 1);

    /// <inheritdoc cref="GrepScene(int, float, int)"/>
    /// <param name="percent">The size of the capture; 1 is the size of the screen.</param>
    public static UITexture? GrepScene(int power, float radius, int iterations, float percent) =>
        GrepSceneInternal(percent) is { } capture ? NewWidget(capture, power, radius, iterations, blur: true) : null;

    /// <summary>Without a main camera the widget has no texture.</summary>
    /// <param name="percent">The size of the capture; 1 is the size of the screen.</param>
    public static UITexture GrepSceneWithoutBlur(float percent) => NewWidget(GrepSceneInternal(percent), 0, 0, 0, blur: false);

    /// <summary>
    /// As <see cref="GrepScene(int, float, int)"/>, with all windows. To cover them with the result t, put it into a window above them:
    /// <c>t.Transform:SetParent(window.Transform, false) t.depth = -1 t:ParentHasChanged()</c>.
    /// </summary>
    public static UITexture GrepSceneAndUI(int power, float radius, int iterations)
    {
        var capture = NewCapture(1);
        Drawing.Target = capture;
        Drawing.Clear(ClearMode.Color, Color.Black);
        if (ImageEffectManager.GetMainCamera() is { } scene) RenderScene(capture, scene);
        RenderInto(capture, GameUIManager.instance?.camera);
        return NewWidget(capture, power, radius, iterations, blur: true);
    }

    static RenderTexture? GrepSceneInternal(float percent)
    {
        if (ImageEffectManager.GetMainCamera() is not { } camera) return null;
        var capture = NewCapture(percent);
        RenderScene(capture, camera);
        return capture;
    }

    /// <summary>With what other cameras draw behind it, such as a sky.</summary>
    static void RenderScene(RenderTexture capture, Camera main)
    {
        if (main.Clear != ClearMode.Color)
        {
            var earlier = Camera.All.TakeWhile(other => other != main && other.Depth <= main.Depth);
            foreach (var camera in earlier.Where(other => other.Target == main.Target).ToArray()) RenderInto(capture, camera);
        }
        RenderInto(capture, main);
    }

    static RenderTexture NewCapture(float percent)
    {
        int width = Math.Clamp((int)(Screen.Width * percent), 1, Image.MaxSide);
        int height = Math.Clamp((int)(Screen.Height * percent), 1, Image.MaxSide);
        var format = SystemInfo.SupportsRendering(TextureFormat.Rgb565) ? TextureFormat.Rgb565 : TextureFormat.Rgba32;
        return new RenderTexture(width, height, format, depthBits: 16) { Name = "Screen capture" };
    }

    static void RenderInto(RenderTexture capture, Camera? camera)
    {
        if (camera != null)
        {
            var target = camera.Target;
            camera.Target = capture;
            try
            {
                camera.Render();
                CharacterPlaneShadow.DrawInto(capture, camera);
            }
            finally { camera.Target = target; }
        }
        Drawing.Target = null;
    }

    /// <summary>Creates the widget, which blurs the capture itself if <paramref name="blur"/> is set.</summary>
    static UITexture NewWidget(RenderTexture? texture, int power, float radius, int iterations, bool blur)
    {
        var root = GameUIManager.instance?.uiRoot.OrNull();
        var widget = new GameObject("Screen", root?.Transform) { Layer = root?.Layer ?? 0 }.Add<UITexture>();
        widget.mainTexture = texture;
        widget.power = power;
        widget.radius = radius;
        widget.iterations = iterations;
        widget.Blur = blur;
        widget.OnDestroyCallback = () => EngineObject.Destroy(texture);
        return widget;
    }
}
