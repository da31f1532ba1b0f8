namespace Client.Actor;

partial class ModelResourceManager
{
    internal enum ResCacheType
    {
        MaterialType,
        TextureType,
        /// <summary>The controller and clips of an animation bundle.</summary>
        AnimationType,
        /// <summary>A skeleton.</summary>
        GameObjectType,
        /// <summary>A mesh holder.</summary>
        ObjectType,
    }

    internal readonly record struct ResKey(ResCacheType resType, string resName);
}
