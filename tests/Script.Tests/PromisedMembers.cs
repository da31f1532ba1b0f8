/*
 * Supplies the rows for the theory in LuaBinderTests that probes each name on a registered Lua
 * class. A row fails when a name is gone or has changed its kind, for example when a variable
 * loses its setter. Names are matched exactly as written, odd spellings included, because scripts
 * look them up by that text. Correcting a spelling here would therefore test a different member.
 */
namespace Script.Tests;

/// <summary>Members that existing games call: the class, its functions, its variables and its read-only variables.</summary>
public static class PromisedMembers
{
    /// <summary>
    /// The four strings are the class, its functions, the variables that can be read and set, and
    /// those that can only be read. The lists are split at spaces, and an empty string stands for
    /// no names: UISlider has one function, no settable variables and one read-only variable. A
    /// list continued with + needs the space before the closing quote, or "canBeAnchored" and
    /// "parent" would merge into one name that no class has. Inherited members count, so a name may
    /// appear under several classes and even change its kind between them. A member without a
    /// getter fits none of the columns.
    /// </summary>
    public static TheoryData<string, string, string, string> Rows => new()
    {
        {
            "UIRect",
            "Invalidate GetSides AddChild UpdateAnchors SetAnchor ResetAnchors ResetAndUpdateAnchors SetRect ParentHasChanged",
            "anchorType leftAnchor rightAnchor bottomAnchor topAnchor updateAnchors autoClearAnchor OnDestroyCallback finalAlpha alpha",
            "cachedGameObject cachedTransform anchorCamera isFullyAnchored isAnchoredHorizontally isAnchoredVertically canBeAnchored "
                + "parent root isAnchored localCorners worldCorners"
        },
        {
            "UIWidget",
            "Create BringtoFront SetRect MakePixelPerfect SetFollowTarget HitCheck OnDimensionsChanged",
            "onChange useSpecialMatrix autoResizeBoxCollider hideIfOffScreen aspectRatio hitCheck panel OnDrawCallback sizeofThreeDElement "
                + "LogicTag drawCall drawRegion width height color alpha rawPivot pivot depth border",
            "pivotOffset isVisible localCorners localSize localCenter worldCorners worldCenter drawingDimensions hasBoxCollider minWidth "
                + "minHeight"
        },
        {
            "UILabel",
            "ChangeFontParent SetFontShadow GetSides Create MakePixelPerfect AssumeNaturalSize GetCharacterIndexAtPosition "
                + "GetWordAtPosition GetWordAtCharacterIndex GetUrlAtPosition GetUrlAtCharacterIndex GetCharacterIndex ApplyShadow "
                + "CalculateOffsetToFit SetCurrentProgress SetCurrentPercent SetCurrentSelection Wrap UpdatePentoText MarkMatDirty",
            "keepCrispWhenShrunk mFontName dirty keepCharactorLine useArtFont sStaticFont mEffectDistance mEffectOutlineDilate "
                + "mEffectUnderlayDilate ForceDefaultFontName Blink FontName material bitmapFont useBitmapFont trueTypeFont ambigiousFont text "
                + "fontSize fontStyle alignment applyGradient gradientTop gradientBottom spacingX spacingY useFloatSpacing floatSpacingX "
                + "floatSpacingY supportEncoding symbolStyle overflowMethod multiLine maxLineCount effectStyle effectColor effectOutlineDilate "
                + "effectUnderlayDilate effectDistance",
            "defaultFontPrefix defaultFontSize effectiveSpacingY effectiveSpacingX localCorners worldCorners drawingDimensions "
                + "processedText printedSize localSize quadsPerCharacter"
        },
        {
            "UISprite",
            "Clear GetAtlasSprite MakePixelPerfect Create",
            // A sprite overrides only the getter of border; the widget's setter is inherited.
            "dirty resLoadCallback PerfectAfterLoad ignoreBatch Gray AtlasName atlas spriteName border",
            "material isValid pixelSize minWidth minHeight drawingDimensions premultipliedAlpha"
        },
        {
            "UIAnchor",
            "",
            "uiCamera container side runOnlyOnce relativeOffset pixelOffset",
            ""
        },
        {
            "UITexture",
            "SetTexture Create ChangeSprite SetSize MakePixelPerfect SetMainTexAndForceUpdate",
            "ResLoadCallback dirty lossless dynamicAtlas power radius iterations mShaderName TextureName useDynamicAtlas TexturePath Gray "
                + "Blur mainTexture ShaderName border uvRect fixedAspect",
            "isDynamic drawingDimensions"
        },
        {
            "UISlider",
            "OnPan",
            "",
            "isColliderEnabled"
        },
        {
            "JLog",
            "QuitGame OpenLog PerformanceLog EngineLog LuaLog DebugLog Log LogWarning LogError LogDebug LogEditor LogWarningEditor "
                + "LogWarningOrError LogTest",
            "m_out_to_console m_out_to_file m_up_bug_log_level m_log_by_stream_write m_log_by_agent",
            ""
        },
        {
            "UIBasicSprite",
            "",
            "centerType leftType rightType bottomType topType type flip fillDirection fillAmount invert",
            "minWidth minHeight hasBorder premultipliedAlpha pixelSize"
        },
        {
            "UpdateRes",
            "LoadRes SetColor popUpdateAlertView Confirm ForceUpdate UnloadRes LoadGameObject ReadBundleTexture PlayBGMusic LoadTexture "
                + "ScreenSize GetTransformLocalPos SetTransformLocalPos GetTransformLocalRotation SetTransformLocalRotation "
                + "SetTransformLocalScale GetTransformLocalScale SetTextureBorder TestLoadingPanel AddWidgetCollider LoadTextureFromPng",
            "confirmCallback",
            "root"
        },
        {
            "UIPanel",
            "CompareFunc Create GetSides Invalidate GetAllChildrenDrawCallCount SetRect IsVisible Affects RebuildAllDrawCalls SetDirty "
                + "ParentHasChanged SortWidgets AddWidget CalculateConstrainOffset ConstrainTargetToBounds Find GetWindowSize GetViewSize "
                + "GetBoundingBox OnClippingMoved OnGeometryUpdated",
            "onGeometryUpdated calculateAlphaType showInPanelTool generateNormals widgetsAreStatic cullWhileDragging alwaysOnScreen "
                + "anchorOffset softBorderPadding renderQueue startingRenderQueue rebuildBoundingBox onClipMove IsRemoveWidgetHitRebuild "
                + "widgetListChanged bMustTrimBuffer alpha depth sortingOrder clipping clipOffset clipTexture baseClipRegion clipSoftness drawBB",
            "nextUnusedDepth canBeAnchored width height halfPixelOffset usedForUI drawCallCount drawCallOffset parentPanel clipCount "
                + "hasClipping hasCumulativeClipping finalClipRegion localCorners worldCorners bFoundDCDirtyInPanelUpdate"
        },
        {
            "UIProgressBar",
            "ForceUpdate OnPan OnValueChange OnDragFinished",
            "current onDragFinished thumb numberOfSteps onChange foregroundWidget backgroundWidget fillDirection ValueChangeEvent value "
                + "alpha",
            "cachedTransform cachedCamera"
        },
        {
            "UIEventListener",
            "Get Clear ConvertPosition",
            "on_submit on_click on_doubleClick on_hover on_press on_select on_scroll on_dragStart on_drag on_dragOver on_dragOut "
                + "on_dragEnd on_drop on_key on_tooltip on_hideDebug",
            "RealSize WindowSize"
        },
        {
            "UIDepthHelper",
            "SetEnable SetRefreshDrawCall Begin End",
            "isRefreshDrawCall",
            "material"
        },
        {
            "YDevice",
            "getTargetPlatform GetInstance getDeviceId getStaticDeviceid GetUsedMemory getNativeHeapAllocateSize getNativeHeapSize "
                + "getNativeHeapFreeSize isWifiConnected is2GConnected is3GConnected is4GConnected jumpToLink getMacAddress getSdkVersion "
                + "getDeviceSystemInfo getDeviceModel getScreenSize getScreenPhysicsSize getScreenInches getDPI getCachePath getWriteablePath "
                + "IsFileExist GetPlatForm GetPackageName GetLocalResVersion GetResLevel GetManufacturer CopyToClipBoard GetTextFormClipBoard "
                + "GetBatteryLevel PostUploadLog PostProfilerData PostNetProfilerData OpenBowser UpdateLibrary Vibrate VibrateV PlayMovie "
                + "IsIos512M CreateDictionary getLocalLanguage saveLanguage restartApp getSystemLanguage",
            "",
            ""
        },
        {
            "Util",
            "getEnctyptSeed Md5file MD5Buffer MD5Stream LuaPath GetWritablePath GetReadOnlyPath GetReadOnlyPathForLoadFromFile "
                + "GetReadablePath GetReadablePathForLoadFromFile GetDownWritablePath GetDownReadOnlyPath GetDownStreamPath GetCachePath "
                + "GetHTTPDownloadPath GetOsType GetPlatForm GetAssetPath GetDeviceScreenSize NormalizePath StripFirstSplash "
                + "GetLastWorldPosition ClearUrlCache StackTrace Iflog GetPlatformBundleTexture SetUICameraDebug SetObjectAndChildrenLayer "
                + "GetChild GetLastTouchPosition GetChildUILabel GetChildUIButton GetChildUISprite AddSlicedSpriteComponent GetControl LoadVideo "
                + "GetStackTraceModelName GetMemoryVail Upgrade IsFunExist IsFunctionExist IsMemExist DoLuaString ClearLuaPak ObjectIsExisted "
                + "DoGCCollect SetScreenResolution GetLuaObjectCount GetLuaNullObjectCount PrintLuaObject SetPlayerLevel PauseEditor "
                + "GetTransformPos GetTransformLocalPos SetTransformPos SetTransformLocalPos GetTransformRotation SetTransformRotation "
                + "GetTransformEulerAngles SetTransformLocalRotation GetTransformForward SetTransformLocalScale GetTransformLocalScale "
                + "PhysicRaycast SetGameScreenSize GetScreenSize EnableRemoteDebug GetSDCardAvailaleSize DoUnloadUnusedAssets GetBatteryLevel",
            "m_persistent_data_path m_streaming_assets_path m_android_loadfromfile_path m_temporary_cache_path m_lua_script_path "
                + "sound_path lua_key_path m_Platform DelayUnloadFrameConnt m_data_path debugUILog",
            "IsFullPackage"
        },
    };
}
