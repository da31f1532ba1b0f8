/*
 * Turns decoded pixels into textures and hands them to whoever asked for them. TexDecoder.OnUpdate
 * passes one result at a time to DecodeWebPCallBack, which routes it by category: model images to
 * the handler if one is set, the others to AssignTexture, which uploads the pixels and sets the
 * texture on the material. The pixel buffer is pooled, so the upload must come before Free returns
 * it. The effect manager and the model handler are set from elsewhere and may be null.
 */
using Client.Core;
using EbonEngine;
using static Client.Res.TextureCategory;

namespace Client.Res;

// Creates textures from the decoder's results, on the main thread.
static partial class WebPConvert
{
    static readonly PropertyId mainTextureId = "_MainTex", maskTextureId = "_MaskTex";

    /// <summary>The effect manager, once it exists.</summary>
    internal static IEffectTextureOwner? Effects { get; set; }
    /// <summary>
    /// Receives the key and a model's decoded image, and runs the request's callback. Bound to the model texture cache.
    /// </summary>
    internal static Action<string, TextureDecoderResponseInfo>? HandleModelTextureCallBack;

    /// <summary>Assigns the texture to its material and runs the request's callback, also on failure.</summary>
    internal static void DecodeWebPCallBack(TexDecoderResult result)
    {
        if (result.Response is not { } response)
        {
            // A key without images has no request and so no category: the effect manager is told
            // whatever the key was for.
            if (result.AllDecodeComplete) Effects?.DecodeCallBack(result);
            return;
        }
        if (response.Request.category == ModelTexture && HandleModelTextureCallBack is { } handler)
        {
            // The handler replaces the steps below, callback included. It must use the pixels
            // before it returns, because the buffer then goes back to the pool, even after an
            // exception.
            try { handler(result.KeyName, response); }
            finally { response.Free(); }
            return;
        }
        try
        {
            // After a failed decode or without a material, Succeeded stays false. A model image
            // without a handler also gets here, and AssignTexture returns false for it.
            if (response.Pixels is not null && response.Request.Mat.OrNull() is { } material)
                response.Succeeded = AssignTexture(result.KeyName, response, material);
        }
        finally
        {
            // Freed before the callback, which therefore sees null Pixels, and which cannot keep
            // the buffer from the pool by throwing.
            response.Free();
            response.Request.Callback?.Invoke(result.KeyName, response);
            if (result.AllDecodeComplete && response.Request.category is FxMainTexture or FXMaskTexture) Effects?.DecodeCallBack(result);
        }
    }

    /// <summary>
    /// Pixels must not be null. The rented buffer may be longer than the image, so the size comes
    /// from Width, Height and Format.
    /// </summary>
    public static Texture CreateTextureFromBytes(TextureDecoderResponseInfo response_info, string name)
    {
        var texture = new Texture(response_info.Width, response_info.Height, response_info.Format) { Name = name };
        texture.Upload(response_info.Pixels!);
        return texture;
    }

    static Texture EffectTexture(TextureDecoderResponseInfo response)
    {
        string name = response.Request.Tex_name;
        // Without sharing the cache is null, so both cache calls are skipped and each request gets
        // a texture of its own.
        var cache = CommonConst.ForceEffectTextureShare ? Effects : null;
        var texture = cache?.TryGetCacheTexture(name) ?? CreateTextureFromBytes(response, name);
        cache?.AddTextureToCache(name, texture);
        return texture;
    }

    static bool AssignTexture(string key, TextureDecoderResponseInfo response, Material material)
    {
        var request = response.Request;
        switch (request.category)
        {
            case SceneTexture:
                return SetMain("HandleSceneTextureCallBack", key, WrapMode.Clamp);
            case UITexture:
                return SetMain("HandleUITextureCallBack", material.Name, WrapMode.Repeat);
            case FxMainTexture or FXMaskTexture:
                material.Set(request.category == FXMaskTexture ? maskTextureId : mainTextureId, EffectTexture(response));
                return true;
            default:
                return false;
        }

        bool SetMain(string handler, string name, WrapMode wrap)
        {
            // The shader's default texture does not count.
            if (material.Properties.GetTexture(mainTextureId) != null)
            {
                JLog.LogWarningOrError(handler + " error, material alreay have texture, check it. matName = {0}, textureName = {1}", material.Name, key);
                return false;
            }
            var texture = CreateTextureFromBytes(response, name);
            texture.Filter = FilterMode.Bilinear;
            texture.Wrap = wrap;
            material.MainTexture = texture;
            return true;
        }
    }
}
