/*
 * Switches a widget to a loose or a packed icon and keeps the references that decide when icons
 * expire. Both paths first drop the widget's old reference, then set texture, material and shader,
 * and record the new one. Dropping an icon's last reference schedules it in removeRefMap and
 * recording cancels that, so in this order a widget can show the same loose icon again without
 * losing it.
 */
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// Tracks which widget references which icon. A widget is in at most one of the two maps.
partial class UIDynamicAtlas
{
    bool ShowLoose(UITexture uiTexture, string name)
    {
        if (!iconTextureMap.TryGetValue(name, out var texture) || texture == null) return false;
        // Comes before the comparison below, because leaving an atlas can set the widget's texture
        // to null.
        ReduceUITextureRef(uiTexture);
        bool changed = uiTexture.mainTexture != texture;
        if (changed) uiTexture.mainTexture = texture;
        SetMaterialAndShader(uiTexture, ref changed);
        uiTexture.useDynamicAtlas = false;
        Record(uiTexture, name, uiTextureIconMap);
        if (changed) uiTexture.RebindPanel();
        return true;
    }

    bool ShowPacked(UITexture uiTexture, string name)
    {
        if (!SetUITextureFromAtlasTexture(uiTexture, out bool changed, name)) return false;
        if (changed) uiTexture.RebindPanel();
        return true;
    }

    bool SetUITextureFromAtlasTexture(UITexture uiTexture, out bool changed, string name)
    {
        const string error = "[error]error happen when SetUITextureFromAtlasTexture DynamicAtlas, error message is ";
        changed = false;
        // The name must be in atlasTextureMap, or the indexer throws; Pack checks this before it
        // calls ShowPacked.
        var atlas = atlasTextureMap[name];
        if (!atlas.textureAssetMap.ContainsKey(name))
        {
            // The atlas was destroyed with its last widget.
            JLog.Log(error + "{0} is not contains in atlasTemp, remove {0} from atlasTextureMap", name);
            atlasTextureMap.Remove(name);
            return false;
        }
        if (uiTextureAtlasMap.GetValueOrDefault(uiTexture) == name) return true;
        // Read before the reference is dropped, since AtlasOf looks the widget up in
        // uiTextureAtlasMap.
        var left = AtlasOf(uiTexture);
        ReduceUITextureRef(uiTexture);
        // Without a cache time an atlas goes with its last widget. The target atlas is spared: its
        // only widget may be moving between two of its icons, which brings the count to 0 for a
        // moment.
        if (left is { reference: 0 } && left != atlas && _cacheTime <= 0) left.Destroy();
        if (!atlas.SetTextureByName(uiTexture, name, ref changed))
        {
            JLog.Log(error + "atlasTemp.SetTextureByName not success");
            return false;
        }
        uiTexture.useDynamicAtlas = true;
        SetMaterialAndShader(uiTexture, ref changed);
        Record(uiTexture, name, uiTextureAtlasMap);
        return true;
    }

    void SetMaterialAndShader(UITexture uiTexture, ref bool changed)
    {
        var material = uiTexture.Gray ? _grayMaterial : _mainMaterial;
        var shader = uiTexture.Gray ? _grayShader : _mainShader;
        // A null material or shader leaves the widget's own in place.
        if (material != null && uiTexture.material != material)
        {
            uiTexture.material = material;
            changed = true;
        }
        if (shader != null && uiTexture.shader != shader)
        {
            uiTexture.shader = shader;
            changed = true;
        }
    }

    void Record(UITexture uiTexture, string name, Dictionary<UITexture, string> map)
    {
        removeRefMap.Remove(name);
        map[uiTexture] = name;
        uiTexture.dynamicAtlas = this;
    }

    public override void ReduceUITextureRef(UITexture? uiTexture)
    {
        if (uiTexture is null) return;
        AtlasOf(uiTexture)?.Remove(uiTexture);
        Leave(uiTextureIconMap, ResType.ICON);
        Leave(uiTextureAtlasMap, ResType.ATLAS);

        void Leave(Dictionary<UITexture, string> map, ResType type)
        {
            // Only the last widget to leave schedules the icon: with a cache time of 5, two
            // widgets that leave at 8 and 10 make it expire at 15.
            if (map.Remove(uiTexture, out string? name) && !map.ContainsValue(name))
                removeRefMap[name] = new(name, type, RealTime.time + _cacheTime);
        }
    }

    AtlasTemplate? AtlasOf(UITexture widget) => uiTextureAtlasMap.TryGetValue(widget, out string? name) ? atlasTextureMap.GetValueOrDefault(name) : null;

    static void ClearTexture(UITexture widget, Texture texture)
    {
        // A widget that has since been given another texture keeps it.
        if (widget != null && widget.mainTexture == texture) widget.mainTexture = null;
    }
}
