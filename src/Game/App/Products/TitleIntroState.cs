namespace Pawnhollow;

/// <summary>Remembers that the characters of the title screen have arrived, so that the next scene does not repeat their entrance.</summary>
public sealed class TitleIntroState
{
    private bool hasPlayed;

    public void SetPlayed() => hasPlayed = true;

    /// <summary>Returns whether the characters are there, and resets it.</summary>
    public bool Consume() => Interlocked.Exchange(ref hasPlayed, false);
}
