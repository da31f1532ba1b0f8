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
    public void An_event_goes_once_around_objects_that_hand_it_to_each_other()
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
        Assert.Equal((2, 1), (ears[0].Clicks, ears[1].Clicks));
    }
}
