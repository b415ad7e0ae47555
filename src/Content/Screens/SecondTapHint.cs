using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Asks for a second tap on a button: a small hand taps on it, with the same ring as a touch on the boards. Visible as long as the second
/// tap counts.
/// </summary>
internal sealed class SecondTapHint : Group
{
    /// <summary>Scale of the hand, relative to its picture. It is small, so that it does not cover the icon of the button.</summary>
    private const float HandSize = 0.5f;

    /// <summary>Seconds during which the hint is visible and a second tap counts.</summary>
    private const double ConfirmationTime = 5;
    private const double FadingTime = 0.12;

    /// <summary>Seconds from one tap of the hand to the next.</summary>
    private const double Pause = 0.35;

    private readonly Sprite hand = new("markers/hand");
    private readonly Sprite ring = new("markers/touch") { Opacity = 0 };
    private Routine? animation;

    public SecondTapHint() : base("Touch again")
    {
        Touchable = false;
        Opacity = 0;
        Add(new GameObject("Large", ring) { Scale = new Vector2(Units.PixelsPerUnit) });
        Add(new GameObject("Large", hand) { Scale = new Vector2(HandSize * Units.PixelsPerUnit) });
    }

    /// <summary>Whether a second tap counts now.</summary>
    public bool IsShown { get; private set; }

    /// <summary>Shows the hint for a while. Hides the hints of all other buttons, whose next tap is a first one again.</summary>
    public void Show()
    {
        foreach (var other in GameObject.Scene.All<SecondTapHint>()) other.Hide();
        IsShown = true;
        animation?.Stop();
        animation = Run(Animate);
    }

    public void Hide()
    {
        if (!IsShown) return;
        IsShown = false;
        _ = this.FadeTo(0, FadingTime);
    }

    /// <summary>Resets the hint together with its button, so that it is gone when the button returns.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        (IsShown, Opacity) = (false, 0);
    }

    private async Task Animate()
    {
        _ = this.FadeTo(1, FadingTime);
        for (var end = Game.Clock.RealTime + ConfirmationTime; IsShown && Game.Clock.RealTime < end;)
        {
            await Pose("markers/hand-up");
            await Pose("markers/hand-down");
            _ = Run(ShowRing);
            await Pose("markers/hand");
            await RealSeconds(Pause);
        }
        Hide();
    }

    private async Task Pose(string picture)
    {
        hand.Picture = Game.Content.Get<Picture>(picture);
        await RealSeconds(0.12);
    }

    private async Task ShowRing() => await RealTween(0.4, Ease.QuadOut, t =>
    {
        ring.GameObject.Scale = new Vector2((0.35f + 0.65f * t) * Units.PixelsPerUnit);
        ring.Opacity = 1 - t * t * t;
    });
}
