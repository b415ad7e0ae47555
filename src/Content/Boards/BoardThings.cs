using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>What a designer can put on boards: the child's piece, the pieces of both sides, and what stands in their way.</summary>
public static class BoardThings
{
    /// <summary>The child's own piece.</summary>
    public const string Leader = "Leader";

    public static void AddTo(Catalogue content)
    {
        content.Add<ThingTemplate>(Leader,
            placement => Piece(content, "player k", new BoardPiecePlayer(), new Saver(placement.StoredName) { ChangesName = true }));
        content.Add<ThingTemplate>("Calling piece", CallingPiece);
        foreach (var piece in ChessPieces.White.Concat(ChessPieces.Black))
        {
            var name = $"{piece.Team} {piece.PieceName}";
            content.Add<ThingTemplate>(name, _ => Piece(content, name));
        }
        foreach (var landscape in Landscapes.Names)
        {
            var wall = new BoardObjectTile($"{landscape}/walls#wall-0000", Grounds.Joined($"{landscape}/walls#wall-"));
            content.Add<ThingTemplate>($"{landscape}/wall", _ => Wall(wall));
            for (var number = 1; number <= 3; number++)
            {
                var picture = $"{landscape}/things/rock-{number}";
                content.Add<ThingTemplate>($"{landscape}/rock-{number}", _ => InTheWay(picture));
            }
        }
        foreach (var palm in (string[])["palm-1", "palm-2"]) content.Add<ThingTemplate>("beach/" + palm, _ => Palm("beach/things/" + palm));
    }

    /// <summary>
    /// Its settings can point to a rectangle that it "senses" in place of the board, to a piece "after" whose catch it calls, and to a bell or a
    /// marching pawn "until" which has rung or is free.
    /// </summary>
    private static Thing CallingPiece(Placement placement)
    {
        var cells = placement.Plan.Sensed.Count > 0 ? placement.Plan.Sensed : placement.Board.Navigation;
        var call = new CallingPiece(placement.Plan.Settings.Text("piece", "r"), cells);
        placement.Link("after", catcher => call.IsReason = () => catcher.Get<BoardPiece>() is { IsKnown: true, IsAwake: true });
        placement.Link("until", one => call.IsReason =
            () => one.Find<Bell>() is { HasRung: false } || one.Find<MarchingSteps>() is { AsksForHelp: true });
        return new Thing("Call", call);
    }

    /// <summary>It hides pieces on the three squares behind it, so one sees through it then.</summary>
    private static Thing Palm(string picture) =>
        new(picture, new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(),
            new BoardObjectOccluder(Area.Box(2.2f, 2.7f, new(0, 1.8f))))
        {
            Standing.Body(new Puppet(picture), new Animator()),
        };

    /// <summary>Something that fills its square, so that no piece can stand there.</summary>
    public static Thing InTheWay(string picture) =>
        new(picture, new BoardPiece { Type = BoardPieceType.Interactive }, new BoardObjectRenderer(), new Solid())
        {
            Standing.Body(new Sprite(picture)),
        };

    /// <summary>A piece of a wall, which joins those beside it.</summary>
    private static Thing Wall(BoardObjectTile tile) =>
        new("Wall", new BoardPiece { Type = BoardPieceType.Interactive }, new BoardSpriteRenderer { Tile = tile }, new Solid())
        {
            Standing.Body(new Sprite(tile.Name)),
        };

    private static Thing Piece(Catalogue content, string name, params Component[] components)
    {
        var piece = new BoardPiece();
        var thing = new Thing(name, [piece, new BoardPieceRenderer(), .. components]);
        piece.Configure(content.Get<BoardPieceConfig>(name));
        return thing;
    }
}
