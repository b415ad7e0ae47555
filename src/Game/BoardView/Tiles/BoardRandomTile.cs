namespace Pawnhollow;

/// <summary>Shows one of several pictures, chosen by the cell: always the same on the same cell.</summary>
public sealed record BoardRandomTile(string Name, params string[] Pictures) : BoardTile(Name)
{
    public override Tile? Draw(BoardLayerRenderer layer, Cell cell) =>
        Pictures.Length == 0 ? null : new Tile(layer.Game.Content.Get<Picture>(CellHash.Pick(Pictures, cell)));
}
