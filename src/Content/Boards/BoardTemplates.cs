using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>The basic map objects: the player's piece, the pieces of both sides, and obstacles.</summary>
public static class BoardTemplates
{
    /// <summary>The template name of the player's piece.</summary>
    public const string Leader = "Leader";

    public static void AddTo(Catalogue content)
    {
        content.Add<ObjectTemplate>(Leader,
            placementContext => Piece(content, "player k", new BoardPiecePlayer(), new Saver(placementContext.StoredName)));
        content.Add<ObjectTemplate>("Calling piece", MakeSwitchHint);
        foreach (var piece in ChessPieces.White.Concat(ChessPieces.Black))
        {
            var name = $"{piece.Team} {piece.PieceName}";
            content.Add<ObjectTemplate>(name, _ => Piece(content, name));
        }
        foreach (var landscape in Landscapes.Names)
        {
            var wall = new BoardObjectTile($"{landscape}/walls#wall-0000", GroundTiles.GetJoinRules($"{landscape}/walls#wall-"));
            content.Add<ObjectTemplate>($"{landscape}/wall", _ => Wall(wall));
            for (var number = 1; number <= 3; number++)
            {
                var picture = $"{landscape}/things/rock-{number}";
                content.Add<ObjectTemplate>($"{landscape}/rock-{number}", _ => MakeObstacle(picture));
            }
        }
        foreach (var palm in (string[])["palm-1", "palm-2"]) content.Add<ObjectTemplate>("beach/" + palm, _ => Palm("beach/things/" + palm));
    }

    /// <summary>
    /// Creates a <see cref="PieceSwitchHint"/>. Its settings are optional: it <c>senses</c> a rectangle in place of the whole board, begins
    /// <c>after</c> an enemy has captured the player's piece, and lasts <c>until</c> a bell has rung or a marching pawn that has asked
    /// for help is free.
    /// </summary>
    private static GameObject MakeSwitchHint(PlacementContext placementContext)
    {
        var cells = placementContext.Definition.SensorCells.Count > 0 ? placementContext.Definition.SensorCells : placementContext.Board.Navigation;
        var hint = new PieceSwitchHint(placementContext.Definition.Settings.Text("piece", "r"), cells);
        placementContext.Link("after", captor => hint.IsUseful = () => captor.Get<BoardPiece>() is { IsKnownToPlayer: true, IsAwake: true });
        placementContext.Link("until", one => hint.IsUseful =
            () => one.Find<Bell>() is { HasRung: false } || one.Find<MarchingPawn>() is { AsksForHelp: true });
        return new GameObject("Call", hint);
    }

    /// <summary>Creates a palm. It hides the three rows behind it, so it becomes translucent while the player's piece is there.</summary>
    private static GameObject Palm(string picture) =>
        new(picture, new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardObjectOccluder(Area.Box(2.2f, 2.7f, new(0, 1.8f))))
        {
            BodyFactory.Body(new Puppet(picture), new Animator()),
        };

    /// <summary>Creates an obstacle that fills its cell, so that no piece can stand there.</summary>
    public static GameObject MakeObstacle(string picture) =>
        new(picture, new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(), new SolidObstacle())
        {
            BodyFactory.Body(new Sprite(picture)),
        };

    /// <summary>Creates a piece of a wall, which connects to the pieces beside it.</summary>
    private static GameObject Wall(BoardObjectTile tile) =>
        new("Wall", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardSpriteRenderer { Tile = tile }, new SolidObstacle())
        {
            BodyFactory.Body(new Sprite(tile.Name)),
        };

    private static GameObject Piece(Catalogue content, string name, params Component[] components)
    {
        var piece = new BoardPiece();
        var gameObject = new GameObject(name, [piece, new BoardObjectRenderer(), .. components]);
        piece.Configure(content.Get<BoardPieceConfig>(name));
        return gameObject;
    }
}
