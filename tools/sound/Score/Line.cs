namespace Pawnhollow.Sound;

/// <summary>What one instrument plays in one section: a written melody, or a pattern that follows the chords.</summary>
internal sealed record Line(string Section, string Part, string Instrument, bool IsMelody, double Start)
{
    public bool HasPitch => InstrumentBank.Get(Instrument).HasPitch;

    public List<Tone> Tones { get; } = [];

    public List<Note> Notes { get; } = [];

    public override string ToString() => $"{Part} in {Section}";
}
