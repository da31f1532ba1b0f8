namespace EbonEngine;

partial class GameObject
{
    /// <summary>
    /// A deep copy with the same local transform, named with the suffix "(Clone)". Set again what it does not take over: functions given to
    /// listeners, the Overrides and the OrderInQueue of a renderer, and the IgnoresTimeScale of an animation. A figure's animation begins anew,
    /// and the bones that it does not move stay as they are: clone the figure before it falls or waves.
    /// </summary>
    /// <param name="parent">Null puts it at the top of the scene.</param>
    public GameObject Clone(Transform? parent = null)
    {
        // Built as a template, so that no callback runs before every field of the hierarchy is set.
        var copy = Cloner.Copy([this])[0];
        copy.Name = Name + "(Clone)";
        copy.Activate(parent);
        return copy;
    }

    internal void Activate(Transform? parent = null)
    {
        template = false;
        Transform.Enter(parent.OrNull());
    }

    /// <summary>
    /// The only place where ActiveInHierarchy changes. Callbacks may change the activity or the hierarchy again, so each step
    /// reads the current state, and the loop over the children restarts when they change.
    /// </summary>
    internal void RefreshActive()
    {
        bool now = active && !template && !Ending && Transform.Parent?.GameObject.ActiveInHierarchy != false;
        if (now == ActiveInHierarchy) return;
        ActiveInHierarchy = now;
        foreach (var component in components) (component as Behaviour)?.Refresh();
        var children = Transform.Children;
        for (int i = 0; i < children.Count;)
        {
            var child = children[i];
            child.GameObject.RefreshActive();
            i = i < children.Count && ReferenceEquals(children[i], child) ? i + 1 : 0;
        }
    }

    /// <summary>
    /// Deactivates the whole hierarchy, runs all <c>OnDestroyed</c> callbacks while it still exists, then destroys it. An object
    /// that a callback moves out of the hierarchy survives, unless it has had its own callback already.
    /// </summary>
    internal override void End()
    {
        if (!Application.HasQuit && Engine.Current.Scripts.First?.Transform is { Parent: { } above } main && above.IsChildOf(Transform))
            main.SetParent(null);
        RefreshActive(); // DestroyNow has set Ending
        var doomed = new List<GameObject>();
        Collect(this, doomed);
        foreach (var target in doomed) target.RefreshActive(); // a callback may have started this in the middle of an activity change
        int told = 0;
        for (int i = 0; i < doomed.Count; i++)
        {
            var target = doomed[i];
            if (target.Transform.IsChildOf(Transform))
            {
                doomed[told++] = target;
                foreach (var component in target.components) component.NotifyDestroyed();
                continue;
            }
            if (target == null) continue;
            target.Ending = false;
            target.RefreshActive();
        }
        doomed.RemoveRange(told, doomed.Count - told);

        // In reverse order, so that removing a child from its parent's list shifts no others.
        for (int i = doomed.Count - 1; i >= 0; i--)
        {
            var late = doomed[i].Transform.Children; // created by the destruction callbacks
            if (late.Count > 0)
                foreach (var child in late.ToArray()) DestroyNow(child.GameObject);
            doomed[i].Transform.Exit();
            foreach (var component in doomed[i].components) MarkDestroyed(component);
            MarkDestroyed(doomed[i]);
        }

        static void Collect(GameObject target, List<GameObject> doomed)
        {
            target.Ending = true;
            doomed.Add(target);
            foreach (var child in target.Transform.Children) Collect(child.GameObject, doomed);
        }
    }
}
