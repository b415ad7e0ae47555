using System.Numerics;

namespace Pawnhollow;

/// <summary>Shows an arena as a small board that spins into its place.</summary>
public sealed class BattleArenaViewer : InventoryItemTypeViewer
{
    private const int Side = 4;
    private const float Tilted = 45;

    private readonly Image background = new Image("paper").Sized(330, 330).At(Anchor.Middle);
    private readonly Grid board = new Grid(Side, 0).At(Anchor.Middle);
    private readonly Image icon = new Image { KeepsShape = true }.Sized(130, 100).At(Anchor.Middle, 0, -200);
    private readonly List<Image> tiles = [];

    public BattleArenaViewer(ItemType itemType) : base(itemType)
    {
        this.Holding(background, board, icon);
        for (var i = 0; i < Side * Side; i++)
        {
            var tile = new Image().Sized(50, 50);
            tiles.Add(tile);
            board.Add(tile);
        }
        board.Thing.Scale = icon.Thing.Scale = Vector2.Zero;
    }

    protected override void Show(Item? item)
    {
        StopRoutines();
        if (item is not BattleArena arena || !IsActive) return;
        _ = Run(async () =>
        {
            await Turn(0, 0, 0.25, Ease.QuadOut);
            Fill(arena);
            var appearing = Grow(icon, 1, 0.5, Ease.BackOut);
            await Turn(1, Tilted, 1, Ease.ElasticOut);
            await appearing;
        });
    }

    protected override void SwitchedOn() => Show(Item);

    private static async Task Grow(Element element, float to, double seconds, Ease ease)
    {
        var from = element.Thing.Scale.X;
        await RealTween(seconds, ease, t => element.Thing.Scale = new Vector2(from + (to - from) * t));
    }

    private void Fill(BattleArena arena)
    {
        background.Tint = arena.Colour;
        icon.Picture = arena.Icon is { } name ? Game.Content.Get<Picture>(name) : null;
        icon.Thing.Scale = Vector2.Zero;
        for (var i = 0; i < tiles.Count; i++)
        {
            var drawings = (i / Side + i) % 2 == 0 ? arena.Tile.WhiteTiles : arena.Tile.BlackTiles;
            tiles[i].Picture = Game.Content.Get<Picture>(drawings[i % drawings.Count]);
        }
    }

    private async Task Turn(float size, float degrees, double seconds, Ease ease)
    {
        var (from, turn) = (board.Thing.Scale.X, board.Thing.Turn);
        await RealTween(seconds, ease, t =>
        {
            board.Thing.Scale = new Vector2(from + (size - from) * t);
            board.Thing.Turn = turn + (degrees - turn) * t;
        });
    }
}
