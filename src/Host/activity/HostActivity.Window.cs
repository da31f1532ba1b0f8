/*
 * Answers calls about the screen, the clipboard, dialogs and links. Sizes come from Screen at each
 * call, so they follow a resized window. Scripts can also reach them through a window object and
 * its top-level view, which fills a ScreenArea that the caller passes in. Dialogs go through
 * desktop.Ask, whose result 0 stands for the first button, and the scripts' web addresses all pass
 * through OpenLink.
 */
using EbonEngine;

namespace Host;

public sealed partial class HostActivity
{
    /// <summary>The fallback for a screen that does not report its DPI.</summary>
    const float DefaultDpi = 96;

    /// <summary>
    /// Always positive, so the division in getScreenInches cannot be by zero.
    /// </summary>
    static float Dpi => Screen.Dpi > 0 ? Screen.Dpi : DefaultDpi;

    void AnswerForWindow()
    {
        Answer("getScreenWidth", () => (float)Screen.Width);
        Answer("getScreenHeight", () => (float)Screen.Height);
        Answer("getScreenMetricsWidth", () => (float)Screen.Width);
        Answer("getScreenMetricsHeight", () => (float)Screen.Height);
        // The diagonal in pixels divided by the DPI: 1280 × 720 at 96 DPI gives about 1468.6 / 96
        // = 15.3 inches. The casts keep the squares from overflowing int.
        Answer("getScreenInches", () => MathF.Sqrt((float)Screen.Width * Screen.Width + (float)Screen.Height * Screen.Height) / Dpi);
        Answer("getDPI", () => (int)Dpi);

        // No on-screen keyboard covers a desktop window, so the whole view is visible.
        var view = new HostObject("the top-level view")
            .Answer("getWidth", () => Screen.Width)
            .Answer("getHeight", () => Screen.Height)
            .Answer("getTop", () => 0)
            .Answer("getBottom", () => Screen.Height)
            .Answer("getWindowVisibleDisplayFrame", (ScreenArea area) => area.Set(0, 0, Screen.Width, Screen.Height));
        // The same view object is returned each time; only its answers change with the screen.
        var window = new HostObject("the window").Answer("getDecorView", () => view);
        Answer("getWindow", () => window);

        Answer("copyToClipBoard", (string text) => { Input.Clipboard = text; });
        Answer("getTextFormClipBoard", () => Input.Clipboard);
        Answer("showProgress", (string text) => desktop.ShowBusy(text));
        Answer("closeProgress", () => desktop.ShowBusy(null));

        Answer("exitDialog", () =>
        {
            // With the setting off, the condition ends before a dialog is shown. Leaving only
            // sends QuitGame; this handler does not stop the engine itself.
            if (settings.HasExitDialog && desktop.Ask(settings.Title, "Leave the game?", "Leave", "Stay") == 0) Send("QuitGame", "");
        });
        Answer("showFailure", (string text) =>
        {
            // There is no choice here: the game quits whatever Ask returns, but only after the
            // dialog has closed.
            desktop.Ask(settings.Title, text, "Close");
            Application.Quit();
        });
        Answer("popUpdateAlertView", (string title, string message, string ok, string cancel, string address) =>
        {
            // The address is opened only if the player presses the first button, and is still
            // subject to the scheme check in OpenLink.
            if (desktop.Ask(title, message, ok, cancel) == 0) OpenLink(address);
        });
        Answer("openLink", OpenLink);
        Answer("OpenBowser", OpenLink);
    }

    /// <summary>Opens only HTTP and HTTPS URLs: other schemes could start programs or open files.</summary>
    void OpenLink(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var link) && (link.Scheme == Uri.UriSchemeHttps || link.Scheme == Uri.UriSchemeHttp))
            desktop.OpenLink(link);
        else Log.Warning("a link that is not a web address was not opened");
    }

    /// <summary>The host's rectangle class, with its edges as fields.</summary>
    internal sealed class ScreenArea : HostObject
    {
        public ScreenArea(int left, int top, int right, int bottom) : base("rectangle") => Set(left, top, right, bottom);

        /// <summary>
        /// Overwrites the edges in place, so a caller that passed its rectangle to
        /// getWindowVisibleDisplayFrame reads the result from that same object. For a 1280 × 720
        /// window they become 0, 0, 1280 and 720.
        /// </summary>
        public void Set(int left, int top, int right, int bottom) =>
            (Fields["left"], Fields["top"], Fields["right"], Fields["bottom"]) = (left, top, right, bottom);
    }
}
