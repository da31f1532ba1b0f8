// The mean of the four bilinear samples at the corners of a box around the point.
vec4 boxFilter(sampler2D image, vec2 at, vec2 offset)
{
    return (texture(image, at + offset) + texture(image, at - offset)
        + texture(image, at + vec2(offset.x, -offset.y)) + texture(image, at + vec2(-offset.x, offset.y))) * 0.25;
}

// A Gaussian of seven samples along one axis.
vec4 gaussian(sampler2D image, vec2 at, vec2 stride)
{
    return texture(image, at) * 0.274
        + (texture(image, at + stride) + texture(image, at - stride)) * 0.218
        + (texture(image, at + stride * 2.0) + texture(image, at - stride * 2.0)) * 0.110
        + (texture(image, at + stride * 3.0) + texture(image, at - stride * 3.0)) * 0.035;
}

// Nearly the same curve from five samples, which lie between the texels.
vec4 compactGaussian(sampler2D image, vec2 at, vec2 stride)
{
    return texture(image, at) * 0.274
        + (texture(image, at + stride * 1.335) + texture(image, at - stride * 1.335)) * 0.328
        + (texture(image, at + stride * 3.0) + texture(image, at - stride * 3.0)) * 0.035;
}
