namespace Pawnhollow.Rules;

/// <summary>
/// The battle board with both sides. Remembers the initial setup, so that the battle can be repeated. Other objects on the board belong to
/// no side and stay unchanged, except for promotion cells, which only a battle needs.
/// </summary>
internal sealed class BattleField
{
    private readonly BattleRuler battle;
    private readonly GameObject container;
    private readonly Func<GameObject>[] templates;

    public BattleField(BattleRuler battle)
    {
        this.battle = battle;
        container = Board.GameObject.Child("Layers/Pieces")
            ?? throw new MissingReferenceException($"{Board.GameObject.Path} has no battle pieces: it needs a child Layers/Pieces.");
        templates = [.. BattlePieces.Select(piece => piece.GameObject.Template
            ?? throw new InvalidOperationException($"{piece.GameObject.Path} has no template, so the battle can't be repeated."))];
    }

    public Board Board => battle.BattleBoard;

    /// <summary>
    /// All pieces that fight, including captured ones. The player's own piece does not: it only passes through the board.
    /// </summary>
    private IEnumerable<BoardPiece> BattlePieces => container.Children.Where(gameObject => gameObject.Find<BoardPiecePlayer>() is null)
        .Select(gameObject => gameObject.Find<BoardPiece>()).OfType<BoardPiece>().Where(piece => piece.Type != battle.InteractivePieceType);

    /// <summary>
    /// Promotion cells. They are hidden while the board is part of the world, where their marker would promise a promotion to the player's
    /// piece.
    /// </summary>
    private IEnumerable<GameObject> PromotionCells =>
        container.Children.Where(gameObject => gameObject.Find<InteractorPromotion>() is not null);

    /// <summary>Returns the chess pieces of the player or of the opponent that have not been captured.</summary>
    public List<BoardPiece> GetSide(bool player) =>
        [.. Board.Pieces.Where(piece => piece.Type == battle.ChessPieceType && piece.Team == battle.Settings.PlayerTeam == player)];

    /// <summary>Recreates all pieces as they were at the start. Those of the player stay inactive until the next battle begins.</summary>
    public void Reset()
    {
        foreach (var promotion in PromotionCells) promotion.Active = true;
        foreach (var piece in BattlePieces.ToArray())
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

    /// <summary>Makes the board part of the world and hides everything that only a battle needs.</summary>
    public void MergeIntoWorld()
    {
        Board.Composite = true;
        foreach (var gameObject in BattlePieces.Select(piece => piece.GameObject).Concat(PromotionCells)) gameObject.Active = false;
    }
}
