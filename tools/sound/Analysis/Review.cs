namespace Pawnhollow.Sound;

/// <summary>What was measured, in a few words, and which rules it breaks.</summary>
internal sealed class Review(string measures)
{
    public string Measures { get; } = measures;

    public List<string> Faults { get; } = [];

    public void Expect(bool holds, string fault)
    {
        if (!holds) Faults.Add(fault);
    }
}
