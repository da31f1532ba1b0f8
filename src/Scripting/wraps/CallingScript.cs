namespace Scripting;

/// <summary>
/// The Lua state as the parameter of a raw function: <c>static int F(CallingScript L)</c> reads its own arguments and returns its
/// result count. A separate type keeps the generator from mistaking an ordinary integer for the state.
/// </summary>
public readonly struct CallingScript(nint L)
{
    readonly nint state = L;

    public static implicit operator nint(CallingScript script) => script.state;
}
