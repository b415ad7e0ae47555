namespace Pawnhollow.Benchmarks;

/// <summary>
/// Marks a static method that measures something and returns the result. The program runs it five times and prints the median beside
/// the limit.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MeasuredAttribute(string name, double limit, string unit = "ms") : Attribute
{
    public string Name => name;

    public double Limit => limit;

    public string Unit => unit;
}
