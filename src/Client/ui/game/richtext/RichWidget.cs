using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Client.GameUI;

partial class UIRichlabel
{
    internal new enum WidgetType { label, sprite, bgSprite, frameSprite }

    /// <summary>A widget that shows pieces of texts, one after the other, with what makes it hear touches.</summary>
    internal sealed partial class RichWidget
    {
        [Stored] public WidgetType widgetType;
        [Stored] public UIWidget widget = null!;
        /// <summary>Above that of the rich label.</summary>
        [Stored] public int depth;
        public bool used;

        /// <summary>Takes off what the last piece has had.</summary>
        public void Clear()
        {
            if (widget.Get<UIEventListener>() is { } listener)
            {
                listener.Clear();
                listener.Enabled = false;
            }
            if (widget.Get<TweenScale>() is { } spring)
            {
                spring.onfinishedCallBack = null;
                spring.Enabled = false;
            }
            Disable(widget.Get<Collider>());
            Disable(widget.Get<UIDragScrollView>());
            Disable(widget.Get<TweenColorLetters>());
            Disable(widget.Get<TweenLetters>());
            widget.Transform.LocalScale = Vector3.One;

            static void Disable(Behaviour? helper)
            {
                if (helper is not null) helper.Enabled = false;
            }
        }

        /// <summary>Shows nothing, holds no atlas and does not count for the size of what is around the label.</summary>
        public void Rest()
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

        /// <summary>The piece can be clicked from now on.</summary>
        public void Listen(UIRichlabel owner, UIRichNode node)
        {
            var target = widget.GameObject;
            PentoTools.AddWidgetCollider(target);
            if (target.Get<Collider>() is { } area) area.Enabled = true;
            if (node.canScroll) target.GetOrAdd<UIDragScrollView>().Enabled = true;
            var listener = UIEventListener.Get(target);
            listener.Enabled = true;
            if (node.scale) new PressEffect(target, Click).Join(listener);
            else listener.onClick = _ => Click();

            void Click() => owner.NodeClickCallback(node.eventID, target, node.param);
        }
    }
}
