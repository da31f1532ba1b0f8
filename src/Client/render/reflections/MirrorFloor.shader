// A lit floor that shows the reflection of a JReflection or a FadeOutPlanarReflection, more strongly at grazing angles. With
// _REFLECT the reflection is looked up through _ProjMatrix, otherwise at the pixel's screen position.
shader "J/Scene/MirrorFloor"
property _MainTex texture white
property _Color color 1 1 1 1
property _ReflectionTex texture white
property _Reflectivity float 0.5
property _ProjMatrix matrix
keyword _REFLECT

both
    varying vec2 uv;
    varying vec3 position;
    varying vec3 normal;
    varying vec4 mirrored;

vertex
    void main()
    {
        gl_Position = toClip(inPosition);
        position = toWorld(inPosition);
        normal = normalToWorld(inNormal);
        uv = placed(inUv0.xy, _MainTex_place);
    #ifdef _REFLECT
        mat4 place = inPlace;
        vec3 scale = vec3(length(place[0].xyz), length(place[1].xyz), length(place[2].xyz));
        mirrored = _ProjMatrix * vec4(inPosition * scale, 1.0);
    #else
        mirrored = vec4((gl_Position.xyz + gl_Position.w) / 2.0, gl_Position.w);
    #endif
    }

fragment
    #include "light.glsl"

    void main()
    {
        vec3 up = normalize(normal);
        vec3 color = lit(texture(_MainTex, uv).rgb * _Color.rgb, up, position, 0.0);
        vec4 reflection = textureProj(_ReflectionTex, mirrored);
        // While reflections are off, the texture is the one-pixel default.
        float strength = _ReflectionTex_size.z > 1.0 ? reflection.a : 0.0;
        float grazing = pow(1.0 - abs(dot(up, normalize(_CameraPosition.xyz - position))), 5.0);
        strength *= mix(_Reflectivity, min(_Reflectivity * 2.0, 1.0), grazing);
        outColor = vec4(fogged(mix(color, reflection.rgb, strength), position), 1.0);
    }
