using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

partial class UIRichlabel
{
    internal new enum WidgetType { label, sprite, bgSprite, frameSprite }

    /// <summary>A pooled widget that shows one piece of a rich text, with its touch components.</summary>
    internal sealed partial class RichWidget
    {
        [Stored] public WidgetType widgetType;
        [Stored] public UIWidget widget = null!;
        /// <summary>Relative to the rich label's depth.</summary>
        [Stored] public int depth;
        public bool used;
        /// <summary>The link that a finger went down on. The piece may show another one when it goes up.</summary>
        (int EventID, string Param) pressedLink;

        /// <summary>Resets what the previous piece has set up.</summary>
        public void Clear()
        {
            if (widget.Get<UIEventListener>() is { } listener)
            {
                listener.Clear();
                listener.Enabled = false;
            }
            widget.Get<ButtonPress>()?.Stop();
            Disable(widget.Get<Collider>());
            Disable(widget.Get<UIDragScrollView>());
            Disable(widget.Get<TweenColorLetters>());
            Disable(widget.Get<TweenLetters>());
            widget.Transform.LocalScale = Vector3.One;
            widget.ignorCaculateVisible = false;   // a list sets it for what is in its rows

            static void Disable(Behaviour? helper)
            {
                if (helper is not null) helper.Enabled = false;
            }
        }

        /// <summary>Disables the widget, so that it references no atlas and does not count towards its parent's bounds.</summary>
        public void Retire()
        {
            if (widget == null || !widget.Enabled) return;
            Clear();
            switch (widget)
            {
                case UILabel label:
                    label.SilenceSetText("");
                    label.applyGradient = false;
                    break;
                case UIExFrameASprite frames:
                    frames.Clear();
                    frames.AtlasName = "";
                    break;
                case UISprite sprite: sprite.AtlasName = ""; break;
            }
            widget.Enabled = false;
        }

        /// <summary>Makes the piece clickable.</summary>
        public void Listen(UIRichlabel owner, UIRichNode node)
        {
            var target = widget.GameObject;
            PentoTools.AddWidgetCollider(target);
            if (target.Get<Collider>() is { } area) area.Enabled = true;
            if (node.canScroll) target.GetOrAdd<UIDragScrollView>().Enabled = true;
            var listener = UIEventListener.Get(target);
            listener.Enabled = true;
            if (node.scale) AnimatePress();
            else ClickAtOnce();

            void ClickAtOnce()
            {
                var link = (node.eventID, node.param);
                listener.onPress = (_, isPressed) => { if (isPressed) pressedLink = link; };
                listener.onClick = _ => { if (pressedLink == link) Click(); };
            }

            void AnimatePress()
            {
                var press = target.GetOrAdd<ButtonPress>();
                var spring = target.GetOrAdd<TweenScale>();
                spring.Enabled = false;
                listener.onPress = (_, isPressed) =>
                {
                    if (isPressed) press.Begin(spring, Click);
                    else press.End();
                };
                listener.onDragStart = _ => press.CancelClick();
            }

            void Click() => owner.NodeClickCallback(node.eventID, target, node.param);
        }
    }
}
