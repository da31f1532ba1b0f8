/*
 * Stores an animation clip as its length, play mode, bone tracks and value tracks. Each bone track
 * holds its path, its parts and its poses over all frames, while value tracks are written field by
 * field.
 */
namespace EbonEngine;

sealed class AnimationClipKind() : AssetKind<AnimationClip>("animation clip", anyThread: true)
{
    protected override AnimationClip ReadAsset(string name, BoundedReader file, AssetBundle bundle)
    {
        float length = file.Value<float>();
        var mode = (PlayMode)file.Int();
        var bones = new BoneTrack[file.Count(smallestElement: 4)];
        for (int i = 0; i < bones.Length; i++) bones[i] = new(file.Text(), (BoneParts)file.Int(0, (int)BoneParts.All), file.Values<BonePose>());
        var values = new ValueTrack[file.Count(smallestElement: 4)];
        // References in value tracks are not kept: the writer gives each the number 0, and this
        // reader resolves them to null.
        var fields = new FieldReader(file, static _ => null);
        for (int i = 0; i < values.Length; i++) fields.Read(values[i] = new());
        return new AnimationClip(name, length, mode, bones, values);
    }

    protected override void WriteAsset(AnimationClip asset, BoundedWriter file, BundleWriter bundle)
    {
        file.Value(asset.Length);
        file.Int((int)asset.Mode);
        file.Count(asset.Paths.Length);
        for (int i = 0; i < asset.Paths.Length; i++)
        {
            file.Text(asset.Paths[i]);
            file.Int((int)asset.Parts[i]);
            // The clip holds its poses frame by frame, the file bone by bone. With 3 bones, those
            // of bone 1 come from indices 1, 4, 7 and so on.
            file.Values<BonePose>([.. Enumerable.Range(0, asset.FrameCount).Select(frame => asset.Poses[frame * asset.Paths.Length + i])]);
        }
        file.Count(asset.Values.Length);
        var fields = new FieldWriter(file, static _ => 0);
        foreach (var value in asset.Values) fields.Write(value);
    }
}
