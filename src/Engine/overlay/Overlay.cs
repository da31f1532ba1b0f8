namespace EbonEngine;

/// <summary>
/// Immediate-mode labels and buttons for developers, drawn over the finished frame. A script calls these from <c>OnOverlay</c> in
/// every frame. Areas are in pixels from the window's upper left.
/// </summary>
public static class Overlay
{
    static OverlayRenderer Current => Engine.Current.Overlay;

    /// <summary>Defaults to WenQuanYi Micro Hei, or else to the first font installed on the system.</summary>
    public static Font? Font { get => Current.Font; set => Current.Font = value; }

    /// <summary>The text starts at the area's upper left corner and is neither wrapped nor clipped.</summary>
    public static void Label(Rect area, string text, int size = 16, Color? color = null) => Current.AddText(area, text, size, color ?? Color.White);

    /// <summary>True in the frame in which a press that began on the button is released on it.</summary>
    public static bool Button(Rect area, string text, int size = 16) => Current.AddButton(area, text, size);
}
