namespace Client.GameUI;

// A widget is first drawn in the frame after its creation. Widgets are therefore created before the layout, so that the new text appears at
// once and the old one stays until then.
partial class UIRichlabel
{
    /// <summary>False while there are widgets that have not started.</summary>
    bool PrepareWidgets()
    {
        Span<int> missing = stackalloc int[searched.Length];   // one for each widget type
        CountPieces(missing);
        bool areReady = true;
        foreach (var piece in mWidgetList)
        {
            missing[(int)piece.widgetType]--;
            areReady &= piece.widget == null || piece.widget.mStarted || !piece.widget.Running;
        }
        for (int type = 0; type < missing.Length; type++)
            for (; missing[type] > 0; missing[type]--) areReady &= AddPiece((WidgetType)type).widget.mStarted;
        return areReady;
    }

    /// <summary>An estimate: word wrapping can produce more lines than the total width suggests.</summary>
    void CountPieces(Span<int> pieces)
    {
        int x = 0;
        for (int i = 0; i < mRichNodeList.Count; i++)
        {
            var node = mRichNodeList[i];
            // The last word may move to the next line because of its rest.
            float wanted = x + node.width + MeasureWordRest(i + 1, width);
            bool fits = mRelayoutByUser || wanted <= width;
            int lines = fits ? 1 : 1 + (int)wanted / width;
            x = node is UIRichNewLine ? 0 : (x + node.width) % width;
            if (node is UIRichImage image) pieces[(int)TypeOf(image)]++;
            if (node is not UIRichText words) continue;
            int parts = Math.Min(lines, words.text.Length);
            pieces[(int)WidgetType.label] += parts;
            if (words.hasBackground) pieces[(int)WidgetType.bgSprite] += parts;
        }
    }
}
