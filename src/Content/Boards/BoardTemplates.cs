using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>What a designer can put on boards: the child's piece, the pieces of both sides, and what stands in their way.</summary>
public static class BoardTemplates
{
    /// <summary>The child's own piece.</summary>
    public const string Leader = "Leader";

    public static void AddTo(Catalogue content)
    {
        content.Add<ObjectTemplate>(Leader,
            placementContext => Piece(content, "player k", new BoardPiecePlayer(), new Saver(placementContext.StoredName) { ChangesName = true }));
        content.Add<ObjectTemplate>("Calling piece", CallingPiece);
        foreach (var piece in ChessPieces.White.Concat(ChessPieces.Black))
        {
            var name = $"{piece.Team} {piece.PieceName}";
            content.Add<ObjectTemplate>(name, _ => Piece(content, name));
        }
        foreach (var landscape in Landscapes.Names)
        {
            var wall = new BoardObjectTile($"{landscape}/walls#wall-0000", GroundTiles.Joined($"{landscape}/walls#wall-"));
            content.Add<ObjectTemplate>($"{landscape}/wall", _ => Wall(wall));
            for (var number = 1; number <= 3; number++)
            {
                var picture = $"{landscape}/things/rock-{number}";
                content.Add<ObjectTemplate>($"{landscape}/rock-{number}", _ => InTheWay(picture));
            }
        }
        foreach (var palm in (string[])["palm-1", "palm-2"]) content.Add<ObjectTemplate>("beach/" + palm, _ => Palm("beach/things/" + palm));
    }

    /// <summary>
    /// Its settings can point to a rectangle that it "senses" in place of the board, to a piece "after" whose catch it calls, and to a bell or a
    /// marching pawn "until" which has rung or is free.
    /// </summary>
    private static GameObject CallingPiece(PlacementContext placementContext)
    {
        var cells = placementContext.Plan.SensorCells.Count > 0 ? placementContext.Plan.SensorCells : placementContext.Board.Navigation;
        var call = new PieceSwitchHint(placementContext.Plan.Settings.Text("piece", "r"), cells);
        placementContext.Link("after", catcher => call.IsReason = () => catcher.Get<BoardPiece>() is { IsKnownToPlayer: true, IsAwake: true });
        placementContext.Link("until", one => call.IsReason =
            () => one.Find<Bell>() is { HasRung: false } || one.Find<MarchingPawn>() is { AsksForHelp: true });
        return new GameObject("Call", call);
    }

    /// <summary>It hides pieces on the three squares behind it, so one sees through it then.</summary>
    private static GameObject Palm(string picture) =>
        new(picture, new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardObjectOccluder(Area.Box(2.2f, 2.7f, new(0, 1.8f))))
        {
            BodyFactory.Body(new Puppet(picture), new Animator()),
        };

    /// <summary>Something that fills its square, so that no piece can stand there.</summary>
    public static GameObject InTheWay(string picture) =>
        new(picture, new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(), new SolidObstacle())
        {
            BodyFactory.Body(new Sprite(picture)),
        };

    /// <summary>A piece of a wall, which joins those beside it.</summary>
    private static GameObject Wall(BoardObjectTile tile) =>
        new("Wall", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardSpriteRenderer { Tile = tile }, new SolidObstacle())
        {
            BodyFactory.Body(new Sprite(tile.Name)),
        };

    private static GameObject Piece(Catalogue content, string name, params Component[] components)
    {
        var piece = new BoardPiece();
        var gameObject = new GameObject(name, [piece, new BoardPieceRenderer(), .. components]);
        piece.Configure(content.Get<BoardPieceConfig>(name));
        return gameObject;
    }
}
