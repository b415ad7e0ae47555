namespace Pawnhollow.Sound;

/// <summary>A sound of the game, and how to create it.</summary>
/// <param name="Folder">Folder of the file in the assets.</param>
/// <param name="Name">File name without its extension.</param>
/// <param name="Quality">Vorbis quality, from -1 to 10: the lowest one without an audible loss.</param>
/// <param name="Limits">Limits that the finished sound must keep.</param>
/// <param name="Play">Renders the sound.</param>
internal sealed record SoundDefinition(string Folder, string Name, int Quality, Limits Limits, Func<Stereo> Play)
{
    /// <summary>Checks the score. Null for sounds without one.</summary>
    public Func<Review>? CheckScore { get; init; }
}
