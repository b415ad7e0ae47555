using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>The worlds of the game, with the scenes of their chapters in the order of the story.</summary>
public static class Worlds
{
    /// <summary>
    /// Each chapter, with the pieces that the player has at least when it plays there. Saves refer to a chapter by its index in this list.
    /// </summary>
    private static readonly (string Chapter, string[] Pieces)[] Story =
    [
        (nameof(BeachChapter), []),
        (nameof(MeadowChapter), ["king", "rook"]),
        (nameof(SnowChapter), ["king", "rook", "knight", "pawn"]),
        (nameof(CastleChapter), ["king", "rook", "knight", "pawn", "bishop"]),
    ];

    /// <param name="content">Must contain the pieces already.</param>
    /// <param name="services">The services of the game.</param>
    public static void Install(Catalogue content, Container services) => services.Bind(new WorldSettings(new World("Pawnhollow",
        [.. Story.Select(part => new World.Chunk(new SceneField(part.Chapter))
        {
            RequiredPieces = [.. part.Pieces.Select(piece => new InventoryPieceRequirement(content.Get<Item>(piece)))],
        })])));
}
