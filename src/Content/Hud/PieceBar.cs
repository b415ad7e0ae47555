namespace Pawnhollow.Content;

/// <summary>The lower edge of the HUD: the slots of the pieces, and the bag.</summary>
public sealed class PieceBar : Component
{
    private readonly HudState state;
    private bool isHidden;

    public PieceBar(Catalogue content, HudState state)
    {
        this.state = state;
        Pieces = new ChessPieceMenuView(content.Get<ItemType>(ItemDefinitions.Pieces),
            ChessPieceBodies.SlotOrder.Select(MakeSlot)).At(Anchor.Bottom, -52, 28);
        Bag = new InventoryToggler().For(bag => state.IsShopOpen ? bag.At(Anchor.BottomRight, 36, 36) : bag.At(Anchor.Bottom, 284, 20));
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
        Pieces.FadeTowards(isHidden ? 0 : 1);
        Bag.FadeTowards(isHidden ? 0 : 1);
        Pieces.GameObject.Active = !state.IsShopOpen;
        Bag.Rearrange();
    }

    private static ChessPieceView MakeSlot(string letter) => new(letter, $"pieces/{ChessPieces.Kinds[letter]}")
    {
        Voice = new AudioEvent($"effects/hum-{ChessPieces.Kinds[letter]}"),
    };

    /// <summary>Creates the marker on the ground below a piece that the player holds.</summary>
    private static GameObject MakeGroundMarker() => new("Spot", new Sprite("markers/selected") { Layer = "Gameplay" });
}
