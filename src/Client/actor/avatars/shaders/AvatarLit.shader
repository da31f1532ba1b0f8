// "J/Character/Lit" for models in the UI. The self shadow comes from the depth map that an avatar puts into the material.
// UI_LIGHT takes light and shadow from ModelLight instead of the scene, and has no fog.
shader "J/ModelEffect/SelfShadowTexture"
variant "J/Character/LitSelfShadow"
variant "J/Character/UILit" UI_LIGHT=1 NO_SELF_SHADOW=1
variant "J/Character/UILitSelfShadow" UI_LIGHT=1
queue solid
tag RenderType Opaque
keyword _JMODELSHADOW
property _MainTex texture white
property _Color color 1 1 1 1
property _intensity float 1
property _Cutoff float 0.5
property _Gloss float 0.1
property _DepthTexture texture white
property _ShadowMatrix matrix

both
    #include "light.glsl"
    #include "character.glsl"

vertex
    void main() { placeCharacter(inPosition, inNormal); }

fragment
    #include "shadow_map.glsl"
    uniform vec4 _JLightDir, _JLightColor;
    uniform sampler2D _GlobalUIModelDepthTex;
    uniform mat4 _GlobalUIModelLightTrans;

    const mat4 CLIP_TO_UV = mat4(0.5, 0, 0, 0, 0, 0.5, 0, 0, 0, 0, 1, 0, 0.5, 0.5, 0, 1);
    // The fraction of a colour that remains in the self shadow.
    const float SHADE = 0.6;
    const vec3 SKY = vec3(0.5, 0.5, 0.55), GROUND = vec3(0.34, 0.31, 0.3);

    vec3 underModelLight(vec3 albedo, vec3 facing)
    {
        float direct = max(dot(facing, _JLightDir.xyz), 0.0);
    #ifdef _JMODELSHADOW
        direct *= lightAt(_GlobalUIModelDepthTex, _GlobalUIModelLightTrans, position, facing);
    #endif
        vec3 halfway = normalize(_JLightDir.xyz + normalize(_CameraPosition.xyz - position));
        float shine = pow(max(dot(facing, halfway), 0.0), 48.0) * _Gloss;
        return albedo * mix(GROUND, SKY, facing.y * 0.5 + 0.5) + _JLightColor.rgb * direct * (albedo * 0.7 + shine);
    }

    void main()
    {
        vec3 facing = normalize(normal);
    #ifdef UI_LIGHT
        vec3 color = underModelLight(characterAlbedo().rgb, facing) * _intensity;
    #else
        vec3 color = shadeCharacter(characterAlbedo().rgb, _intensity);
    #endif
    #ifndef NO_SELF_SHADOW
        color *= mix(SHADE, 1.0, lightAt(_DepthTexture, CLIP_TO_UV * _ShadowMatrix, position, facing));
    #endif
        outColor = vec4(color, 1.0);
    }
