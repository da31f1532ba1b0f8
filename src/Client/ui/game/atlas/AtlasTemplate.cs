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
        public int reference => uiTextureMap.Count;

        /// <summary>False when the icon is not in this atlas.</summary>
        public bool SetTextureByName(UITexture uiTexture, string picture, ref bool changed)
        {
            if (!textureAssetMap.ContainsKey(picture))
            {
                Remove(uiTexture);
                JLog.Log("[warning]warning happen when SetTextureByName in AtlasTemplate, warning message is : textureAssetMap is not contains {0}", picture);
                return false;
            }
            if (uiTexture.mainTexture != texture)
            {
                uiTexture.mainTexture = texture;
                changed = true;
            }
            uiTextureMap[uiTexture] = picture;
            return true;
        }

        public void Remove(UITexture uiTexture)
        {
            if (uiTextureMap.Remove(uiTexture)) TakeOff(uiTexture, texture);
        }

        /// <summary>Removes the icon and clears the widgets that show it.</summary>
        public void Remove(string picture)
        {
            foreach (var (widget, shown) in uiTextureMap)
                if (shown == picture) Remove(widget);
            textureAssetMap.Remove(picture);
        }

        public void Destroy()
        {
            foreach (var widget in uiTextureMap.Keys) TakeOff(widget, texture);
            uiTextureMap.Clear();
            textureAssetMap.Clear();
            DestroyNow(texture);
        }
    }
}
