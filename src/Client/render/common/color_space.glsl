float luma(vec3 color) { return dot(color, vec3(0.299, 0.587, 0.114)); }

// Conversions between the gamma-encoded colours that cameras render and linear light.
vec3 toLinear(vec3 color) { return pow(max(color, 0.0), vec3(2.2)); }
vec3 toGamma(vec3 color) { return pow(max(color, 0.0), vec3(1.0 / 2.2)); }
