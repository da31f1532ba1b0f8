namespace Travix;

/// <summary>What a connection id stands for: a connection or a port that is listened on.</summary>
abstract class Link(uint id)
{
    public uint Id => id;

    /// <summary>Its last event was handed over: the id stands for nothing any more.</summary>
    public bool IsOver { get; protected set; }

    /// <summary>Hands over the next event, if there is one. Never waits.</summary>
    public abstract bool Deliver(NetworkManager owner);

    /// <summary>Ends it at once. The event that says so is still to be handed over.</summary>
    public abstract void Close();
}
