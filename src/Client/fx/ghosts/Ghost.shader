// An object and four afterimages of it, moved by _Offset0 (the oldest and faintest) to _Offset3 times _OffsetFactor, in the world.
// The afterimages fail the depth test where they coincide with the object, so one at rest looks as usual.
shader "J/ModelEffect/Ghost"
queue transparent
property _MainTex texture white
property _Color color 1 1 1 1
property _intensity float 1
property _Cutoff float 0.5
property _Gloss float 0.1
property _OffsetFactor float 3
property _Offset0 vector 0 0 0 0
property _Offset1 vector 0 0 0 0
property _Offset2 vector 0 0 0 0
property _Offset3 vector 0 0 0 0
blend source.a 1-source.a 1 1-source.a
depth less
depthWrite off

both
    #include "light.glsl"
    #include "character.glsl"
    varying float opacity;

vertex
    void placeAt(vec4 offset, float alpha)
    {
        placeCharacter(inPosition, inNormal);
        gl_Position += _ViewProjection * vec4(offset.xyz * _OffsetFactor, 0.0);
        opacity = alpha;
    }

fragment
    void main() { outColor = vec4(shadeCharacter(characterAlbedo().rgb, _intensity), opacity); }

pass Body
depthWrite on
vertex
    void main() { placeAt(vec4(0.0), 1.0); }

pass Afterimage0
vertex
    void main() { placeAt(_Offset0, 0.12); }

pass Afterimage1
vertex
    void main() { placeAt(_Offset1, 0.2); }

pass Afterimage2
vertex
    void main() { placeAt(_Offset2, 0.3); }

pass Afterimage3
vertex
    void main() { placeAt(_Offset3, 0.42); }
