using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// The slot of one piece type in the piece bar. Shows the piece while the player owns one, with a bead for each if there are several.
/// </summary>
public sealed class ChessPieceView : Element
{
    /// <summary>Scale of the pieces, relative to those on boards.</summary>
    public const float PieceSize = 0.72f;

    /// <summary>Height of the feet above the lower edge of the bar, in pixels.</summary>
    private const float Feet = 28;

    private const int BeadsInRow = 5;

    private readonly TouchArea touches = new();
    private readonly Image seat = new Image("seat-of-empty").At(Anchor.Bottom, 0, Feet - 11);
    private readonly Image highlight = new Image("seat-of-chosen").At(Anchor.Bottom, 0, Feet - 15);
    private readonly Group root = new Group("Root").Sized(0, 0).At(Anchor.Bottom, 0, Feet);
    private readonly Grid beads = new Grid(BeadsInRow, 1).At(Anchor.Bottom, 0, 6);
    private readonly GameObject piece;
    private PieceSilhouette? silhouette;
    private bool hasLeftSlot;

    /// <summary>The touch that drags the piece. Further touches during the drag do not drag it.</summary>
    private Touch? dragging;

    [Inject] private readonly AudioSystem audio = null!;

    /// <param name="pieceId">The letter of the piece type.</param>
    /// <param name="puppet">Name of the puppet, such as "pieces/rook".</param>
    public ChessPieceView(string pieceId, string puppet) : base(pieceId)
    {
        PieceId = pieceId;
        piece = MakePiece(puppet);
        piece.Scale *= PieceSize;
        root.Add(piece);
        this.Holding(seat, highlight, root, beads);
        highlight.GameObject.Active = root.GameObject.Active = false;
        GameObject.Add(touches);
        ListenToTouches();
    }

    public string PieceId { get; }

    /// <summary>Raised when the slot is clicked, in addition to the calls of the controllers.</summary>
    public event Action? Clicked;

    /// <summary>The object of the piece without its slot, scaled when the piece appears or disappears.</summary>
    public GameObject Root => root.GameObject;

    /// <summary>The picture below the piece. Its centre is where the feet stand.</summary>
    public Element Seat => seat;

    /// <summary>World position of the piece's face.</summary>
    public Vector2 Face => seat.WorldPosition + new Vector2(0, 0.6f);

    /// <summary>Played when the piece cheers.</summary>
    public AudioEvent? Voice { get; init; }

    /// <summary>Duration of the animation that shows or hides the piece, in seconds.</summary>
    public double VisibleTime { get; init; } = 0.4;

    /// <summary>Curve of the animation that shows the piece. Played backwards, it hides the piece.</summary>
    public Ease VisibleEase { get; init; } = Ease.BackOut;

    /// <summary>Creates the particles that appear when the piece has been shown.</summary>
    public Func<GameObject>? VisibleParticles { get; init; }

    public Mood Mood { get => Animator.Mood; set => Animator.Mood = value; }

    /// <summary>Number of pieces of this type. Shown as beads if there are at least two.</summary>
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

    /// <summary>Whether the piece is shown, without animation.</summary>
    public bool Visible
    {
        get => root.GameObject.Active;
        set
        {
            root.GameObject.Active = value;
            root.GameObject.Scale = Vector2.One;
        }
    }

    /// <summary>Whether the player's piece is of this type now. Highlights the slot.</summary>
    public bool Chosen
    {
        get => highlight.GameObject.Active;
        set
        {
            if (value && !Chosen && root.IsActive) _ = root.Hop(10, 0.25);
            highlight.GameObject.Active = value;
            seat.Opacity = value ? 0 : 1;
        }
    }

    internal ChessPieceMenuView? Menu { get; set; }

    private ChessPieceAnimator Animator => piece.Get<ChessPieceAnimator>();

    /// <summary>Creates a piece for the user interface, with its feet at the position of the object.</summary>
    public static GameObject MakePiece(string puppet) => new("Piece",
        new Puppet(puppet) { Without = ["shadow"] }, ChessPieceAnimator.States(), new Blinking(), new ChessPieceAnimator(),
        new BoardPieceOutfitter())
    {
        Scale = new Vector2(Units.PixelsPerUnit),
    };

    /// <summary>Shows or hides the piece with an animation. A hidden piece keeps its old amount until the end.</summary>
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
            await RealTween(VisibleTime, Ease.Linear, t =>
                root.GameObject.Scale = new Vector2(Interpolation.Interpolate(0, 1, visible ? t : 1 - t, 1, VisibleEase)));
        }
        finally
        {
            if (IsAlive) Visible = visible;
        }
        if (!visible || VisibleParticles?.Invoke() is not { } particles) return;
        particles.Scale = new Vector2(Units.PixelsPerUnit);
        root.Add(particles);
    }

    /// <summary>Plays the voice and shows a happy face for some seconds.</summary>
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

    /// <summary>Plays the voice.</summary>
    /// <param name="volume">Factor from 0 to 1 for the volume of the voice.</param>
    public void Speak(float volume = 1)
    {
        if (Voice is { } voice) audio.PlayAtCamera(voice with { Volume = voice.Volume * volume });
    }

    /// <summary>Shows the silhouette of a missing piece in its empty slot for a moment, as a hint at what can still be found.</summary>
    private async Task ShowSilhouette()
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

    /// <summary>Forwards touches to the controllers. A drag begins only when the touch leaves the slot.</summary>
    private void ListenToTouches()
    {
        touches.Pressed += touch =>
        {
            if (!Visible) _ = Run(ShowSilhouette);
            else Menu?.OnPointerDown(this, touch.WorldPosition);
        };
        touches.Clicked += _ => Clicked.Raise();
        touches.DragBegan += touch =>
        {
            dragging ??= touch;
            if (!touches.IsHovered) BeginDragOutside(touch);
        };
        touches.Left += BeginDragOutside;
        touches.Dragged += touch =>
        {
            if (hasLeftSlot && touch == dragging) Menu?.OnDrag(this, touch.WorldPosition);
        };
        touches.DragEnded += touch =>
        {
            if (touch != dragging) return;
            if (hasLeftSlot) Menu?.OnEndDrag(this, touch.WorldPosition);
            (dragging, hasLeftSlot) = (null, false);
        };
    }

    private void BeginDragOutside(Touch touch)
    {
        if (touch != dragging || hasLeftSlot || !Visible) return;
        hasLeftSlot = true;
        Menu?.OnBeginDrag(this, touch.WorldPosition);
    }
}
