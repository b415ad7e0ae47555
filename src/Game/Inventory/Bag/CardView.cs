using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// A card, so large that its piece can walk about on it: to a flower and back, then to the next one. A touch sends it off at once.
/// </summary>
public sealed class CardView : Element
{
    /// <summary>Squares that the card shows on each side of its middle.</summary>
    private const int Around = 2;

    private const float PieceSize = 0.89f;
    private const double WayThere = 0.6;
    private const double WayBack = 0.3;
    private const double Rest = 0.8;

    private static readonly Vector2 Square = new(64, 57);

    private readonly Group board = new Group("Board").Sized(0, 0).At(Anchor.TopLeft, 180, 375.5f);
    private readonly Image picture = new Image().Fill(-8, -8, -12, -14);
    private readonly Image ribbon = new Image("label", "Ribbon") { IsFree = true }.Fill();
    private readonly Label category = new(fontSize: 24, name: "Category") { Colour = InterfaceColours.Cream };
    private readonly Row title;
    private readonly Tag plate = new Tag("", 24, name: "Label").At(Anchor.Top, 0, 186);
    private readonly Label text = new Label(fontSize: 24, name: "Description") { FontName = "HollowRound-Medium", SmallestSize = 14 }
        .Sized(324, 56).At(Anchor.Bottom, 0, 1);
    private readonly Row badges = new Row(8).At(Anchor.TopRight, 20, 20);
    private readonly TouchArea touches = new();
    private bool isHurried;

    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    public CardView(string name = "Card") : base(name)
    {
        title = new Row(0, "Title").Holding(ribbon, category).Padded(18, 5).At(Anchor.Top, 0, -20);
        this.Sized(360, 576).Holding(picture, board, title, plate, text, badges).With(touches);
        touches.Clicked += _ => isHurried = true;
    }

    public Card? Card
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>Lets the child hear whose card it is.</summary>
    public void TriggerSound()
    {
        if (IsActive) audio?.PlayAtCamera(Card?.AudioClip);
    }

    protected override void OnEnabled() => Refresh();

    private void Refresh()
    {
        if (!IsActive) return;
        StopRoutines();
        board.GameObject.ClearChildren();
        badges.GameObject.ClearChildren();
        picture.Picture = Card is null ? null : Game.Content.Get<Picture>(Card.Body + "-large");
        title.GameObject.Active = plate.GameObject.Active = Card is not null;
        (category.Text, plate.Text, text.Text) = (Card?.Category.Label ?? "", Card?.Label ?? "", Card?.Description ?? "");
        ribbon.Tint = Card?.Category.Colour ?? ribbon.Tint;
        if (Card is not { } card) return;
        if (card.Power > 0) badges.Add(new Tag($"{card.Power}"));
        if (card.PieceCounter > 0) badges.Add(new Tag($"{card.PieceCounter}"));
        if (card.PieceIcon is { } icon) badges.Add(new Image(icon) { KeepsShape = true }.Sized(40, 40));
        if (card.Piece is not { } piece || Game.Content.Find<BoardPieceConfig>($"player {piece.Id}") is not { } config) return;
        _ = Run(() => WalkAbout(piece, config));
    }

    private async Task WalkAbout(ChessPiece kind, BoardPieceConfig config)
    {
        // A pawn only goes ahead, so it starts farther back.
        var home = new Cell(0, config.PieceName == "p" ? -1 : 0);
        var piece = ChessPieceView.MakePiece(kind.RendererTemplate);
        piece.Scale *= PieceSize;
        piece.Position = Place(home);
        board.Add(piece);
        var animator = piece.Get<Animator>();
        while (true)
        {
            foreach (var flower in Ways(home, config))
            {
                isHurried = false;
                await Until(() => isHurried, Rest);
                await Walk(home, flower, WayThere);
                await Walk(flower, home, WayBack);
            }
            await Frame();
        }

        async Task Walk(Cell from, Cell to, double seconds)
        {
            animator.Speed = 1;
            var walk = animator.Travel("Move", (to - from).Steps, share => piece.Position = Vector2.Lerp(Place(from), Place(to), share));
            animator.Speed = (float)(animator.Length / seconds);
            await walk;
            animator.Speed = 1;
            piece.Position = Place(to);
        }
    }

    /// <summary>Where the piece can go on an empty board, once round.</summary>
    private static IEnumerable<Cell> Ways(Cell home, BoardPieceConfig config)
    {
        var line = Enumerable.Range(-Around, 2 * Around + 1).ToArray();
        var cells = line.SelectMany(x => line.Select(y => new Cell(x, y))).ToHashSet();
        var piece = new BoardPieceSimulator { PieceName = config.PieceName, Cell = home, MoveProviders = config.MoveProviders };
        var moves = piece.ComputeMoves(new BoardSimulator(cells, [piece])).Distinct();
        return moves.OrderBy(cell => MathF.Atan2(cell.X - home.X, cell.Y - home.Y));
    }

    private static Vector2 Place(Cell cell) => new Vector2(cell.X, cell.Y) * Square;
}
