namespace Travix;

/// <summary>The object behind a connection id: a connection or a listening port.</summary>
abstract class Link(uint id)
{
    public uint Id => id;

    /// <summary>Its last event has been delivered, and the id is no longer valid.</summary>
    public bool IsOver { get; protected set; }

    /// <summary>Delivers the next event, if there is one. Never blocks.</summary>
    public abstract bool Deliver(NetworkManager owner);

    /// <summary>Closes it immediately. The disconnect event is delivered later.</summary>
    public abstract void Close();
}
