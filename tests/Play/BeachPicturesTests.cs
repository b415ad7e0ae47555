using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Pictures of the nine boards of the first chapter as the child first sees them: out/pictures/place-*.png.</summary>
public sealed class BeachPicturesTests : IDisposable
{
    /// <summary>The first square of each board, from the lower left corner of the map.</summary>
    private static readonly Cell[] Boards =
        [new(6, 3), new(14, 3), new(23, 3), new(26, 9), new(18, 10), new(9, 10), new(2, 15), new(11, 17), new(18, 17)];

    private readonly TestGame game = new(AllContent.Install);

    public void Dispose() => game.Dispose();

    [Fact]
    public void EveryBoardHasItsOwnLook()
    {
        var king = game.Load(nameof(BeachChapter)).Find<BoardPiecePlayer>()!.BoardPiece;
        foreach (var (number, cell) in Boards.Index())
        {
            game.Do(() =>
            {
                king.Cell = cell;
                king.UpdatePositionFromCell();
            });
            game.Wait(4);
            game.Save($"place-{number + 1}");
        }
        game.ExpectNoFailures();
    }
}
