namespace Client.Toolkit;

/// <summary>A skeleton that moves.</summary>
public partial class SkeletonAnimation : SkeletonRenderer;
