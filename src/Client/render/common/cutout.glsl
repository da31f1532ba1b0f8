// For replacement shaders that only need a model's shape: the holes of its texture stay holes. Include it under "both".
// The shader declares _MainTex and _Cutoff.
varying vec2 uv;
#ifdef VERTEX
void passUv() { uv = placed(inUv0.xy, _MainTex_place); }
#else
void discardHoles() { if (texture(_MainTex, uv).a < _Cutoff) discard; }
#endif
