namespace Client.Core;

/// <summary>A mutable triple, such as an error's code, text key and default text. Nothing here uses it: it is kept for older games.</summary>
public class Tuple<A, B, C>(A item1, B item2, C item3)
{
    public A Item1 { get; set; } = item1;
    public B Item2 { get; set; } = item2;
    public C Item3 { get; set; } = item3;
}
