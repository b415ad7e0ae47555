namespace Pawnhollow.Rules;

/// <summary>
/// The board of a battle with its two sides. It knows how they stood at the start, so that they can fight again. Things that
/// lie on the board belong to no side and stay as they are, but for the squares that only a fight needs.
/// </summary>
internal sealed class BattleField
{
    private readonly GameObject container;
    private readonly Func<GameObject>[] templates;
    private readonly string playerTeam;

    public BattleField(Board board, string playerTeam)
    {
        Board = board;
        this.playerTeam = playerTeam;
        container = board.GameObject.Child("Layers/Pieces")
            ?? throw new MissingReferenceException($"{board.GameObject.Path} has no pieces to fight with: Layers/Pieces was expected below it.");
        templates = [.. Fighters.Select(piece => piece.GameObject.Template
            ?? throw new InvalidOperationException($"{piece.GameObject.Path} was made without a template, so it can't fight more than once."))];
    }

    public Board Board { get; }

    /// <summary>All that fight, also those who were taken. The child's own piece only comes by.</summary>
    private IEnumerable<BoardPiece> Fighters => container.Children.Where(gameObject => gameObject.Find<BoardPiecePlayer>() is null)
        .Select(gameObject => gameObject.Find<BoardPiece>()).OfType<BoardPiece>().Where(piece => piece.Type != BoardPieceType.Interactive);

    /// <summary>Squares on which a pawn becomes another piece. In the world their flower would promise something to the king.</summary>
    private IEnumerable<GameObject> Promotions => container.Children.Where(gameObject => gameObject.Find<InteractorPromotion>() is not null);

    /// <summary>The chess pieces of the child, or of the other side, that were not taken.</summary>
    public List<BoardPiece> GetSide(bool player) =>
        [.. Board.Pieces.Where(piece => piece.Type == BoardPieceType.Chess && piece.Team == playerTeam == player)];

    /// <summary>Puts the pieces back as they were at the start. Those of the child sleep until they are called.</summary>
    public void Reset()
    {
        foreach (var square in Promotions) square.Active = true;
        foreach (var piece in Fighters.ToArray())
        {
            if (Board.Pieces.Contains(piece)) Board.RemovePiece(piece);
            piece.GameObject.DestroyNow();
        }
        foreach (var template in templates)
        {
            var gameObject = template();
            container.Add(gameObject);
            Board.AddPiece(gameObject.Get<BoardPiece>());
        }
        HidePlayer();
    }

    public void HidePlayer()
    {
        foreach (var piece in GetSide(player: true)) piece.GameObject.Active = false;
    }

    /// <summary>Makes it a part of the world, where there are no more fights.</summary>
    public void Close()
    {
        Board.Composite = true;
        foreach (var gameObject in Fighters.Select(piece => piece.GameObject).Concat(Promotions)) gameObject.Active = false;
    }
}
