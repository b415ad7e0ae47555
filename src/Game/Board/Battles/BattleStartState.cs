using System.Numerics;

namespace Pawnhollow;

/// <summary>The pieces of a battle as it begins, so that it can be fought again. Things that lie on its board stay as they are.</summary>
internal sealed class BattleStartState
{
    private readonly Board board;
    private readonly Thing container;
    private readonly Func<Thing>[] templates;

    public BattleStartState(Board board)
    {
        this.board = board;
        container = board.Thing.Child("Layers/Pieces")
            ?? throw new MissingReferenceException($"{board.Thing.Path} has no pieces to fight with: Layers/Pieces was expected below it.");
        templates = [.. Pieces.Select(piece => piece.Thing.Template
            ?? throw new InvalidOperationException($"{piece.Thing.Path} was made without a template, so it can't fight more than once."))];
    }

    /// <summary>All that fight, also those who were taken.</summary>
    private IEnumerable<BoardPiece> Pieces => container.Children.Select(thing => thing.Find<BoardPiece>())
        .OfType<BoardPiece>().Where(piece => piece.Type != BoardPieceType.Interactive);

    /// <summary>Puts the pieces back as they were at the start.</summary>
    public void Reset()
    {
        foreach (var piece in Pieces.ToArray())
        {
            if (board.Pieces.Contains(piece)) board.RemovePiece(piece);
            piece.Thing.DestroyNow();
        }
        foreach (var template in templates)
        {
            var thing = template();
            container.Add(thing);
            board.AddPiece(thing.Get<BoardPiece>());
        }
    }
}
