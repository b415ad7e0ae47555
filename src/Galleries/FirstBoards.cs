using System.Numerics;

namespace Pawnhollow.Galleries;

/// <summary>A board defined by a few lines of text, with scenery around it.</summary>
public sealed class FirstBoards : BoardScene
{
    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", walkable: false)
        .Object('K', "Leader").Object('p', "white p").Object('q', "white q").Object('n', "white n").Object('r', "white r").Object('b', "white b")
        .Object('#', "beach/rock-1");

    private const string Drawing = """
        ~~~~~~~....~
        ~~~~b.....q.
        ~~..........
        ~...K.p..n..
        ........#...
        ..r.........
        """;

    /// <summary>The beach on which the board lies, with the sea behind it.</summary>
    private static readonly Vector2[] Beach = [new(-9, 1.6f), new(-3, 1.9f), new(0.4f, 1.1f), new(6, 0.9f), new(11, 4), new(12.6f, 4.6f),
        new(14, 5.3f), new(22, 5.8f), new(22, -9), new(-9, -9)];

    /// <summary>
    /// Objects around the board. Each position is that of the object's foot, relative to the lower left corner of the board.
    /// </summary>
    private static readonly (string Thing, Vector2 Place, string Size)[] Scenery =
    [
        ("beach/boat", new(-1, 4.4f), "1"), ("scenery/beach/sea-grass", new(12.7f, 4.05f), "1"), ("scenery/beach/sea-grass", new(13.65f, 3.5f), "0.8"),
        ("beach/starfish", new(12.55f, 3.4f), "1"), ("scenery/beach/sandcastle", new(13.05f, 2.05f), "0.9"),
    ];

    public FirstBoards() : base(Read()) => HasHud = true;

    private static BoardDefinition Read()
    {
        var definition = Legend.Read("Beach", Drawing) with { Rules = "World", Land = [Beach] };
        return definition with { Objects = [.. definition.Objects, .. Scenery.Select(one => Lying(one.Thing, one.Place, one.Size))] };
    }

    private static ObjectDefinition Lying(string thing, Vector2 place, string size) =>
        new ObjectDefinition(thing) { Offset = place - default(Cell).Centre }.With("size", size);
}
