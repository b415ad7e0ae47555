using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>Carousel of the publisher's games around a small planet. The islands turn with it and stay upright on its surface.</summary>
public sealed class RadialCarousel() : AppReel<RadialCarouselItem>("Wheel", 0.4f)
{
    /// <summary>Angle between two islands, in degrees.</summary>
    public const float BetweenItems = 27;

    /// <summary>Depth of an island's middle below the edge of the planet, in canvas units.</summary>
    private const float Feet = 8;

    /// <summary>Raised to open a game or its store page.</summary>
    public event Action<LaunchpadAppItem>? Opened;

    public float Radius { get; set; } = 960;

    /// <summary>Distance of the planet's highest point from the upper edge.</summary>
    public float Top { get; set; } = 392;

    public float Scale { get; set; } = 1;

    protected override float PlaceWidth => Radius * BetweenItems * MathF.PI / 180;

    protected override void AppsStateChanged() => Renew();

    protected override RadialCarouselItem Spawn(int index)
    {
        var app = AppAt(index);
        return new RadialCarouselItem(app, GetAppState(app), CanOpen(app) ? () => Opened.Raise(app) : null, () =>
        {
            if (!Touch(index)) return;
            Places[index].Cheer();
            if (CanOpen(app)) Opened.Raise(app);
        }).At(Anchor.Top);
    }

    protected override void Show(RadialCarouselItem place, float away)
    {
        var angle = away * BetweenItems;
        var (sine, cosine) = MathF.SinCos(angle * MathF.PI / 180);
        var radius = Radius - Feet * Scale;
        place.AnchoredPosition = new Vector2(sine * radius, cosine * radius - Top - Radius);
        place.GameObject.Rotation = -angle;
        place.GameObject.Scale = new Vector2(Scale);
        place.Follow(away);
    }
}
