namespace Pawnhollow.Sound;

/// <summary>One sound of the game.</summary>
/// <param name="Folder">The folder in which it ships.</param>
/// <param name="Name">Its name there.</param>
/// <param name="Quality">How much is kept of it, from -1 to 10: as much as one can hear, and no more.</param>
/// <param name="Limits">What it must keep to.</param>
/// <param name="Play">How it comes about.</param>
internal sealed record SoundDefinition(string Folder, string Name, int Quality, Limits Limits, Func<Stereo> Play)
{
    /// <summary>Looks at what is written, where that can break rules too.</summary>
    public Func<Review>? Proofread { get; init; }
}
