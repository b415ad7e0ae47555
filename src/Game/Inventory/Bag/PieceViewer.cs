namespace Pawnhollow;

/// <summary>A large chess piece on a stone. A touch changes the mood of the piece.</summary>
public class PieceViewer : InventoryItemTypeViewer
{
    /// <summary>Scale, relative to a piece on a board.</summary>
    private const float PieceSize = 3.6f;

    private readonly Group stand = new Group("Stand").Sized(0, 0).At(Anchor.Bottom, 0, 60);

    public PieceViewer(ItemType itemType) : base(itemType)
    {
        Add(new Image("pad-waits").Sized(296, 89).At(Anchor.Bottom, 0, 15));
        Add(stand);
        var touches = new TouchArea();
        touches.Clicked += _ => Piece.IfAlive()?.Get<MenuChessPieceView>().Touch();
        GameObject.Add(touches);
    }

    protected GameObject? Piece { get; private set; }

    protected override void Show(Item? item) => Stand(item as ChessPiece);

    protected void Stand(ChessPiece? kind)
    {
        Piece.IfAlive()?.DestroyNow();
        Piece = null;
        if (kind is null) return;
        Piece = ChessPieceView.MakePiece(kind.RendererTemplate);
        Piece.Scale *= PieceSize;
        Piece.Add(new MenuChessPieceView { Voice = new AudioEvent("effects/hum-" + kind.Name) });
        stand.Add(Piece);
        Bump(stand);
    }
}
