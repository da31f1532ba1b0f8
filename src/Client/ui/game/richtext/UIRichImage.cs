/*
 * Turns the attributes of a sprite element into the settings of an inline image. The inherited
 * InitAttr passes each enclosing element to Apply, outermost first, so an inner sprite element
 * overrides the single values of an outer one but adds to its frames. Nothing is loaded or
 * measured here.
 */
using Client.Toolkit;
using Atom = Client.GameUI.MiniHtmlParser.Atom;

namespace Client.GameUI;

/// <summary>An inline sprite, or a frame animation of several.</summary>
sealed class UIRichImage : UIRichNode
{
    public string atlasName = "";
    /// <summary>
    /// Frames in source order. The parser keeps repeated attributes, so sprite="a" sprite="b" gives
    /// two frames.
    /// </summary>
    public readonly List<string> spriteList = [];
    /// <summary>Seconds per frame.</summary>
    public float interval = 0.333f;
    public UIBasicSprite.Type fillType = UIBasicSprite.Type.Simple;
    public bool ignoreBatch, isgray;

    /// <summary>
    /// Replaces the base default, which is the top of the line.
    /// </summary>
    public UIRichImage() => align = UIVAlign.UIAlign_AtCenter;

    public override UIRichType richType => UIRichType.RichTypeImage;

    protected override void Apply(in Atom atom)
    {
        if (atom.atom_name != "sprite")
        {
            // Keeps click, position and depth elements working around an image.
            base.Apply(atom);
            return;
        }
        foreach (var (key, value) in atom.attr_list.Used)
            switch (key)
            {
                case "width": width = ParseInt(value, width); break;
                case "height": height = ParseInt(value, height); break;
                case "atlas": atlasName = value; break;
                case "sprite": spriteList.Add(value); break;
                case "interval": interval = ParseFloat(value, interval); break;
                case "align": align = ParseAlign(value, align); break;
                case "ignoreBatch": ignoreBatch = ParseBool(value, ignoreBatch); break;
                case "isgray": isgray = ParseBool(value, isgray); break;
                case "type":
                    // An unknown name keeps the current type.
                    fillType = value switch
                    {
                        "simple" => UIBasicSprite.Type.Simple,
                        "sliced" => UIBasicSprite.Type.Sliced,
                        "tiled" => UIBasicSprite.Type.Tiled,
                        "filled" => UIBasicSprite.Type.Filled,
                        _ => fillType,
                    };
                    break;
            }
    }
}
