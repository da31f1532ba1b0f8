namespace Client.Render;

/// <summary>The parameters of <see cref="BloomChain"/>.</summary>
/// <param name="HighResolution">Blurs at half of the source's size instead of a quarter.</param>
/// <param name="CompactBlur">Uses the blur with fewer samples.</param>
readonly record struct BloomSettings(bool HighResolution, bool CompactBlur, float Threshold, float Intensity, float BlurSize, int Iterations);
