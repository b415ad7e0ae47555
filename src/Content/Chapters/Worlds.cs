using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>The worlds of the game, with the scenes of their chapters in the order of the story.</summary>
public static class Worlds
{
    /// <summary>
    /// The chapters in the order of the story, with the pieces that the player has at least when it plays there. Saves refer to a chapter by
    /// its number, which never changes: a new chapter gets the next free one, wherever it belongs in the story.
    /// </summary>
    private static readonly (string Chapter, int Number, string[] Pieces)[] Story =
    [
        (nameof(BeachChapter), 0, []),
        (nameof(MeadowChapter), 1, ["king", "rook"]),
        (nameof(SnowChapter), 2, ["king", "rook", "knight", "pawn"]),
        (nameof(CastleChapter), 3, ["king", "rook", "knight", "pawn", "bishop"]),
    ];

    /// <param name="content">Must contain the pieces already.</param>
    /// <param name="services">The services of the game.</param>
    public static void Install(Catalogue content, Container services) => services.Bind(new WorldSettings(new World("Pawnhollow",
        [.. Story.OrderBy(part => part.Number).Select(part => new World.Chunk(new SceneField(part.Chapter))
        {
            RequiredPieces = [.. part.Pieces.Select(piece => new InventoryPieceRequirement(content.Get<Item>(piece)))],
        })])
    {
        Order = [.. Story.Select(part => part.Number)],
    })
    {
        Opening = nameof(OpeningFilm),
    });
}
