/*
 * Stores an animator controller as its layers, each with a name, a weight and its states. Clips
 * are not contained but linked through the bundle, so that several states can share one.
 */
namespace EbonEngine;

sealed class ControllerKind() : AssetKind<AnimatorController>("animator controller")
{
    protected override AnimatorController ReadAsset(string name, BoundedReader file, AssetBundle bundle)
    {
        var layers = new AnimatorLayer[file.Count(smallestElement: 6)];
        for (int i = 0; i < layers.Length; i++)
        {
            string layer = file.Text();
            float weight = file.Value<float>();
            var states = new AnimatorState[file.Count(smallestElement: 6)];
            // Arguments are evaluated from left to right, so their order here is the file's order:
            // name, clip, speed.
            for (int j = 0; j < states.Length; j++) states[j] = new(file.Text(), bundle.Linked<AnimationClip>(file), file.Value<float>());
            // The weight comes last here but precedes the states in the file, hence the local.
            layers[i] = new(layer, states, weight);
        }
        return new AnimatorController(name, layers);
    }

    protected override void WriteAsset(AnimatorController asset, BoundedWriter file, BundleWriter bundle)
    {
        file.Count(asset.Layers.Length);
        foreach (var layer in asset.Layers)
        {
            file.Text(layer.Name);
            file.Value(layer.Weight);
            file.Count(layer.States.Length);
            foreach (var state in layer.States)
            {
                file.Text(state.Name);
                bundle.Link(file, asset.ClipOf(state));
                file.Value(state.Speed);
            }
        }
    }
}
