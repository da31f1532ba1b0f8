namespace Scripting;

/// <summary>
/// The Lua state during a call of a function that is written against it: <c>static int F(CallingScript L)</c> reads its own
/// arguments and returns the number of its results. It has a type of its own so that no number is taken for one.
/// </summary>
public readonly struct CallingScript(nint L)
{
    readonly nint state = L;

    public static implicit operator nint(CallingScript script) => script.state;
}
