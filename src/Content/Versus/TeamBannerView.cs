using Pawnhollow.ChessEngine;

namespace Pawnhollow.Content;

/// <summary>
/// Who plays a side of a match: he stands on a pad beside the board, which shines while it is his turn, and below him lies a tray with
/// all that he has taken. In a high window the two sit at the near and the far end of the board, as their pieces do.
/// </summary>
internal sealed class TeamBannerView : Group
{
    private const int InRow = 5;

    /// <summary>How much larger than drawn he is.</summary>
    private const float FigureSize = 1.1f;

    /// <summary>How large those are whom he has taken.</summary>
    private const float TakenSize = 0.165f;

    /// <summary>A rival who answers at once does not begin to think.</summary>
    private const double Timeout = 0.6;

    private readonly bool isWhite;
    private readonly CharacterElement figure = new("king", FigureSize);
    private readonly Image shine;
    private readonly Group taken = new("Taken");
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
            new Image("pad-waits", "Pad").Holding(shine.Fill()).Sit(wide, square, Seat, Anchor.Middle),
            figure.Sit(wide, square, Seat),
            new Image("interface/match#frame-small", "Tray").Sized(226, 150).Holding(taken.Fill(12, 12, 12, 18)).Sit(
                new(side * 6, 2), new(side * 5.14f, 0.9f, 0.56f),
                () => IsNear ? new(0.6f, 6.5f) : new(-2.4f, -5.55f, 0.94f), Anchor.Middle));
        Touchable = true;

        ArenaPosition Seat() => IsNear ? new(-2.6f, 7.5f, 0.86f) : new(2.6f, -5.05f, 0.82f);
    }

    private bool IsNear => isWhite != view.IsTurned;

    private MatchSide Side => settings.Side(isWhite);

    /// <summary>He comes for a match that begins.</summary>
    public void Appear()
    {
        foreach (var old in taken.Elements.ToArray()) old.GameObject.DestroyNow();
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
            var prey = played.Board.CurrentGameState.CapturedPieceType;
            if (prey != Piece.None && played.Board.IsWhiteToMove != isWhite) Take(prey);
            return Task.CompletedTask;
        };
        controller.TurnBegan += board => Shine(board.IsWhiteToMove == isWhite);
        controller.MatchCanceled += _ => Shine(false);
        controller.MatchEnded += End;
        view.Turned += () =>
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
        figure.Become(Side.Drawing, skin.Colours, skin.Outfit);
        figure.Look(left: Game.Display.Shape == ScreenShape.Portrait ? !IsNear : !isWhite);
    }

    private void Shine(bool isOn)
    {
        _ = shine.FadeTo(isOn ? 1 : 0);
        thinking?.Stop();
        if (isOn && !Side.IsHuman) thinking = Run(async () =>
        {
            await Seconds(Timeout);
            await figure.Play("think");
        });
        else if (thinking is not null) figure.PlayIdle();
        if (!isOn) thinking = null;
    }

    /// <summary>Shows at the end whether this side is glad. More is seen when the two stand face to face.</summary>
    private Task End(Winner winner)
    {
        Shine(false);
        figure.Cheer(winner == Winner.Nobody || isWhite == (winner == Winner.White));
        return Task.CompletedTask;
    }

    /// <summary>Lays a piece into the tray, beside the others.</summary>
    private void Take(int kind)
    {
        var skin = settings.Side(!isWhite).SkinFor(!isWhite);
        var place = taken.Elements.Count();
        var prey = new Group("Prey").Sized(0, 0).At(Anchor.TopLeft, 20 + place % InRow * 39, 40 + place / InRow * 38);
        var drawing = $"pieces/{MultiplayerChessPiece.KindOf(kind)}";
        prey.Add(new GameObject("Body", new Puppet(drawing) { Colours = skin.Colours, Outfit = skin.Outfit })
        {
            Scale = Puppet.ScaleOnScreen(TakenSize),
        });
        taken.Add(prey);
        _ = prey.Run(() => prey.GameObject.Scale(to: 1, over: 0.3, Ease.BackOut, from: 0));
    }
}
