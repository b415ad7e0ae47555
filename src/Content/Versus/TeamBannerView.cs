using Pawnhollow.ChessEngine;

namespace Pawnhollow.Content;

/// <summary>
/// Shows one side of a match: its character on a pad, which shines while it is its turn, and a tray with the captured pieces. In a portrait
/// window the two sides are at the near and the far end of the board, like their pieces.
/// </summary>
internal sealed class TeamBannerView : Group
{
    private const int InRow = 5;

    /// <summary>Scale of the character, relative to its drawing.</summary>
    private const float FigureSize = 1.1f;

    /// <summary>Scale of the captured pieces.</summary>
    private const float CapturedSize = 0.165f;

    /// <summary>Seconds before a rival begins to look thoughtful. One that answers at once does not.</summary>
    private const double ThinkingDelay = 0.6;

    private readonly bool isWhite;
    private readonly CharacterElement figure = new("king", FigureSize);
    private readonly Image shine;
    private readonly Group captured = new("Taken");
    private Routine? thinking;

    [Inject] private readonly MultiplayerSettings settings = null!;
    [Inject] private readonly MultiplayerController controller = null!;
    [Inject] private readonly MultiplayerBoard view = null!;

    public TeamBannerView(bool isWhite) : base(isWhite ? "White" : "Black")
    {
        this.isWhite = isWhite;
        var side = isWhite ? -1 : 1;
        ArenaPosition wide = new(side * 6, -0.1f), square = new(side * 5.14f, -0.3f, 0.56f);
        shine = new Image(isWhite ? "pad-moves-now" : "pad-rival-moves", "Shine").Faded(0);
        this.Holding(
            new Image("pad-waits", "Pad").Holding(shine.Fill()).StandDynamic(wide, square, Seat, Anchor.Middle),
            figure.StandDynamic(wide, square, Seat),
            new Image("interface/match#frame-small", "Tray").Sized(226, 150).Holding(captured.Fill(12, 12, 12, 18)).StandDynamic(
                new(side * 6, 2), new(side * 5.14f, 0.9f, 0.56f),
                () => IsNear ? new(0.6f, 6.5f) : new(-2.4f, -5.55f, 0.94f), Anchor.Middle));
        Touchable = true;

        ArenaPosition Seat() => IsNear ? new(-2.6f, 7.5f, 0.86f) : new(2.6f, -5.05f, 0.82f);
    }

    private bool IsNear => isWhite != view.IsRotated;

    private MatchSide Side => settings.Side(isWhite);

    /// <summary>Prepares for a new match: empties the tray and lets the character appear.</summary>
    public void Appear()
    {
        foreach (var old in captured.Elements.ToArray()) old.GameObject.DestroyNow();
        figure.Cheer(false);
        figure.Appear();
    }

    protected override void OnCreated()
    {
        settings.SideChanged += changed =>
        {
            if (changed == isWhite) Refresh();
        };
        controller.MoveMade += played =>
        {
            Shine(false);
            var piece = played.Board.CurrentGameState.CapturedPieceType;
            if (piece != Piece.None && played.Board.IsWhiteToMove != isWhite) AddCaptured(piece);
            return Task.CompletedTask;
        };
        controller.TurnBegan += board => Shine(board.IsWhiteToMove == isWhite);
        controller.MatchCanceled += _ => Shine(false);
        controller.MatchEnded += End;
        view.Rotated += () =>
        {
            if (Game.Display.Shape != ScreenShape.Portrait) return;
            foreach (var element in Elements) element.Rearrange();
            Refresh();
            figure.Appear();
        };
        Refresh();
    }

    private void Refresh()
    {
        var skin = Side.SkinFor(isWhite);
        figure.SetAppearance(Side.Drawing, skin.Colours, skin.Outfit);
        figure.Face(left: Game.Display.Shape == ScreenShape.Portrait ? !IsNear : !isWhite);
    }

    private void Shine(bool isOn)
    {
        _ = shine.FadeTo(isOn ? 1 : 0);
        thinking?.Stop();
        if (isOn && !Side.IsHuman) thinking = Run(async () =>
        {
            await Seconds(ThinkingDelay);
            await figure.Play("think");
        });
        else if (thinking is not null) figure.PlayIdle();
        if (!isOn) thinking = null;
    }

    /// <summary>Shows whether this side is happy with the result. The end screen shows more.</summary>
    private Task End(Winner winner)
    {
        Shine(false);
        figure.Cheer(winner == Winner.Draw || isWhite == (winner == Winner.White));
        return Task.CompletedTask;
    }

    /// <summary>Puts a captured piece into the tray, beside the others.</summary>
    private void AddCaptured(int kind)
    {
        var skin = settings.Side(!isWhite).SkinFor(!isWhite);
        var index = captured.Elements.Count();
        var piece = new Group("Prey").Sized(0, 0).At(Anchor.TopLeft, 20 + index % InRow * 39, 40 + index / InRow * 38);
        var drawing = $"pieces/{MultiplayerChessPiece.KindOf(kind)}";
        piece.Add(new GameObject("Body", new Puppet(drawing) { Colours = skin.Colours, Outfit = skin.Outfit })
        {
            Scale = Puppet.ScaleOnScreen(CapturedSize),
        });
        captured.Add(piece);
        _ = piece.Run(() => piece.GameObject.Scale(to: 1, over: 0.3, Ease.BackOut, from: 0));
    }
}
