using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Receives the image-effect events of a camera: the effect, the camera's object and the values.</summary>
sealed partial class ImageEffectDelegate : Component
{
    public Action<string, GameObject, object?[]>? ImageEffectTrigger;

    public void SetDelegate(Action<string, GameObject, object?[]> del) => ImageEffectTrigger += del;
}
