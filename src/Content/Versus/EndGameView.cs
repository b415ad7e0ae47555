using Pawnhollow.ChessEngine;

namespace Pawnhollow.Content;

/// <summary>
/// The end of a match: both characters in a frame, the winner on a pad. The loser does not cry, and the winner greets it before the buttons
/// appear, so that a child who has lost wants to play again.
/// </summary>
internal sealed class EndGameView : Sheet<MatchMenuChoice>
{
    private const double JumpTime = 0.4;
    private const double ButtonsAfter = 1;

    /// <summary>Seconds that a victorious rival needs to greet the player.</summary>
    private const double GreetingTime = 2.8;

    private const float WinnerSize = 1.62f;
    private const float OtherSize = 1.15f;
    private const float TogetherSize = 1.3f;

    private readonly MultiplayerSettings settings;
    private readonly Winner winner;
    private readonly CharacterElement[] figures;
    private readonly Image frame = new("interface/match#frame-large", "Frame") { Solid = true };
    private readonly Group buttons = new("Buttons");

    /// <param name="ending">Explains a draw.</param>
    public EndGameView(MultiplayerSettings settings, Winner winner, GameResult ending) : base("End of the match", MatchMenuChoice.Choose)
    {
        (this.settings, this.winner) = (settings, winner);
        figures = [MakeFigure(isWhite: true), MakeFigure(isWhite: false)];
        var isDraw = winner == Winner.Draw;
        var scene = new Group("Scene").Rounded(30).Fill(18, 18, 18, 25).Holding(
            new FixedSizeImage("screens/won#won-rays").At(Anchor.Middle, isDraw ? 0 : winner == Winner.White ? -156 : 156, 0),
            new Image("interface/match#hill", "Hill").FillWidth(-20, -20).At(Anchor.Bottom).FillWidth(-20, -20));
        frame.Sized(780, 436).Holding(scene);
        if (isDraw)
        {
            frame.Holding(Pad(-170, 0.95f), Pad(170, 0.95f), figures[0].At(Anchor.Bottom, -170, 74), figures[1].At(Anchor.Bottom, 170, 74));
        }
        else
        {
            var side = winner == Winner.White ? -1 : 1;
            var (first, other) = winner == Winner.White ? (figures[0], figures[1]) : (figures[1], figures[0]);
            frame.Holding(Pad(side * 156, 1.4f), first.At(Anchor.Bottom, side * 156, 88), other.At(Anchor.Bottom, -side * 200, 66));
        }
        var title = PaperLabel.Make(isDraw ? "ChessGameState.Draw" : "ChessGameState.CheckMate", "Title", isDraw ? FindReason(ending) : null);
        frame.Holding(isDraw ? title.At(Anchor.Top, 0, -72) : title.At(Anchor.Top, winner == Winner.White ? 154 : -154, -38));
        buttons.Sized(420, 160).Holding(
            new Button(icon: "home", clicked: () => CloseWith(MatchMenuChoice.Home)).Sized(92, 97).At(Anchor.Left, 4, -4),
            new Button("gold-button", icon: "retry", clicked: () => CloseWith(MatchMenuChoice.Again)) { IsPrimary = true }
                .Sized(148, 156).At(Anchor.Middle),
            new Button(icon: "match", name: "choose", clicked: () => CloseWith(MatchMenuChoice.Choose)).Sized(92, 97).At(Anchor.Right, 4, -4));
        Page.Holding(
            frame.For(one => one.Scaled(1).At(Anchor.Middle, 0, 18), portrait: one => one.Scaled(0.88f).At(Anchor.Middle, 0, 100)),
            buttons.For(one => one.At(Anchor.Middle, 0, -250), portrait: one => one.At(Anchor.Middle, 0, -230)));
    }

    /// <summary>Ignores a touch beside the frame, which would close the screen before it was seen.</summary>
    protected override void OnTapOutside()
    {
    }

    protected override async Task AnimateIn()
    {
        buttons.Opacity = 0;
        buttons.Touchable = false;
        await base.AnimateIn();
        Game.Sounds.Play("effects/result");
        foreach (var figure in figures) figure.Appear();
        await Seconds(JumpTime);
        PlayReaction(isWhite: true);
        PlayReaction(isWhite: false);
        frame.Add(Effects.Petals(top: 160, width: 9, seconds: 3));
        // A player who has lost to a rival is greeted before the buttons appear.
        var isGreeted = winner != Winner.Draw && !settings.Side(winner == Winner.White).IsHuman;
        await Seconds(isGreeted ? GreetingTime : ButtonsAfter);
        buttons.Touchable = true;
        await buttons.FadeTo(1);
    }

    /// <summary>Returns the text that explains a draw. A draw forced by a tester has none.</summary>
    private static string? FindReason(GameResult ending) => ending switch
    {
        GameResult.Stalemate => "ChessGameState.Stalemate",
        GameResult.Repetition => "ChessGameState.Repetition",
        GameResult.InsufficientMaterial => "ChessGameState.InsufficientMaterial",
        GameResult.FiftyMoves => "ChessGameState.FiftyMoves",
        _ => null,
    };

    private static Image Pad(float x, float size) => new Image("pad-waits", "Pad").At(Anchor.Bottom, x, 40).Scaled(size);

    private CharacterElement MakeFigure(bool isWhite)
    {
        var side = settings.Side(isWhite);
        var size = winner == Winner.Draw ? TogetherSize : isWhite == (winner == Winner.White) ? WinnerSize : OtherSize;
        var figure = new CharacterElement("king", size);
        var skin = side.SkinFor(isWhite);
        figure.SetAppearance(side.Drawing, skin.Colours, skin.Outfit);
        figure.Face(left: !isWhite);
        return figure;
    }

    private void PlayReaction(bool isWhite)
    {
        var figure = figures[isWhite ? 0 : 1];
        if (winner == Winner.Draw || settings.Side(isWhite).IsHuman) figure.Cheer();
        else _ = figure.Play(isWhite == (winner == Winner.White) ? "win" : "lose");
    }
}
