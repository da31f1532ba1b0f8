using EbonEngine;

namespace Client.Cutscenes;

/// <summary>Cuts to a camera, which stays until the next shot or the end of the story. Without one it cuts to the game's camera.</summary>
sealed partial class Shot : TimelineItem
{
    [Stored] public Camera? shotCamera;

    public override void Fire(StoryStage stage) => stage.CutTo(shotCamera.OrNull());
}
