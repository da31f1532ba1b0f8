using Client.Toolkit;
using EbonEngine;
using Data = Client.GameUI.MiniHtmlParser.Data;

namespace Client.GameUI;

// Parses the text into nodes and loads their atlases.
partial class UIRichlabel : IAtlasUser
{
    static readonly MiniHtmlParser mRichParser = new();

    readonly List<UIRichNode> mRichNodeList = [];
    /// <summary>Allocated for each text: the load for the previous text may still hold the old list.</summary>
    List<string> mAtlasList = [];
    /// <summary>Some piece is positioned absolutely, which turns off line wrapping.</summary>
    bool mRelayoutByUser;

    void Init()
    {
        mDirty = mRelayoutByUser = false;
        mRichNodeList.Clear();
        mAtlasList = [];
        if (mText.Length == 0)
        {
            ClearWidget();
            return;
        }
        foreach (var data in mRichParser.Parse(mText).Used)
            if (data.data.Length == 0) TypeSetImage(data);
            else TypeSetText(data);
        mRichParser.Clear();

        var asked = mAtlasList;
        ResCommon.instance.getAtlases?.Invoke(asked, () => AwaitAtlases(asked));
    }

    /// <summary>Runs when the atlas bundles have loaded or failed. Their textures may still be decoding.</summary>
    void AwaitAtlases(List<string> atlases)
    {
        int missing = 1;
        foreach (string name in atlases)
        {
            missing++;
            if (ResCommon.instance.getAtlas?.Invoke(null, name, Arrived, false).OrNull() is not null) Arrived();
        }
        Arrived();

        // If the default atlas was a placeholder, this runs again for the real one and repeats the layout.
        void Arrived()
        {
            if (--missing > 0 || this == null || !ReferenceEquals(atlases, mAtlasList)) return;
            foreach (var node in mRichNodeList)
                if (node is UIRichImage image && (image.width == 0 || image.height == 0)) TakeNaturalSize(image);
            mNeedReLayout = true;
        }
    }

    bool IAtlasUser.UsesAtlas(string name) => mAtlasList.Contains(name);
    void IAtlasUser.RequestAtlasAgain() => mDirty = true;
    /// <summary>Call when fonts may have come that were missing: their text was dropped.</summary>
    internal void LookForMissingFonts() => mDirty = true;

    void TypeSetImage(Data data)
    {
        var image = new UIRichImage();
        image.InitAttr(data.atom_list);
        if (image.spriteList.Count == 0) return;
        mRichNodeList.Add(image);
        NeedAtlas(image.atlasName);
        mRelayoutByUser |= image.hasPosition;
    }

    /// <summary>A literal backslash-n is a line break too.</summary>
    void TypeSetText(Data data)
    {
        string[] lines = data.data.Replace("\\n", "\n", StringComparison.Ordinal).Split('\n');
        for (int i = 0; i < lines.Length; i++)
        {
            if (i > 0) mRichNodeList.Add(new UIRichNewLine());
            if (lines[i].Length == 0) continue;
            var words = NewText(lines[i]);
            words.InitAttr(data.atom_list);   // also adds it to the nodes, split by font
            if (words.hasBackground) NeedAtlas(words.bgAtlas);
            mRelayoutByUser |= words.hasPosition;
        }
    }

    UIRichText NewText(string text)
    {
        var words = new UIRichText { richLabel = this, text = text, fontSize = mFontSize, color = mTextColor };
        if (mFontName.Length > 0)
        {
            words.dynamicFontName = mFontName;
            words.bitmapFontName = mBitmapFontName;
        }
        if (mOutlineColor.A > 0)
        {
            words.effectStyle = UILabel.Effect.Outline;
            words.effectColor = mOutlineColor;
        }
        return words;
    }

    internal void AddNewTextNode(UIRichText node) => mRichNodeList.Add(node);

    void NeedAtlas(string name)
    {
        if (name.Length > 0 && !mAtlasList.Contains(name)) mAtlasList.Add(name);
    }

    /// <summary>Takes the size of the first sprite.</summary>
    static void TakeNaturalSize(UIRichImage image)
    {
        if (ResCommon.instance.getAtlas?.Invoke(null, image.atlasName, null, false).OrNull() is not { } atlas) return;
        if (atlas.GetSprite(image.spriteList[0]) is not { } sprite) return;
        image.width = Even(atlas.pixelSize * (sprite.width + sprite.paddingLeft + sprite.paddingRight));
        image.height = Even(atlas.pixelSize * (sprite.height + sprite.paddingTop + sprite.paddingBottom));
    }
}
