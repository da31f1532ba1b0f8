// The final draw of HDRHelper.
shader "J/ScreenEffect/Uber"
property _LutTex texture white
property _Bloom_Settings vector 0 0 0 0
property _Bloom_Color color 1 1 1 1
property _PostExposure float 1
property _ChromaticAberration_Amount float 0
property _ChromaticAberration_SpectralLut texture white
// 0 is the classic vignette, whose settings are intensity, smoothness, roundness and 1 for a circle. 1 is the masked
// one, which leaves the image as it is where the mask's alpha is 1.
property _Vignette_Mode float 0
property _Vignette_Color color 0 0 0 1
property _Vignette_Center vector 0.5 0.5 0 0
property _Vignette_Settings vector 0 1 1 0
property _Vignette_Mask texture white
property _Vignette_Opacity float 1
keyword _BLOOM_ON
keyword _VIGNETTE_ON
keyword _CHROMATIC_ABERRATION_ON
keyword _LUT_ON
keyword _GAMMACORRECT_ON
queue overlay
depth always
depthWrite off
cull off

both
    #include "clip_space.glsl"

fragment
    #include "color_space.glsl"
    #include "blur_filters.glsl"
    #include "post.glsl"

    // Smears the spectrum along the line to the centre, more strongly towards the edges.
    vec3 aberrated()
    {
        const int SAMPLES = 6;
        vec2 outward = uv * 2.0 - 1.0, smear = -outward * dot(outward, outward) * _ChromaticAberration_Amount;
        vec3 sum = vec3(0.0), weights = vec3(0.0001);
        for (int i = 0; i < SAMPLES; i++)
        {
            float along = (float(i) + 0.5) / float(SAMPLES);
            vec3 weight = textureLod(_ChromaticAberration_SpectralLut, vec2(along, 0.5), 0.0).rgb;
            sum += texture(_MainTex, uv + smear * along).rgb * weight;
            weights += weight;
        }
        return sum / weights;
    }

    // 1 where the vignette leaves the image alone.
    float clearness()
    {
        if (_Vignette_Mode > 0.5) return mix(1.0, texture(_Vignette_Mask, uv).a, _Vignette_Opacity);
        vec2 away = abs(uv - _Vignette_Center.xy) * _Vignette_Settings.x;
        away.x *= mix(1.0, _MainTex_size.z * _MainTex_size.y, _Vignette_Settings.w);
        // A superellipse: a circle at roundness 1, nearly a square at 0.
        float power = mix(6.0, 2.0, clamp(_Vignette_Settings.z, 0.0, 1.0));
        float distance = pow(pow(away.x, power) + pow(away.y, power), 1.0 / power);
        return pow(clamp(1.0 - distance * distance, 0.0, 1.0), max(_Vignette_Settings.y, 0.001));
    }

    void main()
    {
        vec4 color = texture(_MainTex, uv);
    #ifdef _CHROMATIC_ABERRATION_ON
        color.rgb = aberrated();
    #endif
    #ifdef _GAMMACORRECT_ON
        color.rgb = toLinear(color.rgb);
    #endif
    #ifdef _BLOOM_ON
        color.rgb += bloomAt(uv, _Bloom_Settings, _Bloom_Color);
    #endif
        color.rgb *= _PostExposure;
    #ifdef _GAMMACORRECT_ON
        color.rgb = toGamma(color.rgb);
    #endif
    #ifdef _VIGNETTE_ON
        color.rgb *= mix(_Vignette_Color.rgb, vec3(1.0), clearness());
    #endif
    #ifdef _LUT_ON
        color.rgb = lookUp(_LutTex, _LutTex_size, color.rgb);
    #endif
        outColor = color;
    }
