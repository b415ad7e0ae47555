using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// A large card on which the piece shows its moves, one after the other, and returns after each. A tap starts the next move at once.
/// </summary>
public sealed class CardView : Element
{
    /// <summary>Number of cells on each side of the centre.</summary>
    private const int Radius = 2;

    private const float PieceSize = 0.82f;
    private const double MoveTime = 0.6;
    private const double ReturnTime = 0.3;
    private const double PauseTime = 0.8;

    private static readonly Vector2 Square = new(64, 57);

    private readonly Group board = new Group("Board").Sized(0, 0).At(Anchor.TopLeft, 180, 384.5f);
    private readonly Image picture = new Image().Fill(-8, -8, -12, -14);
    private readonly Image frame = new Image(name: "Frame").Fill();
    private readonly Image ribbon = new Image("label", "Ribbon") { IsFree = true }.Fill();
    private readonly Label category = new(fontSize: 24, name: "Category") { Colour = InterfaceColours.Cream };
    private readonly Row title;
    private readonly Tag plate = new Tag("", 24, name: "Label").At(Anchor.Top, 0, 186);
    private readonly Label text = new Label(fontSize: 24, name: "Description") { UsesTextFont = true, SmallestSize = 14 }
        .Sized(324, 56).At(Anchor.Bottom, 0, 5);
    private readonly Row badges = new Row(8).At(Anchor.TopRight, 20, 20);
    private readonly TouchArea touches = new();
    private bool skipPause;

    [Inject] private readonly AudioSystem audio = null!;

    public CardView(string name = "Card") : base(name)
    {
        title = new Row(0, "Title").Holding(ribbon, category).Padded(18, 5).At(Anchor.Top, 0, -20);
        this.Sized(360, 586).Holding(picture, frame, board, title, plate, text, badges).With(touches);
        touches.Clicked += _ => skipPause = true;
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

    /// <summary>Plays the sound of the card.</summary>
    public void TriggerSound()
    {
        if (IsActive) audio.PlayAtCamera(Card?.AudioClip);
    }

    protected override void OnEnabled() => Refresh();

    private void Refresh()
    {
        if (!IsActive) return;
        StopRoutines();
        board.GameObject.ClearChildren();
        badges.GameObject.ClearChildren();
        picture.Picture = Card is null ? null : Game.Content.Get<Picture>(Card.Body + "-large");
        frame.Picture = Card?.Category.Template is { } template ? Game.Content.Get<Picture>(template) : null;
        title.GameObject.Active = plate.GameObject.Active = Card is not null;
        (category.Text, plate.Text, text.Text) = (Card?.Category.Label ?? "", Card?.Label ?? "", Card?.Description ?? "");
        ribbon.Tint = Card?.Category.Colour ?? ribbon.Tint;
        if (Card is not { } card) return;
        if (card.Power > 0) badges.Add(new Tag($"{card.Power}"));
        if (card is { Power: > 0, PowerIcon: { } powerIcon }) badges.Add(MakeIcon(powerIcon));
        if (card.PieceCounter > 0) badges.Add(new Tag($"{card.PieceCounter}"));
        if (card.PieceIcon is { } pieceIcon) badges.Add(MakeIcon(pieceIcon));
        if (card.Piece is not { } piece || Game.Content.Find<BoardPieceConfig>($"player {piece.Id}") is not { } config) return;
        _ = Run(() => ShowMoves(piece, config));
    }

    private static Image MakeIcon(string picture) => new Image(picture) { KeepsShape = true }.Sized(40, 40);

    private async Task ShowMoves(ChessPiece kind, BoardPieceConfig config)
    {
        // A pawn only moves forward, so it starts farther back.
        var home = new Cell(0, config.PieceName == "p" ? -1 : 0);
        var piece = ChessPieceView.MakePiece(kind.RendererTemplate);
        piece.Scale *= PieceSize;
        piece.Position = Place(home);
        board.Add(piece);
        var animator = piece.Get<Animator>();
        while (true)
        {
            foreach (var target in GetMoves(home, config))
            {
                skipPause = false;
                await Until(() => skipPause, PauseTime);
                await Walk(home, target, MoveTime);
                await Walk(target, home, ReturnTime);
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

    /// <summary>All moves of the piece on an empty board, sorted clockwise.</summary>
    private static IEnumerable<Cell> GetMoves(Cell home, BoardPieceConfig config)
    {
        var line = Enumerable.Range(-Radius, 2 * Radius + 1).ToArray();
        var cells = line.SelectMany(x => line.Select(y => new Cell(x, y))).ToHashSet();
        var piece = new BoardPieceSimulator { PieceName = config.PieceName, Cell = home, MoveProviders = config.MoveProviders };
        var moves = piece.ComputeMoves(new BoardSimulator(cells, [piece])).Distinct();
        return moves.OrderBy(cell => MathF.Atan2(cell.X - home.X, cell.Y - home.Y));
    }

    private static Vector2 Place(Cell cell) => new Vector2(cell.X, cell.Y) * Square;
}
