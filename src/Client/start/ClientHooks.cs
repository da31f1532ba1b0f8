using Client.Actor;
using Client.Core;
using Client.Diag;
using Client.Fx;
using Client.Net;
using Client.Platform;
using Client.Render;
using Client.Res;
using Client.Toolkit;
using Client.Update;
using Client.World;

namespace Client.Start;

/// <summary>Dependencies point one way, so what a lower folder needs of a higher one is a callback. They are all bound here.</summary>
static class ClientHooks
{
    /// <summary>Creates no manager: it runs before the folders and the log are set up.</summary>
    public static void Bind()
    {
        CommonConst.setDecodeThreadCount = static count => TexDecoder.Instance.SetDecodeTextureThreadCount(count);
        HttpManager.setHostCallback = PlatformMsgHandler.SetHttpCallBack;
        ImageEffectManager.startRainLight = static (camera, time, intensity, frames) => camera.GetOrAdd<RainLightScreenEffect>().LightScreen(time, intensity, frames);
        WebPConvert.HandleModelTextureCallBack = ModelTextures.HandleModelTextureCallBack;
        PoolManager.UpdateModelPools = static () => TemplateFactoryManager.GetInstance().PoolUpdate();
        // PENDING(diag): bind FxManager.CollectInitTime and PostInitReport to CollectEffectDataManager.CollectEffectInitInfo
        ShaderManager.bundleLoaded = UpdateLabelShaders;
        AllShaderLoadManagerEx.getEffectShaders = static () => FxManager.Instance.GetShaderDependencyConfig();
        PlatformMsgHandler.writeWindowReport = WindowMarker.AnalysisData;
        PlatformSDK.restartUpdate = yClientProxy.RestartUpdate;
        PlatformSDK.hasMainLuaRun = static () => yClientProxy.mLoadMainLua;
        UpdateControllerEx.startReload = static () => Routines.Start(yClientProxy.Reload());
        BindRendering();
    }

    /// <summary>From now on widgets find their shaders in the shader registry.</summary>
    public static void BindShaders() => ResCommon.instance.findShader = static name => ShaderManager.Instance.FindLoadedOrBuiltIn(name);

    /// <summary>From now on logged errors reach the error box and the upload.</summary>
    public static void BindLog()
    {
        var stats = StatHelper.Instance;
        JLog.alertWindow = stats.AlertWindow;
        JLog.getOpenLogDebug = stats.GetOpenLogDebug;
    }

    static void BindRendering()
    {
        HardWareQuality.getMainCamera = ImageEffectManager.GetMainCamera;
        HardWareQuality.probeVertexTextures = static () =>
        {
            CheckSupportVertTex2DLod.BeginCheckTex2DLod();
            return CheckSupportVertTex2DLod.GetSupportVertTex2DLodTest();
        };
        UIDrawCall.addSceneHudRender = HDRHelper.AddSceneHudRender;
        Fadewick.createEffect = static name => CSceneFxManager.Instance.Create(name);
        // PENDING(diag): bind ImageEffectManager.setOverDraw and setMipMapVisual (add the component if missing, also to close)
    }

    static void UpdateLabelShaders()
    {
        UILabel.UpdateDynamicShader(ShaderManager.Instance.FindShader("Unlit/Text"));
        UILabel.UpdateSDFShader(ShaderManager.Instance.FindShader(UILabelSDFExt.defaultFontShaderName));
    }
}
