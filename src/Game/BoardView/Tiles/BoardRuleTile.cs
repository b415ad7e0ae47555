namespace Pawnhollow;

/// <summary>A tile whose picture is chosen by the first rule that matches its neighbours, such as a part of a path.</summary>
public sealed record BoardRuleTile(string Name, params TilingRule[] Rules) : BoardTile(Name)
{
    /// <summary>The picture if no rule matches.</summary>
    public string? DefaultPicture { get; init; }

    public override bool DependsOnNeighbours => Rules.Length > 0;

    public override bool IsMoving => Array.Exists(Rules, rule => rule.Output == TilingRule.PictureSelection.Animation);

    public override Tile? Draw(BoardLayerRenderer layer, Cell cell)
    {
        var content = layer.Game.Content;
        if (Find(layer, cell, false) is not var (rule, found))
            return DefaultPicture is null ? null : new Tile(content.Get<Picture>(DefaultPicture));
        var tileTransform = rule.Shuffle(cell, found);
        // An animated rule that matches replaces the picture of the first match, but not its transformation.
        var seen = Find(layer, cell, true)?.Rule ?? rule;
        return new Tile(content.Get<Picture>(seen.PictureAt(cell, layer.Game.Clock.Time)))
        {
            Turn = tileTransform.Turn,
            MirroredX = tileTransform.MirroredX,
            MirroredY = tileTransform.MirroredY,
        };
    }

    /// <summary>Compares by reference: tiles with equal rules are still different tiles.</summary>
    public bool Equals(BoardRuleTile? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => Name.GetHashCode();

    private (TilingRule Rule, TilingRule.TileTransform Transform)? Find(BoardLayerRenderer layer, Cell cell, bool moving)
    {
        foreach (var rule in Rules)
        {
            if (moving && rule.Output != TilingRule.PictureSelection.Animation) continue;
            if (rule.Match(offset => layer[cell + offset] == this) is { } tileTransform) return (rule, tileTransform);
        }
        return null;
    }
}
