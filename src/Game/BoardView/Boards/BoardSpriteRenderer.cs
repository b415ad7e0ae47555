namespace Pawnhollow;

/// <summary>Draws an object on a board with a single picture, that of its tile.</summary>
public sealed class BoardSpriteRenderer : BoardObjectRenderer
{
    /// <summary>The sprite on the object or one of its children.</summary>
    [Child] public Sprite Body { get; private set; } = null!;

    public override BoardObjectTile? Tile
    {
        get => base.Tile;
        set
        {
            if (base.Tile == value) return;
            base.Tile = value;
            if (Body is not null) Show();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (Tile is not null) Show();
    }

    private void Show() => Body.Picture = Tile is null ? null : Game.Content.Get<Picture>(Tile.Name);
}
