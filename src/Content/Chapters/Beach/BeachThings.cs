using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Who lives on the beach and what lies there, under the names that its map uses.</summary>
public static class BeachThings
{
    public static void Install(Catalogue content)
    {
        content.Add<ThingTemplate>("beach/octopus", placement => Octopus(placement.Plan.Cells));
        content.Add<ThingTemplate>("beach/shell", _ => Shell());
        content.Add<ThingTemplate>("coin", _ => Coin());
    }

    /// <summary>It sits in a pool of two by two squares.</summary>
    private static Thing Octopus(IReadOnlyList<Cell> pool) => new("Octopus", new BoardObjectRenderer(), new TuneKeeper { Pool = pool })
    {
        new Thing("Body", new Puppet("beach/octopus"), new Animator()) { Position = new Vector2(0, -50 / Units.PixelsPerUnit) },
    };

    private static Thing Coin() => new("Coin", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true },
        new BoardObjectRenderer(), new Found())
    {
        Standing.Body(new Sprite("items/coin")),
    };

    /// <summary>It hangs in a frame, behind whoever stands below it, and rings.</summary>
    private static Thing Shell()
    {
        var shell = new Thing("Shell", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true },
            new BoardObjectRenderer(), new RingingShell())
        {
            new Thing("Body", new Puppet("beach/things/shell"), new Animator()) { Position = Standing.Feet + new Vector2(0, 0.2f) },
        };
        return shell;
    }
}
