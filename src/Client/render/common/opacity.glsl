// For the fragment stage of replacement shaders: how visible the model is. The shader declares _Color.
uniform float _IsTransparent;
float opacity() { return _IsTransparent > 0.5 ? clamp(_Color.a, 0.0, 1.0) : 1.0; }
