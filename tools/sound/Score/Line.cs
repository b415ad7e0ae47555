namespace Pawnhollow.Sound;

/// <summary>What one instrument plays through one section: a melody written out, or a pattern that walks through the chords.</summary>
internal sealed record Line(string Section, string Part, string Instrument, bool IsMelody, double Start)
{
    public bool HasPitch => InstrumentBank.Get(Instrument).HasPitch;

    public List<Tone> Tones { get; } = [];

    public List<Note> Notes { get; } = [];

    public override string ToString() => $"{Part} in {Section}";
}
