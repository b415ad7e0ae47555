using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// A small hand that taps on a button, with the ring that spreads wherever a finger comes down: touch this once more. It stays as long as that
/// counts.
/// </summary>
internal sealed class SecondTapHint : Group
{
    /// <summary>Of the hand, beside its drawing. It leaves the sign on the button free.</summary>
    private const float HandSize = 0.5f;

    private const double FadingTime = 0.12;

    /// <summary>From one tap to the next.</summary>
    private const double Pause = 0.35;

    private readonly Sprite hand = new("markers/hand");
    private readonly Sprite ring = new("markers/touch") { Opacity = 0 };
    private Routine? asking;

    public SecondTapHint() : base("Touch again")
    {
        Touchable = false;
        Opacity = 0;
        Add(new GameObject("Large", ring) { Scale = new Vector2(Units.PixelsPerUnit) });
        Add(new GameObject("Large", hand) { Scale = new Vector2(HandSize * Units.PixelsPerUnit) });
    }

    /// <summary>Whether another touch counts.</summary>
    public bool IsShown { get; private set; }

    /// <summary>Asks for another touch. Where another button did so, that counts no more.</summary>
    public void Show(double seconds)
    {
        foreach (var other in GameObject.Scene.All<SecondTapHint>()) other.Hide();
        IsShown = true;
        asking?.Stop();
        asking = Run(() => Ask(seconds));
    }

    public void Hide()
    {
        if (!IsShown) return;
        IsShown = false;
        _ = this.FadeTo(0, FadingTime);
    }

    /// <summary>Where its button goes, it goes too, and is not there when the button comes again.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        (IsShown, Opacity) = (false, 0);
    }

    private async Task Ask(double seconds)
    {
        _ = this.FadeTo(1, FadingTime);
        for (var end = Game.Clock.RealTime + seconds; IsShown && Game.Clock.RealTime < end;)
        {
            await Pose("markers/hand-up");
            await Pose("markers/hand-down");
            _ = Run(Spread);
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

    private async Task Spread() => await RealTween(0.4, Ease.QuadOut, t =>
    {
        ring.GameObject.Scale = new Vector2((0.35f + 0.65f * t) * Units.PixelsPerUnit);
        ring.Opacity = 1 - t * t * t;
    });
}
