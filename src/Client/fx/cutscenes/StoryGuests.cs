using EbonEngine;

namespace Client.Cutscenes;

/// <summary>
/// Scripts lend a story their models and the game's camera by putting them below its root. Those that are still there
/// when the story ends must not be destroyed with it.
/// </summary>
static class StoryGuests
{
    public static bool IsGameCamera(GameObject go) => go.Tag == "MainCamera";

    public static void Release(Transform parent)
    {
        foreach (var child in parent.Children.ToArray())
        {
            if (StoryActor.Of(child).Model is { } model) model.Placement.ReturnFromStory();
            else if (IsGameCamera(child.GameObject)) child.SetParent(null);
            else Release(child);
        }
    }
}
