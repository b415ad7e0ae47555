namespace Pawnhollow.Shelf;

/// <summary>Auto-tile for pipes, streams and hedges: five pictures, rotated as needed, connect to equal tiles on the four sides.</summary>
public sealed record BoardPipelineTile(string Name, params string[] Pictures) : BoardTile(Name)
{
    /// <summary>Picture index and rotation in degrees for each bit mask of neighbours: above 1, right 2, below 4, left 8.</summary>
    private static readonly (int Picture, int Turn)[] Looks =
    [
        (0, 0), (2, 0), (2, -90), (1, -180), (2, 0), (2, 0), (1, -270), (3, -90),
        (2, -90), (1, -90), (2, -90), (3, 0), (1, 0), (3, -270), (3, -180), (4, 0),
    ];

    public override bool DependsOnNeighbours => true;

    public override Tile? Draw(BoardLayerRenderer layer, Cell cell)
    {
        var mask = 0;
        for (var i = 0; i < 4; i++)
        {
            if (ReferenceEquals(layer[cell + NeighbourOffsets.Sides[i]], this)) mask |= 1 << i;
        }
        var (picture, turn) = Looks[mask];
        return picture < Pictures.Length ? new Tile(layer.Game.Content.Get<Picture>(Pictures[picture])) { Turn = turn } : null;
    }
}
