using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Receives the panel, fade, screen-effect and common events of a story.</summary>
sealed partial class CinemaGUIBehavior : Component
{
    public Action<string>? onUIOpen, onUIClose;
    public Action<string, object?[]>? onUIEffect;
    public Action<string?, string?>? onCommonEvent;
}
