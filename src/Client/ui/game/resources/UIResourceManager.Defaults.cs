/*
 * Loads a fallback atlas and a fallback icon, holds each while it is the default, and lets it go
 * when another takes its place. Both preload methods work alike: a local GiveWay drops the present
 * default unless it is the one asked for, a load is requested if needed, and a local Use takes
 * over the result. GetIcon and GetDynamic show mDefaultIconTexture while the real icon is on its
 * way, and InstantiateIconResource puts mDefaultIconBundle in place of a bundle that failed.
 */
using Client.Core;
using Client.Res;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

// What is shown in place of atlases and icons that must be downloaded first, or cannot be had.
public sealed partial class UIResourceManager
{
    UIAtlas? mdefaultAtlas;
    /// <summary>Keeps the bundle open.</summary>
    WWWLoader? mDefaultIconBundle;
    /// <summary>
    /// Decoded from mDefaultIconBundle and held with it: Use sets both or neither, and
    /// DropDefaultIcon clears both.
    /// </summary>
    Texture? mDefaultIconTexture;

    /// <summary>Every sprite of a missing atlas shows this one picture.</summary>
    public void PreLoadDefaultAtlas(string atlasname, string spritename)
    {
        if (string.IsNullOrEmpty(atlasname) || string.IsNullOrEmpty(spritename))
        {
            JLog.LogError("UIResourceManager.PreLoadDefaultAtlas parameter error.");
            return;
        }
        if (!GiveWay()) return;
        if (FindAtlas(atlasname) is not null)
        {
            JLog.Log("UIResourceManager.PreLoadDefaultAtlas the default atlas already preload.  atlasname[{0}]", atlasname);
            Use();
        }
        else RequestAtlas(atlasname, Use, false);

        // False when the atlas is the default one already.
        bool GiveWay()
        {
            if (mdefaultAtlas == null) return true;
            if (mdefaultAtlas.Name == atlasname)
            {
                JLog.Log("UIResourceManager.PreLoadDefaultAtlas the default atlas already preload.  atlasname[{0}]", atlasname);
                return false;
            }
            JLog.Log("UIResourceManager.PreLoadDefaultAtlas change the default atlas. oldAtlas[{0}] newAtlas[{1}]", mdefaultAtlas.Name, atlasname);
            AddResRefMap(null, mdefaultAtlas.Name, KindOfAtlas(mdefaultAtlas.Name));
            mdefaultAtlas = null;
            return true;
        }

        void Use()
        {
            // If the atlas is still not there, this request sets no default, and the one that
            // GiveWay dropped earlier is not restored.
            if (FindAtlas(atlasname) is not { } atlas) return;
            // The atlas's own GameObject is entered as the user, so this entry does not hang on
            // any widget.
            AddResRefMap(atlas.GameObject, atlasname, KindOfAtlas(atlasname));
            atlas.UseAsDefaultAtlas(spritename);
            // Another default may have been set during the load. If A and then B are requested and
            // B arrives first, A replaces B on arrival: the last to arrive wins.
            if (GiveWay()) mdefaultAtlas = atlas;
        }
    }

    public void PreloadDefaultIcon(string iconbundle, string iconname)
    {
        if (string.IsNullOrEmpty(iconbundle) || string.IsNullOrEmpty(iconname))
        {
            JLog.LogError("UIResourceManager.PreloadDefaultIcon parameter error.");
            return;
        }
        string path = GetUrlFromIconPath(iconbundle);
        if (GiveWay()) AddWWWLoaderQueueToBatch(path, null, Use, AssetPRI.DownloadPRI_High);

        bool GiveWay()
        {
            if (mDefaultIconBundle is null) return true;
            // Only the bundle is compared, so asking for another iconname of the same bundle keeps
            // the present picture.
            if (mDefaultIconBundle.url == FullPath(path))
            {
                JLog.Log("UIResourceManager.PreloadDefaultIcon the default icon already preload.  iconPath[{0}]", path);
                return false;
            }
            JLog.Log("UIResourceManager.PreloadDefaultIcon change the default icon. oldIcon[{0}] newIcon[{1}]", mDefaultIconBundle.url, path);
            DropDefaultIcon();
            return true;
        }

        void Use(WWWLoaderBatch batch)
        {
            // Given back first, so that no early return below leaves the batch counted. The loader
            // gets a count of its own, and only on success.
            batch.BatchRefCount--;
            // One path was requested, so its loader is the first in the queue.
            var loader = batch.dependentLoaderQueue[0];
            if (!GiveWay() || !loader.loadedSuccess || loader.Load(iconname, typeof(TextAsset)) is not TextAsset picture) return;
            mDefaultIconTexture = WebPConvert.ConvertTextureImmediately(picture.Bytes.ToArray(), TextureCategory.UITexture, false, true);
            DestroyNow(picture);
            if (mDefaultIconTexture is null) return;
            mDefaultIconTexture.Name = iconname;
            mDefaultIconBundle = loader;
            loader.WWWLoaderRefCount++;
        }
    }

    void DropDefaultIcon()
    {
        DestroyNow(mDefaultIconTexture);
        // Returns the one count that Use took. The fields are cleared afterwards, so a second call
        // cannot lower it again.
        if (mDefaultIconBundle is not null) mDefaultIconBundle.WWWLoaderRefCount--;
        (mDefaultIconTexture, mDefaultIconBundle) = (null, null);
    }
}
