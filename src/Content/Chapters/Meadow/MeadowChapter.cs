namespace Pawnhollow.Content;

/// <summary>
/// The second chapter: a knight at breakfast, a pond that only he can cross, and a pawn that is promoted. It ends at a gate behind which
/// the villain sneezes.
/// </summary>
public sealed class MeadowChapter : Chapter
{
    public MeadowChapter() : base("boards/meadow.tmx", Meadow.Landscape) => Horizon = [new("castle")];
}
