/*
 * Tests calling script methods and reading members by name. Send goes to the components of one
 * object, Broadcast also to its active descendants, and CallByName and ReadByName work on a single
 * script. Base notes each call in Heard, so a test can check both the returned bool, which says
 * whether a fitting method was found, and what really ran. Button overrides one method to show
 * that the derived version is called.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public sealed partial class MessageTests : IDisposable
{
    readonly Stage stage = new();
    readonly GameObject target = new("target");
    public void Dispose() => stage.Dispose();

    partial class Base : ScriptBehaviour
    {
        internal readonly List<string> Heard = [];
        /// <summary>
        /// Private methods can be called by name too, also on a Button, which only inherits them.
        /// </summary>
        void OnPress(bool pressed) => Heard.Add($"press {pressed}");
        protected virtual void OnClick() => Heard.Add("click");
        void OnDrop(GameObject? what) => Heard.Add($"drop {what?.Name}");
        void OnKey(KeyCode key) => Heard.Add($"key {key}");
        void Set(string name, int value) => Heard.Add($"{name}={value}");
        void Set(string name, float value) => Heard.Add($"{name}~{value}");
        void Set() => Heard.Add("set");
        void Fail()
        {
            Heard.Add("fail");
            throw new InvalidOperationException("broken");
        }
        public int Value => 42;
        public string Text = "text";
    }
    partial class Button : Base { protected override void OnClick() => Heard.Add("button"); }

    [Fact]
    public void A_message_calls_the_method_of_that_name_on_every_component_that_has_it()
    {
        var (plain, button) = (target.Add<Base>(), target.Add<Button>());
        // Being disabled does not keep a component from receiving messages.
        plain.Enabled = false;
        Assert.True(target.Send("OnPress", true));
        Assert.True(target.Send("OnClick"));
        // An argument the method does not take is dropped. The reverse fails: OnPress without its
        // argument, or with one of the wrong type, is not called, and Send returns false.
        Assert.True(target.Send("OnClick", new Vector2(1, 2)));
        Assert.True(target.Send("OnDrop", target));
        Assert.True(target.Send("OnDrop", null));
        Assert.True(target.Send("OnKey", KeyCode.Escape));
        Assert.False(target.Send("OnPress", "no bool"));
        Assert.False(target.Send("OnPress"));
        Assert.False(target.Send("OnNothing"));
        // Neither class has a method of its own for this engine callback, so there is nothing to
        // call.
        Assert.False(target.Send("OnUpdate"));
        Assert.Equal(["press True", "click", "click", "drop target", "drop ", "key Escape"], plain.Heard);
        Assert.Equal(["press True", "button", "button", "drop target", "drop ", "key Escape"], button.Heard);
    }

    [Fact]
    public void Methods_are_called_with_the_arguments_that_fit_and_members_are_read()
    {
        var script = target.Add<Button>();
        // The argument types choose the overload: 1 takes the int version, which writes =, and 2f
        // the float version, which writes ~. An empty list takes the one without parameters.
        Assert.True(script.CallByName("Set", ["a", 1]));
        Assert.True(script.CallByName("Set", ["b", 2f]));
        Assert.True(script.CallByName("Set", []));
        Assert.Equal(["a=1", "b~2", "set"], script.Heard);
        Assert.True(script.ReadByName("Value", out object? value) && value is 42);
        Assert.True(script.ReadByName("Text", out value) && value is "text");
        // Heard is internal, unlike the public Value and Text, and is not readable by name.
        Assert.False(script.ReadByName("Heard", out _));
    }

    [Fact]
    public void A_broadcast_reaches_active_descendants_and_a_failure_stops_no_other()
    {
        var asleep = new GameObject("asleep", target.Transform) { Active = false }.Add<Base>();
        Base[] awake = [target.Add<Base>(), target.Add<Base>(), new GameObject("child", target.Transform).Add<Base>()];
        // Three active components throw, two of them on the same object, and each failure is
        // logged separately. The inactive child is passed over, so it adds no fourth error.
        Assert.Equal(3, stage.ErrorsOf(() => target.Broadcast("Fail")).Count());
        Assert.All(awake, static one => Assert.Equal(["fail"], one.Heard));
        Assert.Empty(asleep.Heard);
    }

    [Fact]
    public void Common_messages_allocate_nothing()
    {
        target.Add<Quiet>();
        // The first call stays outside the measurement, so what is set up only once does not
        // count.
        target.Send("OnPress", true);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 1000; i++)
        {
            target.Send("OnPress", i % 2 == 0);
            target.Send("OnClick");
        }
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }
    partial class Quiet : ScriptBehaviour { void OnPress(bool pressed) { } void OnClick() { } }
}
