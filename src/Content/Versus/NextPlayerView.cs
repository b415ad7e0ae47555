using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Announces the next player with a band across the window, in the colours of that side and with its king.</summary>
internal sealed class NextPlayerView : Group
{
    private const double OpeningTime = 0.25;
    private const double KingTime = 0.25;
    private const double ClosingTime = 0.3;

    /// <summary>Duration of the whole announcement, in seconds.</summary>
    private const double Duration = 1.6;

    private const float KingSize = 1.06f;

    /// <summary>Height of the king while it is hidden below the band, and while it is visible.</summary>
    private const float Hidden = -230;
    private const float Up = -116;

    private readonly Image[] bands = [new("interface/match#next-white", "White"), new("interface/match#next-black", "Black")];
    private readonly Element[] names = [PaperLabel.Make("BattleArena.Player1", "First"), PaperLabel.Make("BattleArena.Player2", "Second")];
    private readonly Group stripe = new("Stripe");
    private readonly Puppet king = new("pieces/king") { Mood = "happy", Without = ["shadow"] };
    private readonly GameObject figure;

    public NextPlayerView() : base("Next player")
    {
        Touchable = false;
        figure = new GameObject("King", king) { Scale = Puppet.ScaleOnScreen(KingSize) };
        var window = new Group("Window") { Clips = true }.Sized(320, 360).At(Anchor.Middle, -120, 116);
        window.Add(figure);
        this.Holding(stripe.Sized(1280, 138).At(Anchor.Middle).FillWidth(-40, -40)
            .Holding(bands.Select(band => band.Fill())).Holding(window).Holding(names.Select(name => name.At(Anchor.Middle, 80, 2))));
        GameObject.Active = false;
    }

    /// <summary>Shows the band for a moment while something else happens behind it.</summary>
    /// <param name="isWhite">Whether white is next.</param>
    /// <param name="skin">The appearance of the king.</param>
    /// <param name="isUpsideDown">Whether to turn the band for a player on the opposite side of the screen.</param>
    /// <param name="meanwhile">Runs behind the band.</param>
    public async Task Announce(bool isWhite, PieceSkin skin, bool isUpsideDown, Func<Task> meanwhile)
    {
        for (var i = 0; i < 2; i++) bands[i].GameObject.Active = names[i].GameObject.Active = isWhite == (i == 0);
        (king.Colours, king.Outfit) = (skin.Colours, skin.Outfit);
        stripe.GameObject.Rotation = isUpsideDown ? 180 : 0;
        GameObject.Active = true;
        Game.Sounds.Play("effects/turn");
        try
        {
            figure.Position = new Vector2(0, Hidden);
            await Tween(OpeningTime, Ease.BackOut, t => stripe.GameObject.Scale = new Vector2(1, Math.Max(t, 0.01f)));
            var turning = meanwhile();
            await Tween(KingTime, Ease.BackOut, t => figure.Position = new Vector2(0, float.Lerp(Hidden, Up, t)));
            await All(turning, Seconds(Duration - OpeningTime - KingTime - ClosingTime).AsTask());
            await Tween(ClosingTime, Ease.QuadIn, t =>
            {
                figure.Position = new Vector2(0, float.Lerp(Up, Hidden, t));
                stripe.GameObject.Scale = new Vector2(1, Math.Max(1 - t * t, 0.01f));
            });
        }
        finally
        {
            if (IsAlive) GameObject.Active = false;
        }
    }
}
