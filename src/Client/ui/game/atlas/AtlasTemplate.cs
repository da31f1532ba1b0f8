/*
 * Keeps the books of one packed texture: where each icon lies in it, and which widget shows which
 * icon. PackAtlas fills the icon map, SetTextureByName registers a widget, and the Remove methods
 * take entries out again. The owner reads the widget count to decide when to call Destroy.
 */
using Client.Core;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

partial class UIDynamicAtlas
{
    /// <summary>An icon's UV rectangle in its atlas.</summary>
    readonly record struct TextureAsset(float x, float y, float width, float height, string name)
    {
        public Rect Area => new(x, y, width, height);
    }

    /// <summary>One packed texture, and the widgets that reference its icons.</summary>
    sealed class AtlasTemplate(Texture texture)
    {
        public readonly Dictionary<string, TextureAsset> textureAssetMap = [];
        readonly Dictionary<UITexture, string> uiTextureMap = [];

        public Texture atlasTexture => texture;
        /// <summary>
        /// Counts widgets, not icons: two widgets with the same icon make 2.
        /// </summary>
        public int reference => uiTextureMap.Count;

        /// <summary>False when the icon is not in this atlas.</summary>
        public bool SetTextureByName(UITexture uiTexture, string iconName, ref bool changed)
        {
            if (!textureAssetMap.ContainsKey(iconName))
            {
                // The widget also gives up the icon it had in this atlas, so a failed call leaves
                // it unregistered here.
                Remove(uiTexture);
                JLog.Log("[warning]warning happen when SetTextureByName in AtlasTemplate, warning message is : textureAssetMap is not contains {0}", iconName);
                return false;
            }
            if (uiTexture.mainTexture != texture)
            {
                uiTexture.mainTexture = texture;
                // Only ever raised, so that a change noted earlier by the caller survives.
                changed = true;
            }
            uiTextureMap[uiTexture] = iconName;
            return true;
        }

        public void Remove(UITexture uiTexture)
        {
            if (uiTextureMap.Remove(uiTexture)) ClearTexture(uiTexture, texture);
        }

        /// <summary>Removes the icon and clears the widgets that show it.</summary>
        public void Remove(string iconName)
        {
            foreach (var (widget, shown) in uiTextureMap)
                if (shown == iconName) Remove(widget);
            textureAssetMap.Remove(iconName);
        }

        public void Destroy()
        {
            foreach (var widget in uiTextureMap.Keys) ClearTexture(widget, texture);
            uiTextureMap.Clear();
            // The empty icon map is how SetUITextureFromAtlasTexture recognises a destroyed atlas
            // that atlasTextureMap still lists.
            textureAssetMap.Clear();
            DestroyNow(texture);
        }
    }
}
