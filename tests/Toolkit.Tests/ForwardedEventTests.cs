/*
 * Checks that UIForwardEvents does not loop endlessly when two objects forward clicks to each
 * other.
 */
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed partial class ForwardedEventTests
{
    sealed partial class Ear : ScriptBehaviour
    {
        public int Clicks;
        void OnClick() => Clicks++;
    }

    [Fact]
    public void An_event_is_forwarded_only_once_around_a_cycle_of_objects()
    {
        using var stage = new Stage();
        GameObject one = new("one"), other = new("other");
        var ears = new[] { one.Add<Ear>(), other.Add<Ear>() };
        foreach (var (from, to) in new[] { (one, other), (other, one) })
        {
            var forward = from.Add<UIForwardEvents>();
            forward.target = to;
            forward.onClick = true;
        }
        one.Send("OnClick");
        // "one" hears the click, "other" hears it forwarded, and "one" hears it again on its
        // return. There it stops, so the counts are 2 and 1.
        Assert.Equal((2, 1), (ears[0].Clicks, ears[1].Clicks));
    }
}
