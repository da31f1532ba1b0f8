namespace EbonEngine;

/// <summary>
/// Labels and buttons for developers, over the finished picture. They stand there as long as a script's
/// <c>OnOverlay</c> asks for them anew in each frame. Areas are in pixels from the window's upper left.
/// </summary>
public static class Overlay
{
    static OverlayPicture Picture => Engine.Current.Overlay;

    /// <summary>Without one that was set, the first font that the system has.</summary>
    public static Font? Font { get => Picture.Font; set => Picture.Font = value; }

    /// <summary>Lines begin at the upper left corner of the area, which only leads the text.</summary>
    public static void Label(Rect area, string text, int size = 16, Color? color = null) => Picture.AddText(area, text, size, color ?? Color.White);

    /// <summary>True in the frame in which the player lets go of it, having pressed it as well.</summary>
    public static bool Button(Rect area, string text, int size = 16) => Picture.AddButton(area, text, size);
}
