using Client.Actor;
using Client.Core;
using Client.Cutscenes;
using Client.Diag;
using Client.Fx;
using Client.Maps;
using Client.Net;
using Client.Platform;
using Client.Render;
using Client.Res;
using Client.Toolkit;
using Client.Update;
using Client.World;
using EbonEngine;

namespace Client.Start;

/// <summary>
/// Dependencies point one way, so what a lower folder needs of a higher one is a callback. They are bound here, except those
/// that lead into one service's own state: that service binds them when it starts. ARCHITECTURE.md lists these.
/// </summary>
static class ClientHooks
{
    /// <summary>Must not create any manager: it runs before the folders and the log are set up.</summary>
    public static void Bind()
    {
        CommonConst.setDecodeThreadCount = static count => TexDecoder.Instance.SetDecodeTextureThreadCount(count);
        ImageEffectManager.startRainLight = static (camera, time, intensity, frames) =>
            camera.GetOrAdd<RainLightScreenEffect>().LightScreen(time, intensity, frames);
        WebPConvert.HandleModelTextureCallBack = ModelTextures.HandleModelTextureCallBack;
        ModelDressing.isInStory = Cutscene.IsInStory;
        PoolManager.UpdateModelPools = static () => TemplateFactoryManager.GetInstance().PoolUpdate();
        ShaderManager.bundleLoaded = UpdateLabelShaders;
        AllShaderLoadManagerEx.getEffectShaders = static () => FxManager.Instance.GetShaderDependencyConfig();
        PlatformSDK.restartUpdate = yClientProxy.RestartUpdate;
        PlatformSDK.hasMainLuaRun = static () => yClientProxy.mLoadMainLua;
        UpdateControllerEx.startReload = yClientProxy.BeginReload;
        BindRendering();
        BindDiagnostics();
    }

    /// <summary>From now on widgets find their shaders in the shader registry.</summary>
    public static void BindShaders() => ResCommon.instance.findShader = static name => ShaderManager.Instance.FindLoadedOrBuiltIn(name);

    /// <summary>From now on text fields open the on-screen keyboard, on devices that have one.</summary>
    public static void BindKeyboard()
    {
        if (!SoftKeyboard.Supported) return;
        UIInput.openKeyboard = static (text, isSecret, type) => JAndroidKeyboard.Open(text, type: 0, correction: false, multiline: false,
            secure: isSecret, alert: false, placeholder: "", keyboardtype: type);
    }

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
    }

    static void BindDiagnostics()
    {
        PlatformMsgHandler.writeWindowReport = WindowMarker.AnalysisData;
        TerrainLoader.mapRead = ShowMapInfoHelper.ChangeScene;
        ImageEffectManager.setOverDraw = static (camera, open) => camera.GetOrAdd<OverDraw>().SetEnableOverDraw(open);
        ImageEffectManager.setMipMapVisual = static (camera, open) => camera.GetOrAdd<MipmapVisualization>().Enabled = open;
        FxManager.CollectInitTime = CollectEffectDataManager.CollectEffectInitInfo;
        FxManager.PostInitReport = static url => CollectEffectDataManager.GetInstance().CollectEffectInitInfo(url);
    }

    static void UpdateLabelShaders()
    {
        UILabel.UpdateDynamicShader(ShaderManager.Instance.FindShader("Unlit/Text"));
        UILabel.UpdateSDFShader(ShaderManager.Instance.FindShader(UILabelSDFExt.defaultFontShaderName));
    }
}
