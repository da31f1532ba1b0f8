using Client.Toolkit;
using EbonEngine;

namespace Client.Diag;

/// <summary>Shows the queued errors one at a time, above all windows. The box is built when the first error comes.</summary>
sealed partial class ErrorWindow : ScriptBehaviour
{
    /// <summary>Characters; laying out more would stall the frame. The log has the whole text.</summary>
    const int MaxTextLength = 4000;

    static ErrorWindow? mInst;

    ErrorBox? box;
    /// <summary>The error in the box; null while the box is hidden.</summary>
    string? shown;

    public static void CreateInstance()
    {
        if (mInst == null) mInst = new GameObject("ErrorWindow") { KeptAcrossScenes = true }.Add<ErrorWindow>();
    }

    protected override void OnUpdate()
    {
        bool showing = shown is not null && box is { Exists: true };
        if (showing || !StatHelper.Instance.NeedShowErrorWindow() || UIRoot.list is not [var root, ..]) return;
        if (box is not { Exists: true }) box = new ErrorBox(root.GameObject, OnOk);
        box.Open();
        ShowNext(box);
    }

    void OnOk()
    {
        if (shown is null || box is null) return;
        StatHelper.Instance.Errors.Dismiss(shown);
        shown = null;
        if (StatHelper.Instance.NeedShowErrorWindow()) ShowNext(box);
        else box.Hide();
    }

    void ShowNext(ErrorBox target)
    {
        var errors = StatHelper.Instance.Errors;
        shown = errors.GetFirstErrorInfo();
        errors.RemoveFirstErrorInfo();
        string text = Redaction.Apply(shown);
        target.SetText(text.Length <= MaxTextLength ? text : text[..MaxTextLength] + "...");
    }
}
