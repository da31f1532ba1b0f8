using EbonEngine;

namespace Pictures;

/// <summary>Renders a few frames of a scene in a real window and reads the last one back, so that tests can check its pixels.</summary>
public sealed class Viewer : IDisposable
{
    readonly Texture picture;
    double seconds;

    public Viewer(Action build, int width = 640, int height = 360)
    {
        var window = new SdlWindow("Test picture", width, height);
        Engine = new Engine(window, new OpenGlDevice(window.GetGraphicsFunction), () => seconds);
        picture = new Texture(width, height) { Name = "What the window shows" };
        build();
        new GameObject("Reader").Add<EndOfFrame>().Action = () => picture.ReadFrom(null);
        Step(2);
    }

    public Engine Engine { get; }

    public void Step(int frames = 1)
    {
        for (; frames > 0; frames--)
        {
            seconds += 1 / 30.0;
            Engine.Step();
        }
    }

    /// <summary>The colour at a position given as fractions of the width and height, from the top left.</summary>
    public Color32 this[double x, double y]
    {
        get
        {
            int at = ((int)((1 - y) * picture.Height) * picture.Width + (int)(x * picture.Width)) * 4;
            var pixels = picture.GetPixels();
            return new(pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]);
        }
    }

    public void Dispose() => Engine.Dispose();
}

/// <summary>Runs an action after all cameras have drawn, once per frame.</summary>
public sealed partial class EndOfFrame : ScriptBehaviour
{
    public Action Action = () => { };

    protected override void OnEnabled() => StartRoutine(Steps());

    IEnumerator<Wait?> Steps()
    {
        while (true)
        {
            yield return Wait.EndOfFrame;
            Action();
        }
    }
}

/// <summary>Runs an action after all updates, when the camera of its object is about to render.</summary>
public sealed partial class BeforeCulling : ScriptBehaviour
{
    public Action Action = () => { };

    protected override void OnBeforeCulling() => Action();
}
