namespace Pawnhollow.Content;

/// <summary>The lower edge of the HUD: the slots of the pieces, and the bag.</summary>
public sealed class PieceBar : Component
{
    private readonly HudState state;
    private bool isHidden;
    private bool isBagInCorner;

    public PieceBar(Catalogue content, HudState state)
    {
        this.state = state;
        Pieces = new ChessPieceMenuView(content.Get<ItemType>(ItemDefinitions.Pieces),
            ChessPieceBodies.SlotOrder.Select(MakeSlot)).At(Anchor.Bottom, -52, 28);
        Bag = new InventoryToggler().For(bag => isBagInCorner ? bag.At(Anchor.BottomRight, 36, 36) : bag.At(Anchor.Bottom, 284, 20));
        new ChessPieceMenuSpawnController(Pieces, content.Get<PieceSwitcherConfig>("Leader").Pieces, MakeGroundMarker).Plug();
    }

    public ChessPieceMenuView Pieces { get; }

    public InventoryToggler Bag { get; }

    /// <summary>
    /// Hides both when all pieces have left for a battle, until they are back. A shop needs only the bag, which moves into the corner.
    /// </summary>
    protected override void LateUpdate()
    {
        isHidden = state.IsBarEmpty || isHidden && state.IsBattleBoardInUse;
        Pieces.ShowWhile(!isHidden && !state.IsShopOpen);
        if (isBagInCorner != state.IsShopOpen) MoveBag();
        Bag.ShowWhile(!isHidden);
    }

    /// <summary>Moves the bag between the bar and the corner. It fades in at its new place, because a jump would look like an error.</summary>
    private void MoveBag()
    {
        isBagInCorner = state.IsShopOpen;
        Bag.Opacity = 0;
        Bag.Rearrange();
    }

    private static ChessPieceView MakeSlot(string letter) => new(letter, $"pieces/{ChessPieces.Kinds[letter]}")
    {
        Voice = new AudioEvent($"effects/hum-{ChessPieces.Kinds[letter]}"),
    };

    /// <summary>Creates the marker on the ground below a piece that the player holds.</summary>
    private static GameObject MakeGroundMarker() => new("Spot", new Sprite("markers/selected") { Layer = "Gameplay" });
}
