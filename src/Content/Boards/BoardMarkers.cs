namespace Pawnhollow.Content;

/// <summary>
/// The markers on the cells where pieces can go: a white flower for a move, a coral blossom below a piece that can be captured.
/// </summary>
public static class BoardMarkers
{
    public static readonly BoardObjectTile Selected = Flat("selected", -2);

    /// <summary>In front of <see cref="Selected"/>, because a king in check has both.</summary>
    public static readonly BoardObjectTile CaptureMarker = Flat("take", -1);

    public static readonly BoardObjectTile Selectable = Flat("selected#selected-ring", -2);

    /// <summary>Raises a marker behind a piece by this many units, so that its head does not hide the marker.</summary>
    internal const float LiftAbove = 0.23f;

    /// <summary>
    /// Raises a threat marker behind a piece by this many units. Its berries lie lower in the cell than a move marker, so it needs more.
    /// </summary>
    private const float LiftThreat = 0.36f;

    public static readonly MatchMarkers Match =
        new(Selected, Flat("go", -2), Flat("go", 1), CaptureMarker, Flat("last-move-from", -4), Flat("last-move-to", -4));

    private static readonly BoardObjectTile Go = Match.Go;

    /// <summary>A second move marker, drawn above an object on the cell, so that the whole marker is visible.</summary>
    private static readonly BoardObjectTile MoveOverObject = Match.GoOver;

    private static readonly BoardObjectTile MoveAroundFeet = Flat("go-round", -2);
    private static readonly BoardObjectTile ExitMarker = Flat("way-on", -2);
    private static readonly BoardObjectTile CaptureMarkerOnHead = Flat("take-worn", 1);
    private static readonly BoardObjectTile Danger = Flat("danger", -2);
    private static readonly BoardObjectTile Stalk = Turning("stalk", -3);
    private static readonly BoardObjectTile StalkDotted = Turning("stalk-dotted", -3);
    private static readonly BoardObjectTile Arrow = Turning("arrow", -2);
    private static readonly BoardObjectTile ArrowOver = Turning("arrow-over", 1);

    /// <summary>Pictures to load before a scene with boards becomes visible.</summary>
    public static readonly IReadOnlyList<string> Pictures =
        [.. new[] { Selected, Selectable, Go, MoveOverObject, MoveAroundFeet, CaptureMarker, CaptureMarkerOnHead, ExitMarker, Danger, Stalk, StalkDotted,
            Arrow, ArrowOver }
            .Select(tile => tile.Name)];

    /// <summary>Shows the moves of a pawn. It captures on other cells than those it moves to, which arrows show.</summary>
    private static readonly PawnMovesHighlight Pawn = new()
    {
        FreeCell = Go,
        FreeCellOver = MoveOverObject,
        FreeCellRound = MoveAroundFeet,
        Link = Stalk,
        LinkDotted = StalkDotted,
        Arrow = Arrow,
        ArrowOver = ArrowOver,
        AttackableCell = CaptureMarker,
        MarkerOnPrey = CaptureMarkerOnHead,
        NewBoard = ExitMarker,
        SpotAtPrey = false,
        LiftAbove = LiftAbove,
    };

    private static readonly KnightMovesHighlight Knight = new()
    {
        FreeCell = Go,
        FreeCellRound = MoveAroundFeet,
        Link = Stalk,
        AttackableCell = CaptureMarker,
        MarkerOnPrey = CaptureMarkerOnHead,
        LiftAbove = LiftAbove,
    };

    /// <summary>Shows where the player's piece can go, whichever piece that is now.</summary>
    public static readonly BoardHighlighter Leader = MakeMoveHighlighter(Selected);

    /// <summary>Shows where a piece can go in a battle, in which the player chooses among several.</summary>
    public static readonly BoardHighlighter Fighter = MakeMoveHighlighter(null);

    /// <summary>Shows where an enemy could capture the player's piece.</summary>
    public static readonly BoardHighlighter Enemy = new GenericHighlight
    {
        FreeCell = Danger,
        AttackPattern = true,
        LiftAbove = LiftThreat,
    };

    /// <summary>Shows where a piece of the opponent could go in a battle.</summary>
    public static readonly BoardHighlighter Rival = new GenericHighlight { FreeCell = Danger, LiftAbove = LiftThreat };

    private static BoardObjectTile Flat(string name, int order) => Turning(name, order) with { IsUpright = true };

    private static BoardObjectTile Turning(string name, int order) =>
        new($"markers/{name}") { PreferredLayers = [BoardLayer.Pieces], SortingOrderOffset = order };

    private static HighlighterLeader MakeMoveHighlighter(BoardObjectTile? own) => new()
    {
        PawnMoves = Pawn,
        KnightMoves = Knight,
        TurnMarker = own,
        FreeCell = Go,
        FreeCellOver = MoveOverObject,
        FreeCellRound = MoveAroundFeet,
        Link = Stalk,
        AttackableCell = CaptureMarker,
        MarkerOnPrey = CaptureMarkerOnHead,
        NewBoard = ExitMarker,
        SpotAtPrey = false,
        LiftAbove = LiftAbove,
    };
}
