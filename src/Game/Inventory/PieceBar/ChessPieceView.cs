using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// The seat of one kind of piece in the chess-piece menu. The piece sits there while the child has one of its kind, and beads tell
/// how many there are.
/// </summary>
public sealed class ChessPieceView : Element
{
    /// <summary>How large pieces are here, measured by the boards.</summary>
    public const float PieceSize = 0.72f;

    /// <summary>How high feet stand over the lower edge of the bar.</summary>
    private const float Feet = 28;

    private const int BeadsInRow = 5;

    private readonly TouchArea touches = new();
    private readonly Image seat = new Image("seat-of-empty").At(Anchor.Bottom, 0, Feet - 11);
    private readonly Image gold = new Image("seat-of-chosen").At(Anchor.Bottom, 0, Feet - 15);
    private readonly Group root = new Group("Root").Sized(0, 0).At(Anchor.Bottom, 0, Feet);
    private readonly Grid beads = new Grid(BeadsInRow, 1).At(Anchor.Bottom, 0, 6);
    private readonly GameObject piece;
    private PieceSilhouette? silhouette;
    private bool hasExit;

    /// <summary>The finger that pulls the piece out. Another one that comes meanwhile only touches it.</summary>
    private Touch? dragging;

    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    /// <param name="pieceId">The letter of the piece.</param>
    /// <param name="puppet">By which it is shown, such as "pieces/rook".</param>
    public ChessPieceView(string pieceId, string puppet) : base(pieceId)
    {
        PieceId = pieceId;
        piece = MakePiece(puppet);
        piece.Scale *= PieceSize;
        root.Add(piece);
        this.Holding(seat, gold, root, beads);
        gold.GameObject.Active = root.GameObject.Active = false;
        GameObject.Add(touches);
        ListenToTouches();
    }

    public string PieceId { get; }

    /// <summary>The piece without its seat, which grows and shrinks.</summary>
    public GameObject Root => root.GameObject;

    /// <summary>Its middle is the point on which the piece stands.</summary>
    public Element Seat => seat;

    /// <summary>Where its face is in the world.</summary>
    public Vector2 Face => seat.WorldPosition + new Vector2(0, 0.6f);

    /// <summary>The sound that it makes when it is happy.</summary>
    public AudioEvent? Voice { get; init; }

    /// <summary>Seconds in which the piece comes or goes.</summary>
    public double VisibleTime { get; init; } = 0.4;

    public Ease VisibleEase { get; init; } = Ease.BackOut;

    public Mood Mood { get => Animator.Mood; set => Animator.Mood = value; }

    /// <summary>How many of the kind the child has.</summary>
    public int Amount
    {
        get;
        set
        {
            field = value;
            while (beads.GameObject.Children.Count > 0) beads.GameObject.Children[^1].DestroyNow();
            for (var i = 0; value > 1 && i < value; i++) beads.Add(new Image("seat-bead"));
        }
    }

    /// <summary>Whether the piece sits there.</summary>
    public bool Visible
    {
        get => root.GameObject.Active;
        set
        {
            root.GameObject.Active = value;
            root.GameObject.Scale = Vector2.One;
        }
    }

    /// <summary>The child's own piece is of this kind just now.</summary>
    public bool Chosen
    {
        get => gold.GameObject.Active;
        set
        {
            if (value && !Chosen && root.IsActive) _ = root.Hop(10, 0.25);
            gold.GameObject.Active = value;
            seat.Opacity = value ? 0 : 1;
        }
    }

    internal ChessPieceMenuView? Menu { get; set; }

    private ChessPieceAnimator Animator => piece.Get<ChessPieceAnimator>();

    /// <summary>A piece as it stands in the interface and flies over it, with its feet at the place of the object.</summary>
    public static GameObject MakePiece(string puppet) => new("Piece",
        new Puppet(puppet) { Without = ["shadow"] }, ChessPieceAnimator.States(), new Blinking(), new ChessPieceAnimator(),
        new BoardPieceOutfitter())
    {
        Scale = new Vector2(Units.PixelsPerUnit),
    };

    /// <summary>Lets the piece come or go, and then counts it.</summary>
    public async Task SetState(bool visible, int amount)
    {
        if (visible) Amount = amount;
        await SetVisible(visible);
        Amount = amount;
    }

    public async Task SetVisible(bool visible)
    {
        if (visible == Visible) return;
        root.GameObject.Active = true;
        try
        {
            await RealTween(VisibleTime, visible ? VisibleEase : Ease.BackIn, t => root.GameObject.Scale = new Vector2(visible ? t : 1 - t));
        }
        finally
        {
            if (IsAlive) Visible = visible;
        }
    }

    /// <summary>Is happy for a while, and says so.</summary>
    public async Task Cheer(double seconds = 1, float volume = 1)
    {
        Speak(volume);
        Mood = Mood.Happy;
        try
        {
            await RealSeconds(seconds);
        }
        finally
        {
            if (IsAlive) Mood = Mood.Calm;
        }
    }

    /// <summary>Lets one hear its voice.</summary>
    /// <param name="volume">How much of it, from 0 to 1.</param>
    public void Speak(float volume = 1)
    {
        if (Voice is { } voice) audio?.PlayAtCamera(voice with { Volume = voice.Volume * volume });
    }

    /// <summary>Whoever has yet to be found looks out of the empty seat for a moment: only a shape, and one can guess who it is.</summary>
    private async Task Peep()
    {
        if (silhouette is not null) return;
        silhouette = new PieceSilhouette(Game.Content.Get<Item>(ChessPieces.Kinds[PieceId])).Sized(64, 84).At(Anchor.Bottom, 0, Feet - 6);
        Add(silhouette);
        try
        {
            Speak(0.4f);
            await RealTween(0.25, Ease.BackOut, t => silhouette.Rise = t);
            await RealSeconds(0.6);
            await RealTween(0.2, Ease.QuadIn, t => silhouette.Rise = 1 - t);
        }
        finally
        {
            silhouette.GameObject.Destroy();
            silhouette = null;
        }
    }

    /// <summary>A drag counts only once it has left the seat.</summary>
    private void ListenToTouches()
    {
        touches.Pressed += touch =>
        {
            if (!Visible) _ = Run(Peep);
            else Tell(touch, (controller, place) => controller.OnPointerDown(this, place));
        };
        touches.DragBegan += touch =>
        {
            dragging ??= touch;
            if (!touches.IsHovered) Leave(touch);
        };
        touches.Left += Leave;
        touches.Dragged += touch =>
        {
            if (hasExit && touch == dragging) Tell(touch, (controller, place) => controller.OnDrag(this, place));
        };
        touches.DragEnded += touch =>
        {
            if (touch != dragging) return;
            if (hasExit) Tell(touch, (controller, place) => controller.OnEndDrag(this, place));
            (dragging, hasExit) = (null, false);
        };
    }

    private void Leave(Touch touch)
    {
        if (touch != dragging || hasExit || !Visible) return;
        hasExit = true;
        Tell(touch, (controller, place) => controller.OnBeginDrag(this, place));
    }

    private void Tell(Touch touch, Action<IChessPieceMenuViewController, Vector2> what) =>
        Menu?.Tell(controller => what(controller, touch.WorldPosition));
}
