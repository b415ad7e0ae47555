namespace Pawnhollow.Content;

/// <summary>What shows on a board where pieces can go: white flowers for a way, a coral blossom below a piece that can be taken.</summary>
public static class BoardMarkers
{
    public static readonly BoardObjectTile Selected = Flat("selected", -1);
    public static readonly BoardObjectTile Take = Flat("take", -2);
    public static readonly BoardObjectTile Selectable = Flat("selected#selected-ring", -1);

    private const float LiftAbove = 0.23f;

    /// <summary>Berries lie lower in their square, round the feet.</summary>
    private const float LiftDanger = 0.36f;

    /// <summary>What lies on the board of a whole match.</summary>
    public static readonly MatchMarkers Match =
        new(Selected, Flat("go", -2), Flat("go", 1), Take, Flat("last-move-from", -4), Flat("last-move-to", -4));

    private static readonly BoardObjectTile Go = Match.Go;

    /// <summary>The same flower again, so that one sees it whole whatever lies on the square.</summary>
    private static readonly BoardObjectTile GoOver = Match.GoOver;

    private static readonly BoardObjectTile GoRound = Flat("go-round", -2);
    private static readonly BoardObjectTile WayOn = Flat("way-on", -2);
    private static readonly BoardObjectTile TakeWorn = Flat("take-worn", 1);
    private static readonly BoardObjectTile Danger = Flat("danger", -2);
    private static readonly BoardObjectTile Stalk = Turning("stalk", -3);
    private static readonly BoardObjectTile StalkDotted = Turning("stalk-dotted", -3);
    private static readonly BoardObjectTile Arrow = Turning("arrow", -2);
    private static readonly BoardObjectTile ArrowOver = Turning("arrow-over", 1);

    /// <summary>What a scene with boards loads before it is seen.</summary>
    public static readonly IReadOnlyList<string> Pictures =
        [.. new[] { Selected, Selectable, Go, GoOver, GoRound, Take, TakeWorn, WayOn, Danger, Stalk, StalkDotted, Arrow, ArrowOver }
            .Select(tile => tile.Name)];

    /// <summary>Where a pawn can go. It takes elsewhere, which arrows show.</summary>
    private static readonly PawnMovesHighlight Pawn = new()
    {
        FreeCell = Go,
        FreeCellOver = GoOver,
        FreeCellRound = GoRound,
        Link = Stalk,
        LinkDotted = StalkDotted,
        Arrow = Arrow,
        ArrowOver = ArrowOver,
        AttackableCell = Take,
        WornByPrey = TakeWorn,
        NewBoard = WayOn,
        MovePattern = true,
        AttackPattern = true,
        DisplayNewBoard = true,
        UseDottedLinks = true,
        SpotAtPrey = false,
        LiftAbove = LiftAbove,
    };

    private static readonly KnightMovesHighlight Knight = new()
    {
        FreeCell = Go,
        FreeCellRound = GoRound,
        Link = Stalk,
        AttackableCell = Take,
        WornByPrey = TakeWorn,
        LiftAbove = LiftAbove,
    };

    /// <summary>Where the child's own piece can go, whatever it is just now.</summary>
    public static readonly BoardHighlighter Leader = Ways(Selected);

    /// <summary>The same for a piece in a battle, where the child chooses among several.</summary>
    public static readonly BoardHighlighter Fighter = Ways(null);

    /// <summary>Where an enemy could catch the child's piece.</summary>
    public static readonly BoardHighlighter Enemy = new GenericHighlight
    {
        FreeCell = Danger,
        AttackPattern = true,
        LiftAbove = LiftDanger,
    };

    /// <summary>Where a piece of the other side could go in a battle.</summary>
    public static readonly BoardHighlighter Rival = new GenericHighlight { FreeCell = Danger, LiftAbove = LiftDanger };

    private static BoardObjectTile Flat(string name, int order) => Turning(name, order) with { IsUpright = true };

    private static BoardObjectTile Turning(string name, int order) =>
        new($"markers/{name}") { PreferredLayers = [BoardLayer.Pieces], SortingOrderOffset = order };

    private static HighlighterLeader Ways(BoardObjectTile? own) => new()
    {
        PawnMoves = Pawn,
        KnightMoves = Knight,
        Own = own,
        FreeCell = Go,
        FreeCellOver = GoOver,
        FreeCellRound = GoRound,
        Link = Stalk,
        AttackableCell = Take,
        WornByPrey = TakeWorn,
        NewBoard = WayOn,
        SpotAtPrey = false,
        Lead = 0,
        LinksSteps = false,
        LiftAbove = LiftAbove,
    };
}
