namespace Pawnhollow.Sound;

/// <summary>The result of a check: the measured values and the broken rules.</summary>
internal sealed class Review(string measures)
{
    public string Measures { get; } = measures;

    public List<string> Faults { get; } = [];

    public void Expect(bool holds, string fault)
    {
        if (!holds) Faults.Add(fault);
    }
}
