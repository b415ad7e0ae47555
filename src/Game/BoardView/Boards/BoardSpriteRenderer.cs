namespace Pawnhollow;

/// <summary>An object of a board with a single picture: that of its tile.</summary>
public class BoardSpriteRenderer : BoardObjectRenderer
{
    /// <summary>On its object or below it.</summary>
    [Child] public Sprite Body { get; private set; } = null!;

    public BoardObjectTile? Tile
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Body.Picture = value is null ? null : Game.Content.Get<Picture>(value.Name);
            Body.Order = value?.SortingOrderOffset ?? 0;
        }
    }

    public override float Alpha
    {
        get => Body.Opacity;
        set => Body.Opacity = value;
    }
}
