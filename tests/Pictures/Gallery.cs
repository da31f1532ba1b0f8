/*
 * Maps the names of the demo scenes to the actions that build them. Program looks a name up here
 * and passes the action to the window it opens; the scenes themselves live in other parts of this
 * class and in the other gallery classes.
 */
namespace Pictures;

/// <summary>The demo scenes that "./play --picture NAME" opens. Tests check a few pixels of each.</summary>
public static partial class Gallery
{
    /// <summary>
    /// Starts as a copy of the effect scenes; an entry below with the same name would replace the
    /// copied one. Nothing is built until an action is called.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Action> Scenes = new Dictionary<string, Action>(EffectGallery.Scenes)
    {
        ["lit"] = Lit,
        ["glass"] = Glass,
        ["courtyard"] = Courtyard,
        ["fire"] = Fire,
        ["petals"] = Petals,
        ["effects"] = Effects,
        ["plane-shadow"] = GroundGallery.Scenes["plane-shadow"],
        ["projector-shadow"] = GroundGallery.Scenes["projector-shadow"],
        ["mirror"] = GroundGallery.Scenes["mirror"],
        ["fading-mirror"] = GroundGallery.Scenes["fading-mirror"],
        ["mipmaps"] = DebugGallery.Mipmaps,
        ["overdraw"] = DebugGallery.Overdraw,
        ["zones"] = DebugGallery.Zones,
        ["shoal"] = Shoal,
        ["skinning"] = Skinning,
        ["ghosts"] = Ghosts,
        ["afterimage"] = Afterimage,
        ["blinks"] = Blinks,
        ["clips"] = Clips,
        ["cameras"] = Cameras,
        ["screen"] = ScreenInScene,
        ["text"] = Text,
        ["controls"] = Controls,
        ["labels"] = Labels,
        ["sprites"] = Sprites,
        ["ways"] = Ways,
        ["list"] = List,
        ["lists"] = Lists,
        ["tweens"] = Tweens,
        ["choices"] = Choices,
        ["chat"] = Chat,
    };
}
