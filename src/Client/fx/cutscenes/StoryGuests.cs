using Client.Actor;
using Client.Instances;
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
            if (StoryActor.Of(child).Model is { } model) ReturnToGame(model, child);
            else if (IsGameCamera(child.GameObject)) child.SetParent(null);
            else Release(child);
        }
    }

    /// <summary>The model's own parts know where it belongs: below the model root, or on the bone of a mount.</summary>
    static void ReturnToGame(ModelData model, Transform transform)
    {
        ModelHierarchyManager.Instance.AddToInstanceRoot(transform.GameObject);
        model.Placement.RefreshFinalScale();
        model.Placement.ApplyPosition();
        model.Mounts.ReattachToHost();
    }
}
