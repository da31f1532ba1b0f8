namespace Client.Toolkit;

/// <summary>
/// Sets a control's static <c>current</c> while its callbacks run, and restores the previous value afterwards, also when
/// one throws. A control whose callbacks must not nest checks <c>current</c> first.
/// </summary>
readonly ref struct CurrentScope<T> where T : class
{
    readonly ref T? current;
    readonly T? previous;

    public CurrentScope(ref T? current, T control)
    {
        this.current = ref current;
        previous = current;
        current = control;
    }

    public void Dispose() => current = previous;
}

static class CurrentScope
{
    public static CurrentScope<T> Enter<T>(ref T? current, T control) where T : class => new(ref current, control);
}
