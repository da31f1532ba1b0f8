// Particles, lines and meshes of effects, coloured by their vertices. The mask's red channel scales their opacity, and
// _QiangDu is their intensity. The "Clip 1" variants draw only inside _Area, which ParticleClipHelper sets.
shader "J/Particles/Additive"
variant "J/Particles/AdditiveClip 1" CLIPPED=1
variant "J/Particles/AlphaBlended" COVERS=1
variant "J/Particles/AlphaBlendedClip 1" COVERS=1 CLIPPED=1
queue transparent
property _MainTex texture white
property _MaskTex texture white
property _Color color 1 1 1 1
property _QiangDu float 1
property _Area vector 0 0 0 0
blend 1 1-source.a
depthWrite off
cull off

both
    varying vec4 uvs;
    varying vec4 color;
    varying vec2 areaPlace;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        uvs = vec4(placed(inUv0.xy, _MainTex_place), placed(inUv0.xy, _MaskTex_place));
        color = inColor * _Color;
        areaPlace = toWorld(inPosition).xy * _Area.zw + _Area.xy;
    }

fragment
    void main()
    {
        vec4 texel = texture(_MainTex, uvs.xy) * color;
        float alpha = texel.a * texture(_MaskTex, uvs.zw).r;
    #ifdef CLIPPED
        alpha *= step(max(abs(areaPlace.x), abs(areaPlace.y)), 1.0);
    #endif
        // Premultiplied: an alpha of 0 adds to what is behind.
        outColor = vec4(texel.rgb * _QiangDu * alpha, 0.0);
    #ifdef COVERS
        outColor.a = alpha;
    #endif
    }
