namespace EbonEngine;

partial class GameObject
{
    /// <summary>A deep copy, named with the suffix "(Clone)", with the same local placement.</summary>
    public GameObject Clone(Transform? parent = null)
    {
        // Assembled as a template, so that nothing runs before every field of the hierarchy is in place.
        var copy = Cloner.Copy([this])[0];
        copy.Name = Name + "(Clone)";
        copy.BringToLife(parent);
        return copy;
    }

    internal void BringToLife(Transform? parent = null)
    {
        template = false;
        Transform.Enter(parent.OrNull());
    }

    /// <summary>
    /// The one place where activity changes. Callbacks may change it again, and the hierarchy too: each step asks for the
    /// present truth, and a change among the children begins their round anew.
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
    /// The whole hierarchy stops running, then hears that it ends while all of it still exists, and ends together. What an
    /// object moves elsewhere in its last callbacks, before it has heard of the end itself, lives on.
    /// </summary>
    internal override void End()
    {
        RefreshActive();
        var doomed = new List<GameObject>();
        Collect(this, doomed);
        foreach (var target in doomed) target.RefreshActive();   // this may have come from a callback halfway through a change of activity
        int told = 0;
        for (int i = 0; i < doomed.Count; i++)
        {
            var target = doomed[i];
            if (target.Transform.IsChildOf(Transform))
            {
                doomed[told++] = target;
                foreach (var component in target.components) component.TellDestroyed();
                continue;
            }
            if (target == null) continue;
            target.Ending = false;
            target.RefreshActive();
        }
        doomed.RemoveRange(told, doomed.Count - told);

        // From the end, where taking a child out of its parent's list moves no other.
        for (int i = doomed.Count - 1; i >= 0; i--)
        {
            var late = doomed[i].Transform.Children;   // made by the last callbacks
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
