namespace Pawnhollow.Sound;

/// <summary>One sound of the game: the folder and name under which it ships, what it must keep to, and how it is played.</summary>
internal sealed record Recipe(string Folder, string Name, Limits Limits, Func<Stereo> Play)
{
    /// <summary>Looks at what is written, where that can break rules too.</summary>
    public Func<Review>? Proofread { get; init; }
}
